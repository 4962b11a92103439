import type { CartLine, ShoppingCartGoods } from '@/common/api/mall'
import { accMul, accSub } from '@/common/text/number'
import { isOnSale, isTicked } from '@/features/mall/cart'
import { amountText, countOf, stockOf, sumOf } from '@/features/mall/price'

/**
 * A line of the cart. `isReSelectSpec`: the stock has fallen below the quantity, so the variant must be chosen again.
 */
export type Line = CartLine & { isReSelectSpec: boolean }
export type Group = Omit<ShoppingCartGoods, 'cartGoodsList'> & { cartGoodsList: Line[] }
/** The changes that the passenger can make in the list itself. */
export type Change = Partial<Pick<Line, 'quantity' | 'checkedStatus'>>
/** The changes by the lines' ids. */
export type Changes = ReadonlyMap<string, Change>

export const keyOf = ({ id }: CartLine) => String(id)
export const isSelectable = (line: Line) => isOnSale(line) && !line.isReSelectSpec
export const linesOf = (groups: Group[]) => groups.flatMap(({ cartGoodsList }) => cartGoodsList)

export function areAllTicked(lines: Line[]): boolean {
  const selectable = lines.filter(isSelectable)
  return selectable.length > 0 && selectable.every(isTicked)
}

/** The back end's cart in the form of the page. Lines that are among the `shown` ones keep their tick. */
export function groupsOf(rows: ShoppingCartGoods[] | null, shown: Line[] = []): Group[] {
  function lineOf(line: CartLine): Line {
    if (!isOnSale(line)) return { ...line, checkedStatus: 0, isReSelectSpec: false }
    if (countOf(line.quantity) > stockOf(line)) return { ...line, quantity: 1, checkedStatus: 0, isReSelectSpec: true }
    const before = shown.find((one) => keyOf(one) === keyOf(line)) ?? line
    return { ...line, checkedStatus: isTicked(before) ? 1 : 0, isReSelectSpec: false }
  }
  return (rows ?? [])
    .filter(({ cartGoodsList }) => cartGoodsList?.length)
    .map((row) => ({ ...row, cartGoodsList: row.cartGoodsList.map(lineOf) }))
}

const mapLines = (groups: Group[], map: (line: Line) => Line) =>
  groups.map((group) => ({ ...group, cartGoodsList: group.cartGoodsList.map(map) }))

export const withChanges = (groups: Group[], changes: Changes): Group[] =>
  mapLines(groups, (line) => (isSelectable(line) ? { ...line, ...changes.get(keyOf(line)) } : line))

/** The cart with a line whose variant was chosen again, in place of the old one. */
export const withLine = (groups: Group[], line: Line): Group[] =>
  mapLines(groups, (one) => (keyOf(one) === keyOf(line) ? { ...line, isReSelectSpec: false } : one))

export const without = (groups: Group[], line: Line): Group[] =>
  groups
    .map((group) => ({ ...group, cartGoodsList: group.cartGoodsList.filter((one) => keyOf(one) !== keyOf(line)) }))
    .filter(({ cartGoodsList }) => cartGoodsList.length)

/**
 * The cart after a change whose new prices didn't load. Amounts for the old quantity are replaced by the plain price.
 */
export const repriced = (groups: Group[]): Group[] =>
  mapLines(groups, (line) => {
    const totalAmount = accMul(line.salePrice, line.quantity, 2)
    if (totalAmount === Number(line.totalAmount)) return line
    return { ...line, totalAmount, afterCouponAmount: totalAmount, discountAmount: undefined, usableCouponFlag: 0 }
  })

export function totalsOf(lines: Line[]) {
  const ticked = lines.filter(isTicked)
  const allTotalAmount = sumOf(ticked.map(({ totalAmount }) => totalAmount))
  const discountTotalAmount = sumOf(ticked.map(({ discountAmount }) => discountAmount))
  return {
    payTotalNum: ticked.length,
    allTotalAmount,
    discountTotalAmount,
    hasDiscount: Number(discountTotalAmount) !== 0,
    payTotalAmount: amountText(accSub(allTotalAmount, discountTotalAmount)),
  }
}
export type Totals = ReturnType<typeof totalsOf>

/** The ticked lines and their merchants, in the form of the order confirmation. Nothing if no line is ticked. */
export function orderOf(groups: Group[]) {
  const bought = groups.filter(({ cartGoodsList }) => cartGoodsList.some(isTicked))
  if (!bought.length) return undefined
  return {
    businessIds: bought.map(({ businessId }) => businessId).join(),
    productIds: linesOf(bought).filter(isTicked).map(keyOf).join(),
  }
}
