/*
 * Serves the app's configuration and lets it be changed while the sandbox runs. A read starts from
 * the defaults in settings and lays the shared changes over them; the PUT call and the drop-off
 * switch both write to those changes, so the latest write to a field wins. Notice settings are
 * kept apart, by passenger.
 */
import type { Business, Calls } from '../business'
import { forPassenger } from '../passengers'
import { bodyOf, ok, refuse } from '../reply'
import { slice } from '../world'
import { appConfig, changes, configSwitch, keyedSetting } from './settings'

/**
 * Both options set the same field, so choosing one overwrites what the other left in the changes.
 */
const dropOff = configSwitch('config.dropOff', 'A drop-off is', {
  required: { isOpenGetOffAddress: 1 },
  'not required': { isOpenGetOffAddress: 0 },
})

const HOLIDAYS = ['01-01', '05-01', '10-01', '10-02', '11-02', '12-08', '12-20', '12-24', '12-25']

function holidays() {
  const thisYear = new Date().getFullYear()
  // Nine days in two years give 18 entries, so a list asked for in late December already has the
  // coming January.
  return [thisYear, thisYear + 1].flatMap((year) => HOLIDAYS.map((day) => ({ holidayDate: `${year}-${day}` })))
}

type NoticeSetting = { systemNotificationSwitch: number; travelServiceSwitch: number; benefitExpireSwitch: number }
/** The notices that each passenger wants, by the passenger's id. */
const noticeSettings = slice<Record<number, Partial<NoticeSetting>>>('noticeSettings', () => ({}))

/** The operator's settings for the app. */
const calls: Calls = (api) => {
  api.get('/prod-api/app/config/getConfig', (context) => {
    const port = new URL(context.req.url).port
    // The changes are spread once more at the end because the computed exchangeCouponUrl would
    // otherwise hide a changed one.
    return ok(context, {
      ...appConfig(),
      exchangeCouponUrl: `http://operator.localhost:${port}/coupon/exchange`,
      ...changes(),
    })
  })
  api.get('/prod-api/app/config/configKey/:key', (context) => {
    const key = context.req.param('key')
    const value = keyedSetting(key)
    // Only undefined means an unknown key, so a setting changed to 0 or false is still answered,
    // as text.
    return value === undefined ? refuse(context, '參數不存在') : context.json({ code: 200, msg: String(value) })
  })
  api.put('/sandbox/app-config', async (context) => {
    Object.assign(changes(), await context.req.json())
    return ok(context)
  })

  api.get('/prod-api/app/life/holiday/list', (context) => ok(context, holidays()))

  api.post(
    '/prod-api/app/customer/updateNoticeSetting',
    forPassenger(async (context, { id }) => {
      // The body replaces the passenger's earlier record as a whole; a switch that it leaves out
      // is no longer stored.
      noticeSettings()[id] = await bodyOf<NoticeSetting>(context)
      return ok(context)
    }),
  )
}

export default { title: 'Configuration', calls, switches: [dropOff] } satisfies Business
