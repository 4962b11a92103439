/*
 * Tests the cart's limits on stock, its all-or-nothing edits and the sharing of a discount.
 * Changes are mostly sent through the API, where only the reply's code is kept, and the outcome is
 * then read from the cart itself.
 */
import { beforeEach, expect, it } from 'vitest'
import { askAs, passengerWith } from '../../tests/back-end'
import type { Customer } from '../passengers'
import { resetWorld } from '../world'
import { addToCart, linesOf, sharesOf } from './cart'

const [BLUE_MUG, YELLOW_MUG, THREE_SOCKS] = [4041, 4042, 4051]
let passenger: Customer

beforeEach(() => {
  resetWorld()
  passenger = passengerWith('66000001')
})

const send = async (method: string, path: string, body?: object, sender = passenger): Promise<number> =>
  (await askAs(sender, `bizLifeShoppingCartGoods/${path}`, body, method)).code

const held = () => linesOf(passenger).map(({ goodsId, quantity }) => [goodsId, quantity])

it('raises one line for the same SKU, as far as the stock goes', async () => {
  const add = (quantity: number) => send('POST', 'add', { saleId: 405, goodsId: THREE_SOCKS, quantity })
  // Three are in stock: 1 + 2 fills the line, one more is refused, and so is a negative quantity.
  expect([await add(1), await add(2), await add(1), await add(-1)]).toEqual([200, 200, 500, 500])
  expect(held()).toEqual([[THREE_SOCKS, 3]])
})

it("takes all edits or none, and nobody else's", async () => {
  addToCart(passenger, BLUE_MUG, 1)
  addToCart(passenger, YELLOW_MUG, 2)
  // The newest line comes first, hence yellow before blue. The clone matters because edits change
  // the kept lines in place.
  const [yellow, blue] = structuredClone(linesOf(passenger))
  const stranger = passengerWith('66000002')
  expect([
    await send('PUT', 'edit', [
      { ...blue, quantity: 5 },
      { ...yellow, quantity: 51 },
    ]),
    await send('PUT', 'edit', [{ ...blue, goodsId: THREE_SOCKS }]),
    await send('PUT', 'edit', [blue], stranger),
    await send('DELETE', `batchRemove/${blue!.id}`, undefined, stranger),
  ]).toEqual([500, 500, 500, 500])

  // Yellow's 2 join blue's 1. The total of 3 also shows that the refused edits left no trace.
  await send('PUT', 'edit', [{ ...yellow, goodsId: BLUE_MUG }])
  expect(held()).toEqual([[BLUE_MUG, 3]])
})

it.each([
  [10, [10, 10, 10], [3.33, 3.34, 3.33]],
  [5, [5], [4.9]],
  [0, [5, 7], [0, 0]],
])('shares %s off among %j as %j', (off, amounts, shares) => {
  expect(sharesOf(off, amounts)).toEqual(shares)
})
