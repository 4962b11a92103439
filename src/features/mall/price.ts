import { type Decimal, accAdd, accDiv, twoDecimals } from '@/common/util/number'
import { isNotEmpty } from '@/common/util/text'

type Amount = Decimal | null | undefined

/** "12.50"; "0.00" without an amount. */
export const amountText = (amount: Amount) => twoDecimals(amount) || '0.00'

/** "12" of 12.5 */
export const wholePart = (amount: Amount) => amountText(amount).slice(0, -3)

/** ".50" of 12.5; nothing of a whole amount. */
export const priceDot = (amount: Amount) => amountText(amount).slice(-3).replace('.00', '')

/** "12.50", but "12" */
export const shortAmount = (amount: Amount) => wholePart(amount) + priceDot(amount)

/** What one piece of a line costs: "33.33" of 100 for 3. */
export const unitAmount = (lineAmount: Amount, quantity: Amount) =>
  amountText(accDiv(lineAmount ?? 0, Number(quantity) || 1, 2))

/** Exact, with two decimals; a missing amount counts 0. */
export const sumOf = (amounts: Amount[]) => amountText(amounts.reduce<number>((sum, one) => accAdd(sum, one ?? 0), 0))

/** A quantity or a stock, which may come as text or not at all. */
export const countOf = (count: Amount) => parseInt(String(count)) || 0

/** Where the back end tells no stock, there is plenty. */
const PLENTY = 99
export const stockOf = ({ stock }: { stock?: Amount }) => (isNotEmpty(stock) ? countOf(stock) : PLENTY)
