import type { Id, Value } from '@/common/api/call'
import { type Opened, readOwnRecord, readRecord } from '@/shell/address'

/** The order's own coupon, chosen before the cashier. */
type CouponInfo = {
  id: Id
  /** Its value; hires call it `discount`. */
  amount: Value
  discount: Value
  /** Of a surcharge, which has no time of its own. */
  createTime: string
}

export type CashierQuery = ReturnType<typeof readQuery>

/** `detailId` names a ride, `platformOrderId` a package's order, `batchId` the mall orders that are paid together. */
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

export const isCharter = ({ orderType }: CashierQuery) =>
  ['ONEWAY', 'CHARTER', 'TRANSFER', 'CROSSBORDER'].includes(orderType)

export const isForPoints = ({ orderType, orderSubType }: CashierQuery) =>
  orderType === 'SHOP' && orderSubType === 'POINTS'
