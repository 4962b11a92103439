import type { Context } from 'hono'
import type { Calls } from '../business'
import { SECOND, now } from '../clock'
import { type Kind, NO_SUCH_ORDER, type Order, findOrder } from '../order/book'
import { type Customer, forPassenger } from '../passengers'
import { bodyOf, lacking, ok, refuse, refuseLacking } from '../reply'
import { type Attempt, attemptOf, begin, obstacleOf, signatureOf } from './attempts'
import { channelOf } from './channels'
import { after, orderCouponFor, payCouponFor, totalDue } from './coupons'

type Fields = Record<string, string | undefined>

/** The kinds of orders that each address pays, with the fields of their requests: a fixed text, or any value. */
const DESKS: Record<string, Partial<Record<Kind, Record<string, string | true>>>> = {
  '/app/livery/payConfig': { CALL: { orderType: 'CALL', businessType: 'CALL' } },
  '/app/express/order/payConfig': { EXPRESS: { orderType: 'HkMacao', businessType: 'EXPRESS' } },
  '/app/material/saleOrder/payConfig': { SHOP: { orderType: 'SHOP', businessType: 'SHOP' } },
  '/app/pointsMallSaleOrder/payConfig': {
    POINTS_MALL: { orderType: 'POINTS_MALL', businessType: 'POINTS_MALL', subBusinessType: true },
  },
  '/app/charterBus/order/payConfig': { BUS: {} },
  '/app/life/pay/payConfig': {
    SALE: { orderType: 'purchase', businessType: 'SALE' },
    ZORB: { orderType: 'ZORB', businessType: 'ZORB' },
    BENEFIT: { orderType: 'Benefit', businessType: 'BENEFIT' },
    TRAVEL_CHARTER: { orderType: 'CHARTER', businessType: 'TRAVEL_CHARTER', subBusinessType: true },
    CHARTER_SURCHARGE: { orderType: 'CHARTER_SURCHARGE' },
    PARTNER: { businessType: true },
  },
}

/** The request's fields under common names. Coaches and buses have other names for three of them. */
function fieldsOf(context: Context, kinds: object): Fields {
  const query = context.req.query()
  if (!('EXPRESS' in kinds || 'BUS' in kinds)) return query
  return { ...query, orderId: query.searchId, payType: query.searchType, returnUrl: query.search }
}

/** The pay data, which have another form for each pay type. */
function payDataOf({ id, payType, amount }: Attempt, context: Context): object {
  const [appid, timestamp, sign] = ['sandbox-wallet', Math.floor(now() / SECOND), signatureOf(id)]
  const sheet = { appid, package: 'Sign=WXPay' }
  if (payType === 1) return { guideUrl: `${new URL(context.req.url).origin}/sandbox/bank/${id}` }
  if (payType === 3) return { result: { prepayId: id } }
  if (payType === 7) return { ...sheet, noncestr: id, partnerid: 'quvano', prepayid: id, timestamp, sign }
  if (payType === 4)
    return {
      payOrderString: {
        ...sheet,
        payNoncestr: id,
        partnerId: 'quvano',
        prepayId: id,
        payTimestamp: timestamp,
        paySign: sign,
      },
    }
  return { payOrderString: { prepayId: id, amount, sign } }
}

/** Makes an attempt to pay, or gives the reason why it can't. */
function attemptFor(order: Order, passenger: Customer, fields: Fields): Attempt | string {
  const payType = Number(fields.payType)
  const channel = channelOf(payType)
  if (!channel) return '不支持的支付方式'
  const [orderCouponId, payCouponId] = [Number(fields.orderCustomerCouponId), Number(fields.payCustomerCouponId)]
  const orderCoupon = orderCouponFor(passenger, order, orderCouponId, totalDue(order))
  const base = after(totalDue(order), orderCoupon)
  const payCoupon = payCouponFor(passenger, order, payCouponId, channel.id, base)
  if ((orderCouponId && !orderCoupon) || (payCouponId && !payCoupon)) return '優惠券不可用'
  return begin(order, { payType, amount: after(base, payCoupon), orderCoupon, payCoupon })
}

export const requestCalls: Calls = (api) => {
  for (const [path, kinds] of Object.entries(DESKS))
    api.get(
      `/prod-api${path}`,
      forPassenger((context, passenger) => {
        const fields = fieldsOf(context, kinds)
        const leavesApp = fields.payType === '1' || fields.payType === '7'
        const missing = lacking(fields, ['orderId', 'payType', ...(leavesApp ? ['returnUrl'] : [])])
        if (missing) return refuseLacking(context, missing)
        const order = findOrder(fields.orderId, passenger)
        const wanted = order && kinds[order.kind]
        if (!wanted) return refuse(context, NO_SUCH_ORDER)
        const wrong = Object.keys(wanted).find((name) => !fields[name] || ![true, fields[name]].includes(wanted[name]!))
        if (wrong) return refuse(context, `參數錯誤：${wrong}`)
        const attempt = obstacleOf(order) ?? attemptFor(order, passenger, fields)
        return typeof attempt === 'string' ? refuse(context, attempt) : ok(context, payDataOf(attempt, context))
      }),
    )

  api.post(
    '/prod-api/app/pay/taiFung/sign',
    forPassenger(async (context) => {
      const attempt = attemptOf((await bodyOf(context)).prepayId)
      return attempt ? context.json({ code: 200, msg: signatureOf(attempt.id) }) : refuse(context, NO_SUCH_ORDER)
    }),
  )
}
