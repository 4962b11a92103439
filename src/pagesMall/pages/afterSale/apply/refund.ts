import type { Value } from '@/common/api/call'
import type { MaterialSaleOrder, MaterialSaleOrderGoods } from '@/common/api/mall'
import { isNotEmpty } from '@/common/util/text'
import { afterSaleUrl } from '@/features/mall/afterSalePages'
import { afterSaleEntry, isLocked } from '@/features/mall/afterStatus'
import { isMailed, linesOf, orderUrl } from '@/features/mall/order'
import { amountText, sumOf } from '@/features/mall/price'
import { MALL_STATUS } from '@/features/mall/states'

/** The same words in every language. */
export const TIP = {
  noReason: '請選擇退款原因',
  noAmount: '請輸入退款金額',
  badAmount: '請輸入正確格式的金額',
  tooMuch: '退款金额不能大于MOP',
}

const AMOUNT = /^(0|[1-9]\d*)(\.\d{1,2})?$/

type Order = Pick<MaterialSaleOrder, 'expressType' | 'orderStatus'> & { orderAmount?: Value }
type Line = Pick<MaterialSaleOrderGoods, 'orderAmount' | 'postageAmount'>

/** The lines whose ids are in the text, joined by commas; in the order's own order. */
export function chosenLines(order: MaterialSaleOrder, ids: string) {
  const chosen = ids.split(',')
  return linesOf(order).filter(({ id }) => chosen.includes(String(id)))
}

const isShipped = ({ orderStatus }: Order) => Number(orderStatus) >= MALL_STATUS.sent

/** Postage comes back only while it hasn't been spent, and never more than was paid: a bank may have taken something off. */
export function refundMaxAmount(order: Order, lines: Line[]): string {
  const hasPostage = isMailed(order) && !isShipped(order)
  const most = sumOf(lines.flatMap(({ orderAmount, postageAmount }) => [orderAmount, hasPostage ? postageAmount : 0]))
  return isNotEmpty(order.orderAmount) ? lowerOf(most, amountText(order.orderAmount)) : most
}

export const isPostageKept = (order: Order, lines: Line[]) =>
  isMailed(order) && isShipped(order) && lines.some(({ postageAmount }) => Number(postageAmount))

/** What is wrong with a typed amount, if anything. */
export function refusalOfAmount(typed: string, most: string): string | undefined {
  if (!AMOUNT.test(typed)) return TIP.badAmount
  if (Number(typed) > Number(most)) return TIP.tooMuch + most
}

export const lowerOf = (amount: string, most: string) => (Number(amount) > Number(most) ? most : amount)

/** The page to show when the lines can't be claimed: the request that they all have already, or else their order. */
export function detourOf(order: MaterialSaleOrder, ids: string): string | undefined {
  const lines = chosenLines(order, ids)
  if (lines.length < ids.split(',').length) return orderUrl(order.id)
  if (lines.every((line) => afterSaleEntry(order, line) === 'apply')) return
  const requests = new Set(lines.map((line) => isLocked(line) && String(line.saleOrderAfter?.id)))
  const [request] = requests
  return request && requests.size === 1 ? afterSaleUrl(request) : orderUrl(order.id)
}
