import type { PricedOrder } from './pricing'

const deliveryOf = ({ buyList, isTotalPickUp, address }: PricedOrder) => ({
  businessParamList: buyList,
  receiveAddressId: isTotalPickUp ? '' : (address?.id ?? ''),
})

export const shopOrderOf = (order: PricedOrder) => ({
  ...deliveryOf(order),
  customerCouponId: order.coupon?.id,
  totalAmount: order.orderTotalAmount,
  orderAmount: order.orderDiscountAmount,
})

export const couponParamsOf = (order: PricedOrder) => ({
  ...shopOrderOf(order),
  postageAmount: order.freightTotalAmount,
  autoReceiveFlag: 1 as const,
})

export function redemptionOf(order: PricedOrder) {
  const { saleId, points = 0, exchangePrice } = order.buyList[0]!.shoppingCartGoodsList[0]!
  const materialSaleOrderParam = { ...deliveryOf(order), payPoints: points, orderAmount: exchangePrice ?? 0 }
  return { saleId, quantity: 1, orderType: 2, materialSaleOrderParam } as const
}
