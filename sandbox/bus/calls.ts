/*
 * Answers the calls for chartered buses, from the price to the cancellation, and exports the
 * functions that find and rate a hire. The price call and the order call share one quote, so both
 * make the same checks and reach the same amount. A hire's state is never written here: cancelling
 * and rating only record a refund, a closing or a rating, and `statusOf` derives the state from
 * these and the clock.
 */
import type { Context } from 'hono'
import type { Calls } from '../business'
import { momentOf, now } from '../clock'
import { NO_SUCH_ORDER, closeOrder } from '../order/book'
import { type Customer, forPassenger } from '../passengers'
import { bodyOf, lacking, ok, refuse, refuseLacking } from '../reply'
import { CANCEL_FEES, type Hire, type HireDetail, PAY_MINUTES, hires, ratingIdOf, shownHire, statusOf } from './hires'
import { MERCHANT, busFor, costOf } from './offers'

type Request = HireDetail['request']

/**
 * `productId` and `carId` aren't listed, because a request without them finds no bus and is
 * refused for that.
 */
const TRIP = ['orderType', 'lat', 'lon', 'address', 'toLat', 'toLon', 'toAddress', 'useTime', 'useDay', 'isCallOther']
const PASSENGER = ['passengerAreaCode', 'passengerPhone', 'passengerName']
const MOST_DAYS = 30
const SETTINGS: Record<string, unknown> = { serviceRule: CANCEL_FEES, payTimeLimit: String(PAY_MINUTES) }

/** The hire that a call asks for, or a refusal. */
async function quoteFor(context: Context, further: string[] = []) {
  const body = await bodyOf<Request & { amount: number }>(context)
  const missing = lacking(body, [...TRIP, ...further])
  if (missing) return refuseLacking(context, missing)
  // The amount is taken out, so it isn't stored with the request. `useDay` may arrive as text and
  // must be a number for the checks and the price.
  const { amount, ...request } = { ...(body as Request & { amount?: number }), useDay: Number(body.useDay) }
  const [bus, startsAt] = [busFor(request), momentOf(request.useTime)]
  if (!bus) return refuse(context, '該車型已下架')
  // The negated comparison also refuses a start that is NaN, which `startsAt <= now()` would let
  // through.
  if (!(startsAt > now())) return refuse(context, '用車時間已過')
  // Whole days from 1 to 30 pass. This has to come before `costOf`, which makes an array of that
  // length.
  if (!Number.isInteger(request.useDay) || request.useDay < 1 || request.useDay > MOST_DAYS)
    return refuse(context, '包車天數有誤')
  // `offered` is NaN when the call sent no amount. The price call ignores it, and the order call
  // requires an amount.
  return { offered: Number(amount), detail: { request, bus, startsAt, cost: costOf(bus, request) } }
}

/** Cancels an order, or says why it can't be cancelled. */
function cancelHire(hire: Hire, reason: string): string | undefined {
  // An unpaid order is closed, while a paid one stays open and gets a refund.
  if (!hire.payment) return closeOrder(hire) ? undefined : '訂單當前不可取消'
  // Only a paid hire that hasn't ended can be refunded. A second attempt finds 220 or 225 and is
  // refused, so the time of the first refund stands.
  if (![205, 210].includes(statusOf(hire))) return '訂單當前不可退款'
  hire.detail.refund = { at: now(), reason }
}

/** The hire that a rating is about. Rides and hires are rated by the same call. */
export const hireToRate = (orderId: unknown, passenger: Customer) =>
  hires.of(passenger).find((hire) => ratingIdOf(hire) === Number(orderId))

/**
 * Rates a completed hire once, with a level from 1 to 3. A refunded hire never has the state 215,
 * so it can't be rated.
 */
export function rateHire(context: Context, hire: Hire, starLevel: number, desc: string) {
  if (statusOf(hire) !== 215) return refuse(context, '行程完成後才能評價')
  if (hire.detail.rating) return refuse(context, '該行程已評價')
  if (![1, 2, 3].includes(starLevel)) return refuse(context, '評價內容有誤')
  hire.detail.rating = { starLevel, desc, at: now() }
  return ok(context)
}

export const hireCalls: Calls = (api) => {
  api.get('/prod-api/app/charterBus/order/:id', hires.answer(shownHire))

  api.get('/prod-api/app/charterBus/merchant/:id', (context) =>
    Number(context.req.param('id')) === MERCHANT.id ? ok(context, MERCHANT) : refuse(context, '商家不存在'),
  )

  api.get('/prod-api/app/charterBus/getConfigByKey', (context) =>
    ok(context, SETTINGS[context.req.query('searchKey') ?? '']),
  )

  api.post('/prod-api/app/charterBus/order/calculatedAmount', async (context) => {
    const quote = await quoteFor(context)
    // A quote is either a refusal, which is a `Response` and goes out as it is, or the hire's
    // data.
    return quote instanceof Response ? quote : ok(context, { amount: quote.detail.cost.amount })
  })

  api.post(
    '/prod-api/app/charterBus/order/submit',
    forPassenger(async (context, passenger) => {
      const quote = await quoteFor(context, [...PASSENGER, 'amount'])
      if (quote instanceof Response) return quote
      const { offered, detail } = quote
      // The price is worked out again from the request, and the order is placed only if the
      // passenger was shown the same amount.
      if (offered !== detail.cost.amount) return refuse(context, '價格已變動，請重新下單')
      return ok(context, { charterBusId: hires.place(passenger, { amount: offered, detail }).id })
    }),
  )

  api.post(
    '/prod-api/app/charterBus/order/cancel',
    forPassenger(async (context, passenger) => {
      const body = await bodyOf<{ searchId: number; search: string }>(context)
      const missing = lacking(body, ['searchId', 'search'])
      if (missing) return refuseLacking(context, missing)
      const hire = hires.find(body.searchId, passenger)
      const refusal = hire ? cancelHire(hire, body.search!) : NO_SUCH_ORDER
      return refusal ? refuse(context, refusal) : ok(context)
    }),
  )
}
