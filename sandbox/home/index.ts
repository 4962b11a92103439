/*
 * Serves what the home tab loads: the services, the app update, the notices and the stops. The
 * services are built anew for each request and cut down to what the passenger may see. The
 * announcements are read from `news`, which both the switches and the PUT call change through
 * `setNews`.
 */
import type { Context } from 'hono'
import type { Business, Calls } from '../business'
import { orderTabsOf } from '../order/tabs'
import { passengerOf } from '../passengers'
import { ok, rows } from '../reply'
import { worldOf } from '../world'
import { businesses } from './businesses'
import { news, setNews, switches } from './news'

/**
 * Takes over the port of the request, so that the links follow the sandbox to whatever port it
 * runs on.
 */
const webHost = (context: Context) => `http://operator.localhost:${new URL(context.req.url).port}`

const calls: Calls = (api) => {
  api.get('/prod-api/app/sysAppBusinessConfig/list', (context) => {
    const passenger = passengerOf(context)
    // Numbered before the filter below, so an id tells the place in the whole table, whoever asks.
    const all = businesses(webHost(context)).map((row, index) => ({ id: index + 1, ...row }))
    if (context.req.query('historyShow') === '1') return ok(context, orderTabsOf(all, passenger, worldOf(context)))
    return ok(
      context,
      all.filter(({ isForMembers }) => passenger || !isForMembers),
    )
  })

  api.get('/prod-api/app/sysAppVersion/getAppVersionUpdate', (context) => ok(context, news().update))
  api.get('/prod-api/app/sysAppNotice/list', (context) => rows(context, news().notices))
  api.get('/prod-api/app/sysAppPlatformWithdrawal/getActivityPlatformWithdrawal', (context) => {
    const { type, businessType } = context.req.query()
    const { platform, calls, bookings, taxis, coaches } = news()
    const notices: Record<string, typeof calls> = {
      CALL_IMMEDIATELY: calls,
      CALL_RESERVATION: bookings,
      CALL: taxis,
      EXPRESS: coaches,
    }
    // For type 2 the business type is ignored. Otherwise an absent or unknown one gives null,
    // which means no stop.
    return ok(context, type === '2' ? platform : (notices[businessType ?? ''] ?? null))
  })

  /** Lets a test set records of its own. */
  api.put('/sandbox/home', async (context) => {
    setNews(await context.req.json())
    return ok(context)
  })
}

export default { title: 'News on the home tab', calls, switches } satisfies Business
