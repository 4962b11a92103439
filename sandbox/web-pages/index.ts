import type { Business, Calls } from '../business'
import operator from './operator.js?raw'
import style from './page.css?raw'
import page from './page.js?raw'
import partner from './partner.js?raw'
import stranger from './stranger.js?raw'
import uni from './uni.js?raw'

type Site = { title: string; text: string; script: string }

/** The sites. Each has an origin of its own on the app's port, such as http://operator.localhost. */
const sites: Record<string, Site> = {
  operator: {
    title: 'Quvano',
    text: 'A web page of the operator. Each button asks the app for something; its answer is printed below.',
    script: operator,
  },
  backend: { title: 'Quvano', text: 'A web page that the back end itself serves.', script: operator },
  partner: { title: 'Noodles by the harbour', text: 'A partner’s shop. The app trusts it.', script: partner },
  stranger: {
    title: 'A stranger',
    text: 'The app doesn’t know this page. It tries all it can to get something out of the app, and should get nothing.',
    script: stranger,
  },
}

const PICTURE =
  '<svg xmlns="http://www.w3.org/2000/svg" width="400" height="400"><rect width="400" height="400" fill="#ffd102"/><circle cx="200" cy="200" r="110" fill="#fff" stroke="#1a1a1a" stroke-width="14"/></svg>'

const html = ({ title, text }: Site) => `<!doctype html>
<html lang="en">
  <head>
    <meta charset="utf-8" />
    <meta name="viewport" content="width=device-width, initial-scale=1" />
    <title>${title}</title>
    <link rel="stylesheet" href="/web-pages/page.css" />
    <script src="/web-pages/uni.js"></script>
  </head>
  <body>
    <h1>${title}</h1>
    <p>${text}</p>
    <div class="buttons"></div>
    <h2>Answers</h2>
    <ol id="answers"></ol>
    <h2>What the address tells</h2>
    <dl id="told"></dl>
    <script type="module" src="/web-pages/site.js"></script>
  </body>
</html>`

const scriptType = { 'content-type': 'text/javascript' }

/** The web pages of the operator, of a partner and of a stranger. A site shows the same page at every path. */
const calls: Calls = (api) => {
  api.get('*', (context, next) => {
    const { hostname, pathname } = new URL(context.req.url)
    const site = sites[hostname.replace(/\.localhost$/, '')]
    if (!site) return next()
    if (pathname === '/web-pages/uni.js') return context.body(uni, 200, scriptType)
    if (pathname === '/web-pages/page.js') return context.body(page, 200, scriptType)
    if (pathname === '/web-pages/site.js') return context.body(site.script, 200, scriptType)
    if (pathname === '/web-pages/page.css') return context.body(style, 200, { 'content-type': 'text/css' })
    if (pathname === '/picture.svg') return context.body(PICTURE, 200, { 'content-type': 'image/svg+xml' })
    if (pathname === '/authorization')
      return context.redirect(`/agreement?type=2&language=${encodeURIComponent(context.req.query('language') ?? '')}`)
    // Leads on to any other address, as many sites do for links.
    if (pathname === '/out') return context.redirect(context.req.query('to') ?? '/')
    // Lets no other site load the files, as many sites do.
    if (site === sites.partner) context.header('cross-origin-resource-policy', 'same-origin')
    return context.html(html(site))
  })
}

export default { title: 'Web pages', calls } satisfies Business
