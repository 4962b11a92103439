/*
 * Serves the steering page with its scripts and style, which are bundled as plain text, and
 * answers for the phone's first state and its push registrations. `steering` joins these calls
 * with those of `control` and `boards` into one business; it is given the businesses whose boards
 * the page shows.
 */
import type { PushRecord } from '../../src/platform/pushService'
import { knownApps } from '../../src/platform/stand-in/apps'
import { newPhone } from '../../src/platform/stand-in/phone'
import type { Business, Calls } from '../business'
import { ok } from '../reply'
import { slice } from '../world'
import { boards } from './boards'
import { control } from './control'
import drawScript from './draw.js?raw'
import openAsApp from './open.html?raw'
import style from './page.css?raw'
import page from './page.html?raw'
import script from './page.js?raw'

/** The passengers whom push messages reach, by the phone's push id. */
const pushRecords = slice<Record<string, PushRecord>>('push', () => ({}))

/**
 * Browsers run a module script only if it comes with a JavaScript type, and `page.js` is a module
 * that imports `draw.js`.
 */
const SCRIPT = { 'content-type': 'text/javascript' }

const phone: Calls = (api) => {
  // Relative addresses in the page resolve below `/sandbox/` only with the slash at the end.
  api.get('/sandbox', (context) => context.redirect('/sandbox/'))
  api.get('/sandbox/', (context) => context.html(page))
  api.get('/sandbox/open', (context) => context.html(openAsApp))
  api.get('/sandbox/page.css', (context) => context.body(style, 200, { 'content-type': 'text/css' }))
  api.get('/sandbox/page.js', (context) => context.body(script, 200, SCRIPT))
  api.get('/sandbox/draw.js', (context) => context.body(drawScript, 200, SCRIPT))
  api.get('/sandbox/phone', (context) =>
    ok(context, { newPhone, apps: knownApps.map(({ name, title }) => ({ name, title })) }),
  )

  api.get('/sandbox/push', (context) => ok(context, Object.values(pushRecords())))
  api.post('/sandbox/push', async (context) => {
    const record = await context.req.json<PushRecord>()
    // Kept by push id, so a phone that registers again replaces its earlier record and is listed
    // once.
    pushRecords()[record.cid] = record
    return ok(context)
  })
}

/** The operator's push service, and the page beside the app on which a person controls the phone and the back ends. */
export const steering = (businesses: Business[]): Business => ({
  title: 'Steering',
  calls: [phone, control, boards(businesses)],
})
