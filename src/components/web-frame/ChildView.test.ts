import { beforeEach, expect, it, vi } from 'vitest'
import { createApp, h, nextTick } from 'vue'
import type { WebView } from '@/features/bridge/protocol'
import { QuvanoPhone } from '@/platform/native'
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

const ORIGIN = 'https://m.partner.test'
const MESSAGE = { id: '', origin: ORIGIN, data: { action: 'checkLogin' } }

class Watcher {
  observe() {}
  disconnect() {}
}

/** Shows a partner's page over the order tab, and gives the id by which the phone knows its view. */
function open() {
  startNavigation({ entry: {}, screens: async () => ({}), besideScreen: async () => {} })
  const page = currentPage()
  const popup = new PopupWindow(findRoute('/pages/order/index')!.window!.subWindows![0]!, page)
  page.windows.push(popup)
  const onMessage = vi.fn()
  const app = createApp({ render: () => h(ChildView, { ref: 'view', src: `${ORIGIN}/`, onMessage }) })
  const root = app.provide(pageKey, page).provide(surfaceKey, page).mount(document.createElement('div'))
  const opened = vi.mocked(QuvanoPhone.openPage).mock.lastCall![0]
  return { app, popup, onMessage, opened, id: opened.id, view: root.$refs.view as WebView }
}

beforeEach(() => {
  vi.clearAllMocks()
  vi.stubGlobal('ResizeObserver', Watcher)
  dialog.value = null
})

it('a phone shows the page behind the app until its view has gone', () => {
  const { app, id, opened } = open()
  expect(opened).toMatchObject({ url: `${ORIGIN}/`, isVisible: true, takesTouches: true, userAgentWord: 'quvano' })
  app.unmount()
  expect(QuvanoPhone.closePage).toHaveBeenCalledWith({ id })
})

it('hears only its own page, and runs scripts in it', () => {
  const { id, onMessage, view } = open()
  const listeners = vi.mocked(QuvanoPhone.addListener).mock.calls as unknown as [string, (told: unknown) => void][]
  const hear = listeners.find(([name]) => name === 'pageMessage')![1]
  hear({ ...MESSAGE, id: 'another view' })
  hear({ ...MESSAGE, id })
  expect(onMessage.mock.calls).toEqual([[{ ...MESSAGE, id }]])

  view.call(ORIGIN, 'checkLogin', { code: 200 })
  const script = expect.stringContaining(`location.origin === "${ORIGIN}"`)
  expect(QuvanoPhone.runInPage).toHaveBeenCalledWith({ id, script })
})

it('takes no touches while a popup window or a dialog lies over it', async () => {
  const { id, popup } = open()
  for (const isOpen of [true, false]) {
    popup.isOpen.value = isOpen
    await nextTick()
    expect(QuvanoPhone.placePage).toHaveBeenLastCalledWith({ id, isVisible: true, takesTouches: !isOpen })
  }
  dialog.value = { options: { content: '?' }, answer: () => {} }
  await nextTick()
  expect(QuvanoPhone.placePage).toHaveBeenLastCalledWith({ id, isVisible: true, takesTouches: false })
})
