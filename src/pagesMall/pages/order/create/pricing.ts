import type { Id, Value } from '@/common/api/call'
import type { BusinessParam, MaterialBusinessConfig, ReceiveAddress } from '@/common/api/mall'
import { accMul, accSub } from '@/common/text/number'
import { reducedText } from '@/features/mall/couponPrice'
import { hasCashPart, isMailed } from '@/features/mall/order'
import { amountText, sumOf } from '@/features/mall/price'
import { type Group, type OrderLine, isSameId } from './groups'
import { computeBusinessPostageAmount, isSupportAddress } from './postage'

/** A single product, lines of the cart, or a single product for points. */
export type OrderKind = 'buyNow' | 'cart' | 'points'
export type AppliedCoupon = { id: Id; discountAmount: Value }

/** All data from which the order is calculated. */
export type Draft = {
  kind: OrderKind
  groups: Group[]
  businessConfigs: MaterialBusinessConfig[]
  address?: ReceiveAddress
  coupon?: AppliedCoupon
}

export type PricedLine = OrderLine & { isSupportAddress: boolean }
export type PricedGroup = Omit<BusinessParam, 'shoppingCartGoodsList'> & { shoppingCartGoodsList: PricedLine[] }
export type PricedOrder = ReturnType<typeof priceOrder>

/** The price of a line. For a points product only the cash part counts. */
function valueOf({ salePrice, exchangeType, exchangePrice, quantity }: OrderLine, kind: OrderKind) {
  const cashPart = hasCashPart({ exchangeType }) ? exchangePrice : 0
  return accMul(kind === 'points' ? (cashPart ?? 0) : salePrice, quantity)
}

/**
 * A line with its amounts. The back end shares a coupon among the cart's lines, while a single product gets all of it.
 */
function priceLine(line: OrderLine, { kind, address, coupon }: Draft): PricedLine {
  const checked = { ...line, isSupportAddress: isSupportAddress(line, address) }
  if (kind === 'cart') return checked
  const value = valueOf(line, kind)
  const off = Number(coupon?.discountAmount ?? 0)
  return {
    ...checked,
    totalAmount: amountText(accMul(line.salePrice, line.quantity)),
    usableCouponFlag: coupon ? 1 : 0,
    afterCouponAmount: off ? reducedText(accSub(value, off)) : amountText(value),
  }
}

const afterCouponOf = ({ afterCouponAmount, totalAmount }: OrderLine) =>
  (afterCouponAmount ?? '') === '' ? totalAmount : afterCouponAmount

function priceGroup({ lines, ...group }: Group, draft: Draft): PricedGroup {
  const { kind, address, businessConfigs } = draft
  const priced = lines.map((line) => priceLine(line, draft))
  const orderAmount = sumOf(priced.map(afterCouponOf))
  const postageAmount = computeBusinessPostageAmount(isMailed(group) ? lines : [], {
    address,
    goodsValue: sumOf(lines.map((line) => valueOf(line, kind))),
    config: businessConfigs.find(({ businessId }) => isSameId(businessId, group.businessId)),
  })
  const ofCart = kind === 'cart' && { cartGoodsList: priced, orderAmount: Number(orderAmount) }
  return { ...group, postageAmount, orderAmount, shoppingCartGoodsList: priced, ...ofCart }
}

/** The order with all its amounts, from which the page shows and sends everything. */
export function priceOrder(draft: Draft) {
  const groups = draft.groups.map((group) => priceGroup(group, draft))
  const mailed = groups.filter(isMailed)
  const pickedUp = groups.filter((group) => !isMailed(group))
  const lines = draft.groups.flatMap((group) => group.lines)
  const freightTotalAmount = sumOf(mailed.map(({ postageAmount }) => postageAmount))
  const orderDiscountAmount = amountText(Math.max(0, Number(sumOf(groups.map(({ orderAmount }) => orderAmount)))))
  return {
    ...draft,
    buyList: [...mailed, ...pickedUp],
    totalNum: lines.reduce((sum, { quantity }) => sum + quantity, 0),
    orderTotalAmount: sumOf(lines.map((line) => valueOf(line, draft.kind))),
    freightTotalAmount,
    orderDiscountAmount,
    payTotalAmount: sumOf([orderDiscountAmount, freightTotalAmount]),
    isTotalPickUp: mailed.length === 0,
    totalSupportAddress: mailed.every((group) => group.shoppingCartGoodsList.every((line) => line.isSupportAddress)),
    /** A pick-up still has no consignee. */
    totalPickUp: pickedUp.some(({ spUserName, spPhone }) => !spUserName && !spPhone),
  }
}

/** The key of the first reason why the order can't be placed. */
export function refusalOf(order: PricedOrder, isCalculating: boolean): string | undefined {
  if (isCalculating) return 'mall.order.calculatTip'
  if (order.totalNum === 0) return 'mall.shopCart.selectProduct'
  if (!order.isTotalPickUp && !order.address) return 'mall.order.selectAddress'
  if (!order.totalSupportAddress) return 'mall.order.notDeliveryTip2'
  if (order.totalPickUp) return 'mall.order.consigneeInfoTip'
}
