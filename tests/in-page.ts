import { createApp, defineComponent, render } from 'vue'
import { Page, pageKey } from '@/shell/page'
import { routes } from '@/shell/routes'
import { surfaceKey } from '@/shell/surface'

// Vue sets a timer when it first draws. Set here, it isn't among the timers that a test counts.
render(null, document.createElement('div'))

/** Runs a composable in a component of a visible page. The page is hidden, shown and closed as by the shell. */
export function inPage<Result>(use: () => Result) {
  const page = new Page(routes[0]!.path, routes[0]!)
  page.show()
  let result!: Result
  const component = defineComponent({
    setup() {
      result = use()
      return () => null
    },
  })
  const app = createApp(component).provide(pageKey, page).provide(surfaceKey, page)
  app.mount(document.createElement('div'))
  const close = () => {
    page.close()
    app.unmount()
  }
  return { result, page, close }
}
