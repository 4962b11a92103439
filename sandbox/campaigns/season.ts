/*
 * Answers the seasonal page with the state of one coupon and the server's date. Both can be
 * steered: `stock` acts on the coupon offer itself, `serverDate` only on the date in this answer.
 */
import { type Calls, defineSwitch } from '../business'
import { timeText } from '../clock'
import { offerOf, receiveStatus, setStock } from '../coupons/coupons'
import { forPassenger } from '../passengers'
import { ok } from '../reply'

const COUPON = 134
const [CLAIMED, NOT_NOW] = [2, 0]

export const serverDate = defineSwitch<string | undefined>('campaigns.date', "The seasonal page's server says it is", {
  today: undefined,
  '5 October, National Day': '2026-10-05 10:00:00',
  '22 December, the week of the handover': '2026-12-22 10:00:00',
  '14 October, an ordinary week': '2026-10-14 10:00:00',
  '15 November, no campaign': '2026-11-15 10:00:00',
  nothing: '',
})

/**
 * The chosen number goes to the coupon's stock, so it reaches this page by way of `receiveStatus`.
 */
export const stock = defineSwitch(
  'campaigns.stock',
  'The seasonal coupon',
  { 'can be had': 10_000, 'is sold out': 0 },
  (left) => setStock(COUPON, left),
)

export const seasonCalls: Calls = (api) => {
  api.get(
    '/prod-api/app/sysCouponInfo/getForAppletActivity',
    forPassenger((context, passenger) => {
      const status = receiveStatus(offerOf(COUPON)!, passenger)
      // `today` is undefined and falls back to the clock.
      const nowDate = serverDate.value() ?? timeText()
      // Status 2 is sent as 0; other statuses pass unchanged.
      return ok(context, { id: COUPON, receiveStatus: status === CLAIMED ? NOT_NOW : status, nowDate })
    }),
  )
}
