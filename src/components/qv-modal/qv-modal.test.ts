import { expect, test } from 'vitest'
import { createApp, h } from 'vue'
import { Page, pageKey } from '@/shell/page'
import { routes } from '@/shell/routes'
import QvModal from './qv-modal.vue'

test('a page’s own buttons can stand in place of the standard ones', () => {
  const root = document.createElement('div')
  const render = () => h(QvModal, { show: true, isShowPopupBtn: false }, { button: () => h('button', 'Wait on') })
  const app = createApp({ render }).provide(pageKey, new Page('/pages/order/index', routes[0]!))
  app.mount(root)
  expect([...root.querySelectorAll('button')].map((button) => button.textContent)).toEqual(['Wait on'])
  app.unmount()
})
