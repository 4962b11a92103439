/*
 * Keeps the passengers' carts and answers the calls that list, fill, edit and empty them. A kept
 * line holds just the SKU, quantity and tick; price, stock and sale status are looked up in the
 * catalogue on each reading, so the cart follows their changes. Changes are checked with
 * `refusalOf` before they are made. For the list, the discount of one coupon is worked out on the
 * ticked lines that can be bought, split by `sharesOf` and shown line by line.
 */
import type { Context } from 'hono'
import type { CartLine, ShoppingCartGoods } from '../../src/common/api/mall'
import type { Calls } from '../business'
import { couponsForOrder } from '../coupons/forOrder'
import { less, sumOf, toCents } from '../order/book'
import { type Customer, forPassenger, newId } from '../passengers'
import { bodyOf, lacking, ok, refuse, refuseLacking, rows } from '../reply'
import { slice } from '../world'
import {
  FORBIDDEN_REGIONS,
  NO_SUCH_PRODUCT,
  goodsOf,
  isOnSale,
  picturesOf,
  priceOf,
  refusalOf,
  shownMerchant,
  stockOf,
} from './catalogue'

/**
 * Prices are absent on purpose of the design: `shownLine` reads them afresh. A passenger should
 * have one line per SKU, which `addToCart` and `edit` see to by merging.
 */
export type KeptLine = { id: number; customerId: number; goodsId: number; quantity: number; isTicked: boolean }

const NO_SUCH_LINE = '購物車商品不存在'
/** The least price of a line after a coupon. */
const LEAST = 0.1

/**
 * All passengers share this list. New lines go to the front, which is what keeps `linesOf` newest
 * first without sorting.
 */
const carts = slice('mallCarts', () => ({ lines: [] as KeptLine[] }))

/** The passenger's lines, newest first. */
export const linesOf = (passenger: Customer) => carts().lines.filter(({ customerId }) => customerId === passenger.id)

/**
 * Takes ids as numbers or texts. Ids of other passengers' lines are ignored here, so a caller who
 * wants a refusal must check first.
 */
export function removeLines(passenger: Customer, ids: unknown[]) {
  const gone = linesOf(passenger).filter(({ id }) => ids.map(Number).includes(id))
  carts().lines = carts().lines.filter((line) => !gone.includes(line))
}

/** Adds to the line of this SKU, or begins a new, ticked one. Gives the reason if it can't. */
export function addToCart(passenger: Customer, goodsId: number, quantity: number): string | undefined {
  const line = linesOf(passenger).find((one) => one.goodsId === goodsId)
  // The added quantity is checked by itself first: -1 on a line of 3 would give a valid total of
  // 2. The second check holds the total against the stock, so 3 held and 1 added fail when 3 are
  // in stock.
  const refusal = refusalOf(goodsId, quantity) ?? refusalOf(goodsId, quantity + (line?.quantity ?? 0))
  if (refusal) return refusal
  // A line that was unticked is ticked again, but it keeps its place in the cart.
  if (line) Object.assign(line, { quantity: line.quantity + quantity, isTicked: true })
  else carts().lines.unshift({ id: newId(), customerId: passenger.id, goodsId, quantity, isTicked: true })
}

const amountOf = ({ goodsId, quantity }: Pick<KeptLine, 'goodsId' | 'quantity'>) =>
  toCents(priceOf(goodsOf(goodsId)!.sku) * quantity)

/** Shares a discount among amounts, by their size. The cents add up. */
export function sharesOf(off: number, amounts: number[]): number[] {
  // The discount due on the first `count` amounts together, rounded to cents. Taking differences
  // of these running totals keeps rounding errors from piling up: 10 off three lines of 10 gives
  // 3.33, 6.67 and 10, hence shares of 3.33, 3.34 and 3.33.
  const upTo = (count: number) => toCents((off * sumOf(amounts.slice(0, count))) / sumOf(amounts))
  // Each line keeps at least `LEAST`, so 5 off a single line of 5 becomes 4.9. What this cap cuts
  // isn't moved to another line. With no amounts nothing is computed, so the division by their sum
  // never happens.
  return amounts.map((amount, at) => Math.max(0, Math.min(less(upTo(at + 1), upTo(at)), less(amount, LEAST))))
}

function shownLine(line: KeptLine, off = 0): CartLine {
  const { product, sku } = goodsOf(line.goodsId)!
  return {
    id: line.id,
    saleId: product.id,
    goodsId: sku.id,
    businessId: product.businessId,
    saleName: product.name,
    specsIds: sku.specsIds,
    specsName: sku.specsName,
    goodsFileIdUrl: picturesOf(sku),
    quantity: line.quantity,
    stock: String(stockOf(sku)),
    salePrice: priceOf(sku),
    marketPrice: sku.marketPrice,
    totalAmount: amountOf(line).toFixed(2),
    discountAmount: off ? off.toFixed(2) : undefined,
    afterCouponAmount: less(amountOf(line), off).toFixed(2),
    usableCouponFlag: off ? 1 : 0,
    checkedStatus: line.isTicked ? 1 : 0,
    saleStatus: isOnSale(sku) ? 4 : 5,
    deliveryType: product.deliveryType,
    materialLogisticsConfig: product.logistics,
    forbidAdminNames: product.logistics && FORBIDDEN_REGIONS,
  }
}

/**
 * The MOP that one of the passenger's coupons takes off an amount, or the best of them. Nothing if it can't be used.
 */
