import type { Value } from '@/common/api/call'
import type { MaterialSaleOrder, MaterialSaleOrderGoods } from '@/common/api/mall'
import { MALL_STATUS } from '@/common/const/mallStatus'
import { isNotEmpty } from '@/common/text/text'
import { afterSaleUrl } from '@/features/mall/afterSalePages'
import { afterSaleEntry, isLocked } from '@/features/mall/afterStatus'
import { isMailed, linesOf, orderUrl } from '@/features/mall/order'
import { amountText, sumOf } from '@/features/mall/price'

/** Texts that are the same in every language. */
export const TIP = {
  noReason: '請選擇退款原因',
  noAmount: '請輸入退款金額',
  badAmount: '請輸入正確格式的金額',
  tooMuch: '退款金额不能大于MOP',
}

const AMOUNT = /^(0|[1-9]\d*)(\.\d{1,2})?$/

type Order = Pick<MaterialSaleOrder, 'expressType' | 'orderStatus'> & { orderAmount?: Value }
type Line = Pick<MaterialSaleOrderGoods, 'orderAmount' | 'postageAmount'>

/** The lines with these ids, which are joined by commas. The order's own order stays. */
export function chosenLines(order: MaterialSaleOrder, ids: string) {
  const chosen = ids.split(',')
  return linesOf(order).filter(({ id }) => chosen.includes(String(id)))
}

const isShipped = ({ orderStatus }: Order) => Number(orderStatus) >= MALL_STATUS.sent

/**
 * The largest refund. Postage comes back only if it hasn't been spent. The refund is never more than was paid, since a
 * bank may have given a discount.
 */
export function refundMaxAmount(order: Order, lines: Line[]): string {
  const hasPostage = isMailed(order) && !isShipped(order)
  const most = sumOf(lines.flatMap(({ orderAmount, postageAmount }) => [orderAmount, hasPostage ? postageAmount : 0]))
  return isNotEmpty(order.orderAmount) ? lowerOf(most, amountText(order.orderAmount)) : most
}

export const isPostageKept = (order: Order, lines: Line[]) =>
  isMailed(order) && isShipped(order) && lines.some(({ postageAmount }) => Number(postageAmount))

/** The message about a wrong amount. Nothing if it is right. */
export function refusalOfAmount(typed: string, most: string): string | undefined {
  if (!AMOUNT.test(typed)) return TIP.badAmount
  if (Number(typed) > Number(most)) return TIP.tooMuch + most
}

export const lowerOf = (amount: string, most: string) => (Number(amount) > Number(most) ? most : amount)

/** The page to show if the lines can't be claimed: the request that contains all of them, or else their order. */
export function detourOf(order: MaterialSaleOrder, ids: string): string | undefined {
  const lines = chosenLines(order, ids)
  if (lines.length < ids.split(',').length) return orderUrl(order.id)
  if (lines.every((line) => afterSaleEntry(order, line) === 'apply')) return
  const requests = new Set(lines.map((line) => isLocked(line) && String(line.saleOrderAfter?.id)))
  const [request] = requests
  return request && requests.size === 1 ? afterSaleUrl(request) : orderUrl(order.id)
}
