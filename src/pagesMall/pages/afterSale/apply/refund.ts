import type { Id } from '@/common/api/call'
import type { MaterialSaleOrder, MaterialSaleOrderGoods } from '@/common/api/mall'
import { isLocked } from '@/features/mall/afterStatus'
import { isMailed, linesOf } from '@/features/mall/order'
import { sumOf } from '@/features/mall/price'

/** The same words in every language. */
export const TIP = {
  noReason: '請選擇退款原因',
  noAmount: '請輸入退款金額',
  badAmount: '請輸入正確格式的金額',
  tooMuch: '退款金额不能大于MOP',
}

const TO_BE_SHIPPED = 20
const AMOUNT = /^(0|[1-9]\d*)(\.\d{1,2})?$/

type Order = Pick<MaterialSaleOrder, 'expressType' | 'orderStatus'>
type Line = Pick<MaterialSaleOrderGoods, 'orderAmount' | 'postageAmount'>

/** The lines whose ids are in the text, joined by commas; in the order's own order. */
export function chosenLines(order: MaterialSaleOrder, ids: string) {
  const chosen = ids.split(',')
  return linesOf(order).filter(({ id }) => chosen.includes(String(id)))
}

const isShipped = ({ orderStatus }: Order) => Number(orderStatus) > TO_BE_SHIPPED

/** Postage comes back only while it hasn't been spent. */
export function refundMaxAmount(order: Order, lines: Line[]): string {
  const hasPostage = isMailed(order) && !isShipped(order)
  return sumOf(lines.flatMap(({ orderAmount, postageAmount }) => [orderAmount, hasPostage ? postageAmount : 0]))
}

export const isPostageKept = (order: Order, lines: Line[]) =>
  isMailed(order) && isShipped(order) && lines.some(({ postageAmount }) => Number(postageAmount))

/** What is wrong with a typed amount, if anything. */
export function refusalOfAmount(typed: string, most: string): string | undefined {
  if (!AMOUNT.test(typed)) return TIP.badAmount
  if (Number(typed) > Number(most)) return TIP.tooMuch + most
}

/** The request that all the lines have got since they were read, `before`. */
export function newRequestOf(before: MaterialSaleOrderGoods[], now: MaterialSaleOrderGoods[]): Id | undefined {
  const id = now[0]?.saleOrderAfter?.id
  const carries = ({ saleOrderAfter }: MaterialSaleOrderGoods) => String(saleOrderAfter?.id) === String(id)
  return now.every((line) => isLocked(line) && carries(line)) && !before.some(carries) ? id : undefined
}
