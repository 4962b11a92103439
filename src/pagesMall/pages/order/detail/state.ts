import type { Id } from '@/common/api/call'
import type { MaterialSaleOrder } from '@/common/api/mall'
import { MALL_STATUS } from '@/common/const/mallStatus'
import { isCode } from '@/common/text/codes'
import { isMailed, isPickup, isPointsOrder } from '@/features/mall/order'
import { isCancelled, wasPaid } from '@/features/mall/states'
import { type OrderStatusTip, orderStatusTipList } from '@/features/mall/tables'

/** The state of a pick-up, by the store's flags. Nothing for other orders, or if the flags don't tell. */
function pickupStatus(order: MaterialSaleOrder) {
  const { orderStatus, stockUpStatus, selfPickupStatus } = order
  if (!isPickup(order) || !(isCode(orderStatus, MALL_STATUS.paid) || isCode(orderStatus, MALL_STATUS.sent))) return
  if (isCode(stockUpStatus, 1)) return MALL_STATUS.paid
  if (isCode(stockUpStatus, 2) && isCode(selfPickupStatus, 1)) return MALL_STATUS.sent
  if (isCode(selfPickupStatus, 2)) return MALL_STATUS.pickedUp
}

export const shownStatus = (order: MaterialSaleOrder) => pickupStatus(order) ?? Number(order.orderStatus)

export const isShowQRCode = (order: MaterialSaleOrder) => pickupStatus(order) === MALL_STATUS.sent

/** The text that the store's scanner reads. */
export const pickupCodeText = ({ selfPickupCode, selfPickupStoreId }: MaterialSaleOrder, orderId: Id) =>
  `QRCodeType:SHOP&selfPickupCode:${selfPickupCode}&orderId:${orderId}&storeId:${selfPickupStoreId}`

export const storeRemarkOf = (order: MaterialSaleOrder) =>
  shownStatus(order) === MALL_STATUS.sent && isCode(order.selfPickupStatus, 1) ? order.stockUpRemark : undefined

/** Whether the goods have left the seller, and the buyer hasn't confirmed them yet. */
export const isReceivable = (order: MaterialSaleOrder) =>
  (isMailed(order) && shownStatus(order) === MALL_STATUS.sent) ||
  (isPickup(order) && shownStatus(order) === MALL_STATUS.pickedUp)

export function orderStatusObj(order: MaterialSaleOrder): OrderStatusTip | undefined {
  const entry = orderStatusTipList[shownStatus(order)]?.[Number(order.expressType)]
  return entry && isCancelled(order) ? { ...entry, tip: order.cancelReason ?? '' } : entry
}

export const hasPriceDetail = (order: MaterialSaleOrder) =>
  !wasPaid(order) && (!isPointsOrder(order) || isMailed(order))
