import type { Id, Value } from '@/common/api/call'
import { type Opened, readOwnRecord, readRecord } from '@/shell/address'

/** The order's own coupon, which was chosen before the cashier opened. */
type CouponInfo = {
  id: Id
  /** The coupon's discount. Hires call it `discount`. */
  amount: Value
  discount: Value
  /** For a taxi's fare, the amount that the coupon leaves to pay. */
  discountAmount: string
  /** Given for a surcharge, whose record has no time. */
  createTime: string
}

export type CashierQuery = ReturnType<typeof readQuery>

/**
 * Reads the query. `detailId` names a ride, `platformOrderId` a package's order, and `batchId` the mall orders that are
 * paid together.
 */
export function readQuery(page: Opened) {
  const { query } = page
  const { orderType = '', orderSubType, orderId = '', detailId = '', platformOrderId = '' } = query
  return {
    orderType,
    orderSubType,
    orderId,
    detailId,
    platformOrderId,
    isNew: query.prevType === 'create',
    couponInfo: readOwnRecord<CouponInfo>(page, 'couponInfo') ?? {},
    batchId: readRecord<{ batchId: Id }>(query.orderInfo)?.batchId,
  }
}

export const isForPoints = ({ orderType, orderSubType }: CashierQuery) =>
  orderType === 'SHOP' && orderSubType === 'POINTS'
