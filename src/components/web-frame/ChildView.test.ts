import { beforeEach, expect, it, vi } from 'vitest'
import { createApp, h, nextTick } from 'vue'
import type { WebView } from '@/features/bridge/protocol'
import { type ChildPageMessage, QuvanoPhone } from '@/platform/native'
import { dialog } from '@/shell/dialog'
import { currentPage, startNavigation } from '@/shell/navigation'
import { PopupWindow, pageKey } from '@/shell/page'
import { findRoute } from '@/shell/routes'
import { surfaceKey } from '@/shell/surface'
import ChildView from './ChildView.vue'

vi.mock('@/platform/native', () => ({
  QuvanoPhone: {
    addListener: vi.fn(async () => ({ remove: vi.fn() })),
    openPage: vi.fn(async () => {}),
    placePage: vi.fn(),
    runInPage: vi.fn(),
    closePage: vi.fn(),
  },
}))

beforeEach(
  () =>
    void vi.stubGlobal(
      'ResizeObserver',
      class {
        observe() {}
        disconnect() {}
      },
    ),
)

it('a phone shows the page behind the app, hears its main frame and runs scripts in it', async () => {
  startNavigation({ entry: {}, screens: async () => ({}), besideScreen: async () => {} })
  const page = currentPage()
  const popup = new PopupWindow(findRoute('/pages/order/index')!.window!.subWindows![0]!, page)
  page.windows.push(popup)
  const onMessage = vi.fn()
  const app = createApp({ render: () => h(ChildView, { ref: 'view', src: 'https://m.partner.test/', onMessage }) })
  const root = app.provide(pageKey, page).provide(surfaceKey, page).mount(document.createElement('div'))

  const opened = vi.mocked(QuvanoPhone.openPage).mock.lastCall![0]
  expect(opened).toMatchObject({
    url: 'https://m.partner.test/',
    isVisible: true,
    takesTouches: true,
    userAgentWord: 'quvano',
  })

  const hear = vi
    .mocked(QuvanoPhone.addListener)
    .mock.calls.find(([name]) => (name as string) === 'pageMessage')![1] as unknown as (
    message: ChildPageMessage,
  ) => void
  hear({ id: 'another view', origin: 'https://a.mo', data: {} })
  const message = { id: opened.id, origin: 'https://m.partner.test', data: { action: 'checkLogin' } }
  hear(message)
  expect(onMessage.mock.calls).toEqual([[message]])
  ;(root.$refs.view as WebView).call('https://m.partner.test', 'checkLogin', { code: 200 })
  expect(QuvanoPhone.runInPage).toHaveBeenCalledWith({
    id: opened.id,
    script: expect.stringContaining('location.origin === "https://m.partner.test"'),
  })

  for (const isOpen of [true, false]) {
    popup.isOpen.value = isOpen
    await nextTick()
    expect(QuvanoPhone.placePage).toHaveBeenLastCalledWith({ id: opened.id, isVisible: true, takesTouches: !isOpen })
  }
  dialog.value = { options: { content: '?' }, answer: () => {} }
  await nextTick()
  expect(QuvanoPhone.placePage).toHaveBeenLastCalledWith({ id: opened.id, isVisible: true, takesTouches: false })
  app.unmount()
  expect(QuvanoPhone.closePage).toHaveBeenCalledWith({ id: opened.id })
})
