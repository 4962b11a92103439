import { MALL_STATUS } from '@/common/const/mallStatus'

/** The header of a mall order. The texts are message keys; `tip2` follows a countdown. */
export type OrderStatusTip = { icon: string; title: string; tip: string; tip2?: string }

const refunding = {
  icon: '/pagesMall/static/mall/order_status_refunding.png',
  title: 'mall.order.40.title',
  tip: 'mall.order.40.tip',
}
const refunded = {
  icon: '/pagesMall/static/mall/order_status_refund_success.png',
  title: 'mall.order.50.title',
  tip: 'mall.order.50.tip',
}
const successful = { icon: '/pagesMall/static/mall/order_status_completed.png', title: 'mall.order.60.title', tip: '' }
const completed = { icon: '/pagesMall/static/mall/order_status_completed.png', title: 'mall.order.61.title', tip: '' }
const cancelled = { icon: '/pagesMall/static/mall/order_status_cancel.png', title: 'mall.order.90.title', tip: '' }

/** The headers by the shown state, then by `expressType`: 1 mail, 2 self-pickup. */
export const orderStatusTipList: Partial<Record<number, Partial<Record<number, OrderStatusTip>>>> = {
  [MALL_STATUS.paid]: {
    1: {
      icon: '/pagesMall/static/mall/order_status_pay_success.png',
      title: 'mall.order.20.title',
      tip: 'mall.order.20.tip1',
    },
    2: {
      icon: '/pagesMall/static/mall/order_status_pay_success.png',
      title: 'mall.order.20.title',
      tip: 'mall.order.20.tip2',
    },
  },
  [MALL_STATUS.sent]: {
    1: {
      icon: '/pagesMall/static/mall/detail_status_delivery.png',
      title: 'mall.order.30.title1',
      tip: 'mainMall.afterSale.surplus',
      tip2: 'mall.order.30.tip1',
    },
    2: { icon: '/pagesMall/static/mall/order_status_pickup_waiting.png', title: 'mall.order.30.title2', tip: '' },
  },
  [MALL_STATUS.pickedUp]: {
    2: {
      icon: '/pagesMall/static/mall/order_status_pickedup_success.png',
      title: 'mall.order.35.title',
      tip: 'mainMall.afterSale.surplus',
      tip2: 'mall.order.30.tip1',
    },
  },
  [MALL_STATUS.refunding]: { 1: refunding, 2: refunding },
  [MALL_STATUS.refunded]: { 1: refunded, 2: refunded },
  [MALL_STATUS.received]: { 1: successful, 2: successful },
  [MALL_STATUS.completed]: { 1: completed, 2: completed },
  [MALL_STATUS.cancelled]: { 1: cancelled, 2: cancelled },
}

/** The texts by a coupon's `applicableScope`. */
export const couponScopeType = [
  { value: '1', label: 'mine.coupon.item.generalCoupon' },
  { value: '2', label: 'mine.coupon.item.businessCoupon' },
  { value: '3', label: 'mine.coupon.item.productCoupon' },
  { value: '4', label: 'mine.coupon.item.paymentCoupon' },
  { value: '5', label: 'mine.coupon.item.storeCoupon' },
]
