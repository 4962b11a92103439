/*
 * Checks that the way back reaches an open popup only while its page is shown and the popup is
 * mounted.
 */
import { expect, test, vi } from 'vitest'
import { createApp, h, nextTick } from 'vue'
import { closeTopLayer } from '@/shell/back'
import { Page, pageKey } from '@/shell/page'
import { routes } from '@/shell/routes'
import QvPopup from './qv-popup.vue'

test('the way back closes an open popup, but not one of a covered page', async () => {
  const page = new Page('/pages/order/index', routes[0]!)
  const onClose = vi.fn()
  page.show()
  // `onClose` doesn't change `show`, so the popup is still open for the steps after the first
  // press.
  const app = createApp({ render: () => h(QvPopup, { show: true, onClose }) }).provide(pageKey, page)
  app.mount(document.createElement('div'))
  expect(closeTopLayer()).toBe(true)
  expect(onClose).toHaveBeenCalledOnce()

  page.hide()
  // Gives Vue a tick to pass the page's change on to the popup before the next press.
  await nextTick()
  expect(closeTopLayer()).toBe(false)
  page.show()
  await nextTick()
  expect(closeTopLayer()).toBe(true)
  app.unmount()
  expect(closeTopLayer()).toBe(false)
})