export function offBy(passenger: Customer, couponId: number | undefined, amount: number): number | undefined {
  const usable = couponsForOrder(passenger, { business: 'SHOP' }, amount).filter(({ available }) => available)
  // A missing id, 0 or NaN selects the first usable coupon. A named coupon that can't be used
  // gives undefined and isn't replaced by another.
  const coupon = couponId ? usable.find(({ id }) => id === couponId) : usable[0]
  return coupon && Number(coupon.discountAmount)
}

/**
 * The cart, grouped by merchants. The coupon (the named one, none, or the best) is shared among the ticked lines that
 * can be bought.
 */
function pricedCart(passenger: Customer, query: Record<string, string | undefined> = {}): ShoppingCartGoods[] {
  const lines = linesOf(passenger).filter(({ isTicked }) => isTicked || query.checkedStatus !== '1')
  // Unticked lines and those short of stock are still shown, but they neither count towards the
  // coupon nor get a share.
  const bought = lines.filter(({ isTicked, goodsId, quantity }) => isTicked && !refusalOf(goodsId, quantity))
  const amounts = bought.map(amountOf)
  const off = query.noCouponFlag === '1' ? 0 : offBy(passenger, Number(query.customerCouponId), sumOf(amounts))
  const shares = sharesOf(off ?? 0, amounts)
  // For a line that isn't bought `indexOf` gives -1, the share is undefined, and `shownLine` falls
  // back to no discount.
  const shown = lines.map((line) => shownLine(line, shares[bought.indexOf(line)]))
  // A Set keeps the order of first appearance, so the merchant of the newest line comes first.
  return [...new Set(shown.map(({ businessId }) => Number(businessId)))].map((businessId) => ({
    businessId,
    businessName: shownMerchant(businessId).businessName,
    cartGoodsList: shown.filter((line) => line.businessId === businessId),
  }))
}

async function add(context: Context, passenger: Customer) {
  const body = await bodyOf(context)
  const missing = lacking(body, ['goodsId', 'quantity', 'saleId'])
  if (missing) return refuseLacking(context, missing)
  const product = goodsOf(body.goodsId)?.product
  // The SKU must belong to the product named in `saleId`. Goods that are had for points can't go
  // into the cart.
  if (product?.id !== Number(body.saleId) || product.exchangeType) return refuse(context, NO_SUCH_PRODUCT)
  const refusal = addToCart(passenger, Number(body.goodsId), Number(body.quantity))
  return refusal ? refuse(context, refusal) : ok(context)
}

function refusalOfEdit(passenger: Customer, { id, goodsId, quantity }: CartLine) {
  const line = linesOf(passenger).find((one) => one.id === Number(id))
  if (!line) return NO_SUCH_LINE
  // An edit may switch to another SKU of the same product, such as another colour, but not to a
  // different product.
  if (goodsOf(goodsId)?.product !== goodsOf(line.goodsId)!.product) return NO_SUCH_PRODUCT
  return refusalOf(goodsId, Number(quantity))
}

/** Changes a line. If another line has the new SKU already, the two become one. */
function edit(passenger: Customer, { id, goodsId, quantity, checkedStatus }: CartLine) {
  const line = linesOf(passenger).find((one) => one.id === Number(id))
  // An earlier edit of the same list may have merged this line into another and removed it.
  if (!line) return
  const twin = linesOf(passenger).find((one) => one !== line && one.goodsId === Number(goodsId))
  line.goodsId = Number(goodsId)
  // Two yellow mugs changed to blue, with one blue mug in the cart, make one line of 3.
  line.quantity = Number(quantity) + (twin?.quantity ?? 0)
  line.isTicked = Number(checkedStatus) === 1
  if (twin) removeLines(passenger, [twin.id])
}

/** Ticks all lines or none. */
async function editAll(context: Context, passenger: Customer) {
  // The body is a list of lines, each with its own SKU, quantity and tick, and not one tick for
  // the whole cart.
  const lines: unknown = await bodyOf(context)
  if (!Array.isArray(lines) || !lines.length) return refuseLacking(context, 'list')
  // All edits are checked before the first is made, so a single refusal leaves the cart as it was.
  const refusal = lines.map((line) => refusalOfEdit(passenger, line)).find(Boolean)
  if (refusal) return refuse(context, refusal)
  for (const line of lines) edit(passenger, line)
  return ok(context)
}

function remove(context: Context, passenger: Customer) {
  const ids = context.req.param('ids')!.split(',').map(Number)
  // One unknown or foreign id refuses the whole request. An id that isn't a number becomes NaN,
  // which equals no line's id.
  if (!ids.every((id) => linesOf(passenger).some((line) => line.id === id))) return refuse(context, NO_SUCH_LINE)
  removeLines(passenger, ids)
  return ok(context)
}

export const cartCalls: Calls = (api) => {
  const CART = '/prod-api/app/bizLifeShoppingCartGoods'
  // Counts lines, not pieces.
  api.get(
    `${CART}/count`,
    forPassenger((context, passenger) => ok(context, linesOf(passenger).length)),
  )
  api.get(
    `${CART}/list`,
    forPassenger((context, passenger) => rows(context, pricedCart(passenger, context.req.query()))),
  )
  api.post(`${CART}/add`, forPassenger(add))
  api.put(`${CART}/edit`, forPassenger(editAll))
  api.delete(`${CART}/batchRemove/:ids`, forPassenger(remove))
}
