import type { PushRecord } from '../../src/platform/push'
import { knownApps } from '../../src/platform/stand-in/apps'
import { newPhone } from '../../src/platform/stand-in/phone'
import type { Family } from '../index'
import { ok } from '../reply'
import page from '../steering/page.html?raw'
import script from '../steering/page.js?raw'
import style from '../steering/page.css?raw'
import { slice } from '../world'

/** Who can be reached by a push message, by the phone's push id. */
const pushRecords = slice<Record<string, PushRecord>>('push', () => ({}))

/** The page beside the app on which a person steers the phone and the back ends, and the operator's push service. */
const steering: Family = (api) => {
  api.get('/sandbox', (context) => context.redirect('/sandbox/'))
  api.get('/sandbox/', (context) => context.html(page))
  api.get('/sandbox/page.css', (context) => context.body(style, 200, { 'content-type': 'text/css' }))
  api.get('/sandbox/page.js', (context) => context.body(script, 200, { 'content-type': 'text/javascript' }))
  api.get('/sandbox/phone', (context) =>
    ok(context, { newPhone, apps: knownApps.map(({ name, title }) => ({ name, title })) }),
  )

  api.get('/sandbox/push', (context) => ok(context, Object.values(pushRecords())))
  api.post('/sandbox/push', async (context) => {
    const record = await context.req.json<PushRecord>()
    pushRecords()[record.cid] = record
    return ok(context)
  })
}

export default steering
