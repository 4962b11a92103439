/*
 * Checks mainly which events a dialog sends when the phone's back key is pressed. `open` mounts a
 * dialog on a shown page and notes its events in `heard`; `pressBack` empties that record, closes
 * the top layer and returns the names in their order. Each test unmounts its dialog at the end, so
 * that the next press can't meet it.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { type Component, createApp, h, toHandlerKey } from 'vue'
import NoticeModel from '@/components/notice-model/notice-model.vue'
import AccessibleNotice from '@/components/travel/AccessibleNotice.vue'
import { getStorage } from '@/platform/storage'
import { closeTopLayer } from '@/shell/back'
import { Page, pageKey } from '@/shell/page'
import { routes } from '@/shell/routes'
import { surfaceKey } from '@/shell/surface'
import QvModal from './qv-modal.vue'

beforeEach(() => void vi.useFakeTimers())

const heard = vi.fn()
function open(dialog: Component, props: object, slots = {}) {
  const root = document.createElement('div')
  const page = new Page('/pages/order/index', routes[0]!)
  page.show()
  // The listeners come from the component's own `emits`, so an event that isn't declared there
  // would go unnoticed.
  const listeners = (dialog as { emits: string[] }).emits.map((name) => [toHandlerKey(name), () => heard(name)])
  // Nothing here answers `update:show`, so `show` stays true and a second press meets the same
  // open dialog.
  const all = { show: true, ...props, ...Object.fromEntries(listeners) }
  const app = createApp({ render: () => h(dialog, all, slots) })
  app.provide(pageKey, page).provide(surfaceKey, page).mount(root)
  return { root, close: () => app.unmount() }
}

/** The dialog's events after a press of the phone's back key. Nothing reaches the page below. */
function pressBack(): string[] {
  // The mock is shared by all tests of the file, so names from earlier presses have to go first.
  heard.mockClear()
  // True means that a layer took the press, even if the dialog then sends no event at all.
  expect(closeTopLayer()).toBe(true)
  return heard.mock.calls.flat()
}

test('a page’s own buttons can stand in place of the standard ones', () => {
  const { root, close } = open(QvModal, { isShowPopupBtn: false }, { button: () => h('button', 'Wait on') })
  expect([...root.querySelectorAll('button')].map((button) => button.textContent)).toEqual(['Wait on'])
  close()
})

// With `showCancel` off there is no way to refuse, so the press counts as the single answer and
// gives `success`.
test.each([
  { name: 'one that a tap beside it closes', props: {}, says: ['update:show'] },
  { name: 'one that must be answered', props: { closeOnClickOverlay: false }, says: ['update:show', 'cancel'] },
  { name: 'one with a single answer', props: { closeOnClickOverlay: false, showCancel: false }, says: ['success'] },
])('the back key and $name', ({ props, says }) => {
  const { close } = open(QvModal, props)
  expect(pressBack()).toEqual(says)
  close()
})

test('the back key closes the notice on accessible cars only when there was time to read it', () => {
  const { close } = open(AccessibleNotice, { content: '' })
  expect(pressBack()).toEqual([])
  // The notice's own wait runs on the fake clock, so these five seconds take no real time.
  vi.advanceTimersByTime(5000)
  expect(pressBack()).toEqual(['close'])
  close()
})

test('the back key takes notices as read, not as never to be shown again', () => {
  const reminder = open(NoticeModel, { noticeType: 'withdrawal', list: [{ promptContent: 'Storm' }] })
  expect(pressBack()).toEqual(['close', 'update:show'])
  reminder.close()
  const notices = open(NoticeModel, { list: [{ id: 7, openInterval: 60 }] })
  expect(pressBack()).toEqual(['close', 'update:show'])
  // 60 minutes are 3,600,000 ms, whereas a notice hidden for good would lie twenty years ahead.
  // The fake clock doesn't move between the press and this line, so the times are equal.
  expect(getStorage('quva_noticeTime')).toMatchObject([{ id: 7, time: Date.now() + 3_600_000 }])
  notices.close()
})
