/*
 * Answers the home tab's calls for businesses and news, and serves a page on which a person
 * chooses that news. The form and the PUT call both write into the `home` slice, and the app's
 * calls read from it, so a choice shows at the app's next call. The list of businesses is not kept
 * there: it is worked out for each request from the passenger and the query.
 */
import type { Context } from 'hono'
import type { Family } from '../index'
import { type HomeNews, choices } from '../home/choices'
import { businesses } from '../home/businesses'
import { passengerOf } from '../passengers'
import { bodyOf, ok, rows } from '../reply'
import { slice } from '../world'

/** `chosen` only remembers what the page shows. */
const home = slice('home', () => ({
  news: { update: null, platform: null, calls: null, taxis: null, notices: [] } as HomeNews,
  chosen: {} as Record<string, string>,
}))

/**
 * Takes over the port of the request, so a call to localhost:3000 gets links to
 * operator.localhost:3000.
 */
const webHost = (context: Context) => `http://operator.localhost:${new URL(context.req.url).port}`

function page(): string {
  // In this function `rows` means the labels of the form and hides the reply helper of that name.
  const rows = choices.map(({ name, title, options }) => {
    // Before the first submission nothing is chosen, so no option is marked and the browser shows
    // the first.
    const list = Object.keys(options).map(
      (option) => `<option${option === home().chosen[name] ? ' selected' : ''}>${option}</option>`,
    )
    // Any change submits the whole form, so each post carries a value for every choice.
    return `<label>${title} <select name="${name}" onchange="this.form.submit()">${list.join('')}</select></label>`
  })
  return `<!doctype html><html lang="en"><meta charset="utf-8"><meta name="viewport" content="width=device-width, initial-scale=1"><title>Quvano: news on the home tab</title>
<link rel="stylesheet" href="/sandbox/page.css"><header><h1>News on the home tab</h1><a class="main" href="/" target="quvano">Start the app</a></header>
<main><section><form method="post">${rows.join('')}</form>
<form method="post" action="/sandbox/taxi-call"><p class="row"><button>Call a taxi that lives two minutes</button></p></form></section></main></html>`
}

const family: Family = (api) => {
  api.get('/prod-api/app/sysAppBusinessConfig/list', (context) => {
    const isMember = passengerOf(context) !== null
    const isHistory = context.req.query('historyShow') === '1'
    // The history asks only for a `historyLink` and leaves membership aside. Otherwise guests miss
    // the rows for members.
    const offered = businesses(webHost(context)).filter(({ historyLink, isForMembers }) =>
      isHistory ? historyLink : isMember || !isForMembers,
    )
    // Numbered after the filter: when the first row is left out, the second gets id 1.
    return ok(
      context,
      offered.map((row, index) => ({ id: index + 1, ...row })),
    )
  })

  api.get('/prod-api/app/sysAppVersion/getAppVersionUpdate', (context) => ok(context, home().news.update))
  api.get('/prod-api/app/sysAppNotice/list', (context) => rows(context, home().news.notices))
  api.get('/prod-api/app/sysAppPlatformWithdrawal/getActivityPlatformWithdrawal', (context) => {
    const { type, businessType } = context.req.query()
    const { platform, calls, taxis } = home().news
    const notices: Record<string, typeof calls> = { CALL_IMMEDIATELY: calls, CALL: taxis }
    // Type 2 gives the platform's notice whatever the business type is. Any other type goes by
    // `businessType`, and one that is not in the table gives null.
    return ok(context, type === '2' ? platform : (notices[businessType ?? ''] ?? null))
  })

  api.get('/sandbox/home/', (context) => context.html(page()))
  api.post('/sandbox/home/', async (context) => {
    const chosen = await bodyOf<Record<string, string>>(context)
    // An unknown or missing option falls back to the first, so each choice needs at least one. The
    // option's function is called here, which makes the record at the moment of choosing.
    for (const { name, options } of choices)
      Object.assign(home().news, {
        [name]: (Object.entries(options).find(([option]) => option === chosen[name]) ??
          Object.entries(options)[0]!)[1](),
      })
    home().chosen = chosen as Record<string, string>
    // The redirect makes the browser load the page with GET, so reloading it does not submit the
    // form again.
    return context.redirect('/sandbox/home/')
  })
  /** Records of a test's own. */
  api.put('/sandbox/home', async (context) => {
    // Replaces only the fields that are sent: a body with just `notices` leaves the other news as
    // it was.
    Object.assign(home().news, await context.req.json())
    return ok(context)
  })
}

export default family
