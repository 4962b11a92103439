import { toCents } from '../order/book'
import { dealOf, priceOn } from './catalogue'

export const NO_SUCH_GOODS = '商品不存在'

type Wish = { saleId?: unknown; saleGoodsId?: unknown; quantity?: unknown; useDate?: string }

/** The price of so many pieces of a package on their day, or else today. */
export function quoteOf({ saleId, saleGoodsId, quantity, useDate }: Wish) {
  const deal = dealOf(saleId)
  const pack = deal?.packages.find(({ id }) => id === Number(saleGoodsId))
  if (!deal || !pack) return undefined
  const unitPrice = priceOn(pack, useDate || undefined)
  return { deal, pack, unitPrice, total: toCents(unitPrice * Number(quantity)) }
}
export type Quote = NonNullable<ReturnType<typeof quoteOf>>
