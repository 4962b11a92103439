import type { Id } from '@/common/api/call'
import type { OrderCouponQuery } from '@/common/api/coupon'
import type { PurchaseOrderSubmit } from '@/common/api/deals'
import { isOn } from '@/common/text/codes'
import { accMul, accSub } from '@/common/text/number'
import { isNotEmpty } from '@/common/text/text'
import type { CouponChoice } from '@/features/coupon/chooser'
import { isDated } from '@/features/deal/booking'
import type { SubmitParam } from '@/features/deal/handOver'
import type { Contacts } from '@/features/deal/traveler'

const AMOUNT = /^([1-9]\d*(,\d{3})*(\.\d{1,2})?|0\.\d{1,2})$/

/** Whether a value is an amount. The number 0 and the text "0.00" are amounts, but the text "0" isn't. */
export const isAmount = (value: unknown) => value === 0 || AMOUNT.test(String(value))

export const isSound = ({ userCouponId, userCouponAmount, orderTotalAmount }: CouponChoice) =>
  isNotEmpty(userCouponId) && isNotEmpty(userCouponAmount) && isAmount(orderTotalAmount)

export const totalOf = ({ salePrice }: SubmitParam, quantity: number) => accMul(salePrice, quantity)

export const withoutCoupon = (deal: SubmitParam, quantity: number): CouponChoice => ({
  userCouponId: '',
  userCouponAmount: 0,
  orderTotalAmount: totalOf(deal, quantity),
})

export const needsTravelers = (deal: SubmitParam) => isDated(deal) && isOn(deal.contactsUser)

export function couponParamsOf(
  { orderType, saleGoodsId, saleId, day }: SubmitParam,
  quantity: number,
): OrderCouponQuery {
  return {
    orderType,
    businessType: 'SALE',
    quantity,
    saleGoodsId,
    saleId,
    autoReceiveFlag: 1,
    ...(day && { useDate: day }),
  }
}

type Choices = { quantity: number; coupon: CouponChoice; remark: string; contacts?: Contacts; distributorId?: Id }

const hasValue = (value: unknown) => value !== undefined && value !== null && !Number.isNaN(value)

export function orderOf(deal: SubmitParam, { quantity, coupon, remark, contacts, distributorId }: Choices) {
  const totalAmount = totalOf(deal, quantity)
  const amount = accMul(deal.marketPrice, quantity)
  const order: PurchaseOrderSubmit = {
    quantity,
    totalAmount,
    orderAmount: coupon.orderTotalAmount,
    userCouponId: coupon.userCouponId,
    userCouponAmount: coupon.userCouponAmount,
    amount,
    boothFlashId: deal.flashId,
    businessId: deal.businessId,
    distributorId,
    discountAmount: accSub(amount, totalAmount),
    unitPrice: deal.salePrice,
    saleGoodsId: deal.saleGoodsId,
    saleId: deal.saleId,
    goodsId: deal.goodsId,
    isNeedBook: Number(deal.isNeedBook),
    useDate: deal.day || undefined,
    useStoreId: deal.storeId || undefined,
    useTime: deal.useTime || undefined,
    orderType: deal.orderType,
    remark,
    ...contacts,
  }
  return Object.fromEntries(Object.entries(order).filter(([, value]) => hasValue(value))) as PurchaseOrderSubmit
}
