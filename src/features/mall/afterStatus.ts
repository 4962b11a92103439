import type { MaterialSaleOrder, MaterialSaleOrderGoods, SaleOrderAfter } from '@/common/api/mall'
import { ORDER_AFTER_SALE_TYPE } from '@/common/const'
import { MALL_STATUS } from '@/common/const/mallStatus'
import { isCode, isOn } from '@/common/text/codes'
import { isUnPay } from './states'

/**
 * The states that are shown, which are the values of ORDER_AFTER_SALE_STATUS. The back end has all of them except
 * `refunding`.
 */
export const AFTER = {
  /** The request is only about money, and the seller hasn't decided yet. */
  refunding: 99,
  inReview: 0,
  toReturn: 1,
  sentBack: 2,
  received: 3,
  refunded: 4,
  withdrawn: 5,
  rejected: 6,
  overdue: 7,
} as const

export const AFTER_TYPE = { refund: 1, return: 2 } as const
/** The values of a request's `experssType`. */
const RETURN_WAY = { post: 1, store: 2 } as const

type Request = Partial<Pick<SaleOrderAfter, 'afterType' | 'saleAfterStatus' | 'experssType'>>

export const isReturn = ({ afterType }: Request) => isCode(afterType, AFTER_TYPE.return)
export const isReturnByPost = (request: Request) => isReturn(request) && isCode(request.experssType, RETURN_WAY.post)
export const isReturnToStore = (request: Request) => isReturn(request) && isCode(request.experssType, RETURN_WAY.store)

/** The state that the card and the request's page show; nothing for a record of an unknown kind. */
export function afterStatus(request: Request): number | undefined {
  const status = Number.parseInt(String(request.saleAfterStatus))
  if (Number.isNaN(status)) return undefined
  if (isCode(request.afterType, AFTER_TYPE.refund)) return status <= AFTER.received ? AFTER.refunding : status
  if (!isReturn(request)) return undefined
  // Goods that go back to a store aren't posted, so the buyer still has them.
  return status === AFTER.sentBack && isReturnToStore(request) ? AFTER.toReturn : status
}

/** Whether the card shows a countdown. The request's page shows one whenever the state is `AFTER.toReturn`. */
export const isAwaitingGoods = (request: Request) =>
  (isReturnByPost(request) && isCode(request.saleAfterStatus, AFTER.toReturn)) ||
  (isReturnToStore(request) && isCode(request.saleAfterStatus, AFTER.sentBack))

/** Whether a line can't be claimed, because a request about it is under way or was paid out. */
export const isLocked = ({ saleOrderAfter: request }: Pick<MaterialSaleOrderGoods, 'saleOrderAfter'>) =>
  Boolean(request) &&
  ![AFTER.withdrawn, AFTER.rejected, AFTER.overdue].some((ended) => isCode(request?.saleAfterStatus, ended))

const WITHOUT_AFTER_SALE: number[] = [
  MALL_STATUS.submitted,
  MALL_STATUS.used,
  MALL_STATUS.expired,
  MALL_STATUS.cancelled,
]

/** The button of a line during the time for after-sale requests. */
export function afterSaleEntry(order: MaterialSaleOrder, line: MaterialSaleOrderGoods) {
  if (isUnPay(order) || WITHOUT_AFTER_SALE.includes(Number(order.orderStatus))) return
  if (!isLocked(line)) return isOn(order.refundFlag) ? 'apply' : undefined
  return isCode(line.saleOrderAfter?.saleAfterStatus, AFTER.refunded) ? 'refunded' : 'underWay'
}

type Delivery = Partial<Pick<MaterialSaleOrder, 'expressType' | 'expressTime' | 'selfPickupStatus'>>

/** The rows of ORDER_AFTER_SALE_TYPE that an order allows. Goods that are still with the seller can't be returned. */
export function allowedTypes({ expressType, expressTime, selfPickupStatus }: Delivery = {}) {
  const isWithSeller =
    (isCode(expressType, 1) && !expressTime) || (isCode(expressType, 2) && isCode(selfPickupStatus, 1))
  return ORDER_AFTER_SALE_TYPE.filter(({ value }) => !isWithSeller || isCode(value, AFTER_TYPE.refund))
}
