import type { Context } from 'hono'
import type { OrderCoupon } from '../../src/common/api/coupon'
import { type Calls, defineSwitch } from '../business'
import { NO_SUCH_GOODS, quoteOf } from '../deal/quote'
import { goodsOf, priceOf } from '../mall/catalogue'
import { NO_SUCH_ORDER, dueOf, findOrder, less, toCents } from '../order/book'
import { type Customer, forPassenger } from '../passengers'
import { bodyOf, lacking, ok, refuse, refuseLacking } from '../reply'
import { type Offer, PAYMENT_SCOPE, claim, deduction, heldCoupons, names, offers } from './coupons'

export const orderCoupons = defineSwitch<(coupon: OrderCoupon) => boolean>('coupons.forOrder', 'Coupons for an order', {
  'all that are held': () => true,
  'only unusable ones': ({ available }) => !available,
  none: () => false,
})

export const autoChoose = defineSwitch('coupons.autoChoose', "A deal's coupon row names", {
  'the discount': 1,
  'how many can be used': 0,
})

/** The goods of an order: the business and, for a deal, its id. */
type Goods = { business: string; dealId?: number }

const namesBusiness = ({ applicableScope, applicableValue }: Offer, business: string) =>
  applicableScope === 2 && names(applicableValue, business)

/** The reason why a coupon doesn't fit: 2 another business, 3 other goods, 4 another merchant. Nothing if it fits. */
function misfitOf(coupon: Offer, { business, dealId }: Goods): number | undefined {
  if (coupon.applicableScope === 2 && !namesBusiness(coupon, business)) return 2
  if (coupon.applicableScope === 3 && (business !== 'SALE' || (coupon.dealId ?? dealId) !== dealId)) return 3
  if (coupon.applicableScope === 5) return 4
}

/** The offers of the coupon centre for these goods, also those that are sold out. */
export const offersFor = (goods: Goods) =>
  offers.filter((offer) => !offer.comesWith && offer.applicableScope !== PAYMENT_SCOPE && !misfitOf(offer, goods))

/** The passenger's coupons for an order of this amount, the best first. */
export function couponsForOrder(passenger: Customer, goods: Goods, amount: number): OrderCoupon[] {
  return (heldCoupons(passenger) as Offer[])
    .filter(({ applicableScope }) => applicableScope !== PAYMENT_SCOPE)
    .map((coupon) => {
      const unavailableReason = misfitOf(coupon, goods) ?? (amount < coupon.fullAmount ? 1 : undefined)
      const off = unavailableReason ? 0 : deduction(coupon, amount)
      return {
        ...coupon,
        available: !unavailableReason,
        discountAmount: off.toFixed(2),
        orderTotalAmount: (amount - off).toFixed(2),
        unavailableReason,
        thresholdDifference: unavailableReason === 1 ? less(coupon.fullAmount, amount) : undefined,
      }
    })
    .filter(orderCoupons.value())
    .sort((one, other) => Number(other.discountAmount) - Number(one.discountAmount))
}

/**
 * Lists the coupons for an order, and on the way claims the ones that the coupon centre offers for its business. For a
 * deal or the mall it claims all that the goods' page has offered.
 */
function answer(context: Context, passenger: Customer, goods: Goods, amount: number, autoReceiveFlag: unknown) {
  const hasPage = goods.dealId || goods.business === 'SHOP'
  const open = offersFor(goods).filter((offer) => hasPage || namesBusiness(offer, goods.business))
  if (Number(autoReceiveFlag) === 1) for (const { id } of open) claim(passenger, id)
  return ok(context, couponsForOrder(passenger, goods, amount))
}

function answerForDeal(context: Context, passenger: Customer) {
  const query = context.req.query()
  const missing = lacking(query, ['orderType', 'quantity', 'saleGoodsId', 'saleId'])
  if (missing) return refuseLacking(context, missing)
  const quote = quoteOf(query)
  if (!quote) return refuse(context, NO_SUCH_GOODS)
  return answer(context, passenger, { business: 'SALE', dealId: quote.deal.id }, quote.total, query.autoReceiveFlag)
}

type MallLine = { goodsId: number; quantity: number }

/** Compares the coupons by the price of the goods, without postage. */
async function answerForMall(context: Context, passenger: Customer) {
  const body = await bodyOf<{ businessParamList: { shoppingCartGoodsList?: MallLine[] }[] } & Record<string, unknown>>(
    context,
  )
  const missing = lacking(body, ['businessParamList', 'totalAmount'])
  if (missing) return refuseLacking(context, missing)
  const lines = body.businessParamList!.flatMap((group) => group.shoppingCartGoodsList ?? [])
  if (lines.length === 0 || !lines.every(({ goodsId }) => goodsOf(goodsId))) return refuse(context, NO_SUCH_GOODS)
  const amount = toCents(
    lines.reduce((sum, { goodsId, quantity }) => sum + priceOf(goodsOf(goodsId)!.sku) * quantity, 0),
  )
  return answer(context, passenger, { business: 'SHOP' }, amount, body.autoReceiveFlag)
}

export const forOrder: Calls = (api) => {
  api.get('/prod-api/app/sysCouponChooseRule/getByBusinessType', (context) =>
    ok(context, { isAutoChoose: autoChoose.value() }),
  )

  api.get(
    '/prod-api/app/sysCustomerCoupon/listForOrder',
    forPassenger((context, passenger) => {
      const query = context.req.query()
      if (query.businessType === 'SALE') return answerForDeal(context, passenger)
      const missing = lacking(query, ['businessType', 'orderId', 'orderNo'])
      if (missing) return refuseLacking(context, missing)
      const order = findOrder(query.orderId, passenger)
      if (!order || order.kind !== query.businessType) return refuse(context, NO_SUCH_ORDER)
      return answer(context, passenger, { business: order.kind }, dueOf(order) ?? 0, query.autoReceiveFlag)
    }),
  )

  api.post('/prod-api/app/sysCustomerCoupon/listForOrder', forPassenger(answerForMall))
}
