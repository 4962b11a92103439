import type { Business, Calls } from '../business'
import page from './page.html?raw'
import script from './page.js?raw'

/** Starts the passenger app as the phone does when another app opens one of its links. */
const launch = (link: string) => `<!doctype html><script>
  const phone = JSON.parse(localStorage.getItem('stand-in') ?? '{}')
  localStorage.setItem('stand-in', JSON.stringify({ ...phone, launchLink: ${JSON.stringify(link).replaceAll('<', '\\u003c')} }))
  location.replace('/')
</script>`

/** The app's page with the bridge in it, as an app's web view shows it. */
async function pagesWithBridge({ port }: URL): Promise<string> {
  const app = await (await fetch(`http://localhost:${port}/`)).text()
  return app.replace('<head>', '<head><script>window.quvanoUni = parent.quvanoUni</script>')
}

/**
 * The operator's driver app. http://driver.localhost (on the app's port) is a phone of its own with the bridge of an app;
 * http://operator.localhost shows the same as a web page with a frame.
 */
const calls: Calls = (api) => {
  api.get('/sandbox/driver-app', (context) => context.html(page))
  api.get('/sandbox/driver-app/page.js', (context) => context.body(script, 200, { 'content-type': 'text/javascript' }))
  api.get('/sandbox/driver-app/pages', async (context) => context.html(await pagesWithBridge(new URL(context.req.url))))
  api.get('/sandbox/driver-app/link', (context) => context.html(launch(context.req.query('link') ?? '')))
}

export default { title: "The driver's app", calls } satisfies Business
