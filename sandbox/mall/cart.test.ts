import { beforeEach, expect, it } from 'vitest'
import { sandbox } from '../index'
import { type Customer, customerByPhone, newToken } from '../passengers'
import { resetWorld } from '../world'
import { addToCart, linesOf, sharesOf } from './cart'

const [BLUE_MUG, YELLOW_MUG, THREE_SOCKS] = [4041, 4042, 4051]
let passenger: Customer

beforeEach(() => {
  resetWorld()
  passenger = customerByPhone({ phone: '66000001', phoneAreaCode: '00853' })
})

async function send(method: string, path: string, body?: object, sender = passenger): Promise<number> {
  const headers = { authorization: newToken(sender), 'content-type': 'application/json' }
  const init = { method, headers, body: JSON.stringify(body) }
  return (await (await sandbox.request(`/prod-api/app/bizLifeShoppingCartGoods/${path}`, init)).json()).code
}

const held = () => linesOf(passenger).map(({ goodsId, quantity }) => [goodsId, quantity])

it('raises one line for the same SKU, as far as the stock goes', async () => {
  const add = (quantity: number) => send('POST', 'add', { saleId: 405, goodsId: THREE_SOCKS, quantity })
  expect([await add(1), await add(2), await add(1), await add(-1)]).toEqual([200, 200, 500, 500])
  expect(held()).toEqual([[THREE_SOCKS, 3]])
})

it("takes all edits or none, and nobody else's", async () => {
  addToCart(passenger, BLUE_MUG, 1)
  addToCart(passenger, YELLOW_MUG, 2)
  const [yellow, blue] = structuredClone(linesOf(passenger))
  const stranger = customerByPhone({ phone: '66000002', phoneAreaCode: '00853' })
  expect([
    await send('PUT', 'edit', [
      { ...blue, quantity: 5 },
      { ...yellow, quantity: 51 },
    ]),
    await send('PUT', 'edit', [{ ...blue, goodsId: THREE_SOCKS }]),
    await send('PUT', 'edit', [blue], stranger),
    await send('DELETE', `batchRemove/${blue!.id}`, undefined, stranger),
  ]).toEqual([500, 500, 500, 500])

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
