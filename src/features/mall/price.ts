import { type Decimal, accAdd, accDiv, twoDecimals } from '@/common/text/number'
import { isNotEmpty } from '@/common/text/text'

type Amount = Decimal | null | undefined

/** "12.50". "0.00" if the amount is missing. */
export const amountText = (amount: Amount) => twoDecimals(amount) || '0.00'

/** "12" for 12.5 */
export const wholePart = (amount: Amount) => amountText(amount).slice(0, -3)

/** ".50" for 12.5. Empty for a whole amount. */
export const priceDot = (amount: Amount) => amountText(amount).slice(-3).replace('.00', '')

/** "12.50" for 12.5, but "12" for 12 */
export const shortAmount = (amount: Amount) => wholePart(amount) + priceDot(amount)

/** The price of one piece: "33.33" for 100 and 3 pieces. */
export const unitAmount = (lineAmount: Amount, quantity: Amount) =>
  amountText(accDiv(lineAmount ?? 0, Number(quantity) || 1, 2))

/** The exact sum with two decimals. A missing amount counts as 0. */
export const sumOf = (amounts: Amount[]) => amountText(amounts.reduce<number>((sum, one) => accAdd(sum, one ?? 0), 0))

/** A quantity or a stock as a number. It may come as text, or be missing. */
export const countOf = (count: Amount) => parseInt(String(count)) || 0

/** The stock if the back end doesn't tell it. */
const PLENTY = 99
export const stockOf = ({ stock }: { stock?: Amount }) => (isNotEmpty(stock) ? countOf(stock) : PLENTY)
