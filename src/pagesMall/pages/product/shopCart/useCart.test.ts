import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { reactive } from 'vue'
import * as api from '@/common/api/mall'
import { writeInTurn } from '@/features/mall/cartWrites'
import { inPage } from '../../../../../tests/in-page'
import { orderOf, totalsOf } from './lines'
import { useCart } from './useCart'

const store = reactive({ isLogin: true })
vi.mock('@/store', () => ({ useStore: () => store }))
vi.mock('@/common/api/mall', () => ({
  lifeShoppingCartGoodsList: vi.fn(),
  lifeShoppingCartGoodsEdit: vi.fn(),
  lifeShoppingCartGoodsBatchRemove: vi.fn(),
}))

type Call = { input: unknown; resolve: (answer: object) => void; reject: (failure: object) => void }
let loads: Call[]
let writes: Call[]
let removals: Call[]

function held(call: unknown): Call[] {
  const calls: Call[] = []
  vi.mocked(call as (input: unknown) => unknown).mockImplementation(
    (input) => new Promise((resolve, reject) => calls.push({ input, resolve, reject })),
  )
  return calls
}

const pass = (ms = 0) => vi.advanceTimersByTimeAsync(ms)
const line = (id: string, fields: object = {}) => ({
  id,
  quantity: '1',
  stock: '9',
  saleStatus: '4',
  checkedStatus: 1,
  salePrice: 10,
  totalAmount: '10.00',
  ...fields,
})

async function answer(call: Call | undefined, ...cartGoodsList: object[]) {
  call!.resolve({ rows: [{ businessId: 61, cartGoodsList }] })
  await pass()
}

async function refuse(call: Call | undefined) {
  call!.reject({ code: 500 })
  await pass()
}

const told = (lines: unknown) =>
  (lines as api.CartLine[])
    .map(({ id, quantity, checkedStatus }) => `${id}×${quantity}${checkedStatus ? '✓' : ''}`)
    .join(' ')

async function openCart(...first: object[]) {
  const { result: cart, page, close } = inPage(useCart)
  await pass()
  await answer(loads.at(-1), ...(first.length ? first : [line('A'), line('B')]))
  const at = (index: number) => cart.lines.value[index]!
  return { cart, page, close, at, shown: () => told(cart.lines.value) }
}

beforeEach(() => {
  vi.useFakeTimers()
  store.isLogin = true
  loads = held(api.lifeShoppingCartGoodsList)
  writes = held(api.lifeShoppingCartGoodsEdit)
  removals = held(api.lifeShoppingCartGoodsBatchRemove)
})

afterEach(async () => {
  // A write that never ends would hold up the next test's cart.
  for (const { resolve } of writes) resolve({})
  await pass()
  vi.useRealTimers()
})

it('writes the changes of one quiet period together, and reloads once', async () => {
  const { cart, at } = await openCart(line('A'), line('B'), line('C'))
  cart.change([at(0)], { quantity: 2 })
  await pass(300)
  cart.change([at(1)], { quantity: 3 })
  await pass(499)
  expect([writes.length, cart.isCalculating.value]).toEqual([0, true])
  await pass(1)
  expect(writes.map(({ input }) => told(input))).toEqual(['A×2✓ B×3✓'])

  await answer(writes[0])
  expect([loads.length, cart.isCalculating.value]).toEqual([2, true])
  await answer(loads[1], line('A', { quantity: 2 }))
  expect(cart.isCalculating.value).toBe(false)
})

it('keeps what is changed while a write is out, and sends it afterwards', async () => {
  const { cart, at, shown, page } = await openCart()
  cart.change([at(0)], { quantity: 2 })
  await pass(500)
  cart.change([at(0)], { quantity: 3 })
  cart.toggle([at(1)])
  await pass(500)
  expect(writes).toHaveLength(1)

  await answer(writes[0])
  expect(told(writes[1]!.input)).toBe('A×3✓ B×1')
  page.run('pullDownRefresh')
  await pass()
  await answer(loads.at(-1), line('A', { quantity: 2 }), line('B'))
  expect([shown(), cart.isCalculating.value]).toEqual(['A×3✓ B×1', true])
})

it('keeps ticks by line when the list has another shape, and hears only the newest reload', async () => {
  const { cart, shown } = await openCart(line('A'), line('B', { checkedStatus: 0 }))
  void cart.getCartProductList(false)
  void cart.getCartProductList(false)
  await pass()
  await answer(loads[2], line('B'), line('N', { checkedStatus: 0 }), line('A'))
  await answer(loads[1], line('A', { quantity: 7 }))
  expect(shown()).toBe('B×1 N×1 A×1✓')
  expect(orderOf(cart.cartList.value)).toEqual({ businessIds: '61', productIds: 'A' })
})

it('takes a refused change back, even when the reload fails too', async () => {
  const { cart, at, shown } = await openCart()
  cart.change([at(0)], { quantity: 5, checkedStatus: 0 })
  await pass(500)
  await refuse(writes[0])
  await refuse(loads[1])
  expect([shown(), cart.isCalculating.value]).toEqual(['A×1✓ B×1✓', false])
})

it('shows no amount of the old quantity when the new prices are lost', async () => {
  const { cart, at } = await openCart(line('A', { discountAmount: '2.00' }))
  cart.change([at(0)], { quantity: 3 })
  await pass(500)
  await answer(writes[0])
  await refuse(loads[1])
  expect(totalsOf(cart.lines.value).payTotalAmount).toBe('30.00')
})

it('writes at once when it is left, and the next cart waits for that', async () => {
  const { cart, at, close } = await openCart()
  cart.toggle([at(1)])
  close()
  inPage(useCart)
  await pass()
  expect([told(writes[0]!.input), loads.length]).toEqual(['B×1', 1])
  await answer(writes[0])
  expect(loads).toHaveLength(2)
})

it('waits at each show for what other pages have written', async () => {
  const { page } = await openCart()
  let answerOther = () => {}
  void writeInTurn(() => new Promise<void>((resolve) => (answerOther = resolve)))
  page.run('show')
  await pass()
  expect(loads).toHaveLength(1)
  answerOther()
  await pass()
  expect(loads).toHaveLength(2)
})

it('lets no later write bring back a removed line or an old variant', async () => {
  const { cart, at } = await openCart(line('A', { goodsId: 1 }), line('B'))
  void cart.replace({ ...at(0), goodsId: 2 })
  void cart.remove(at(1))
  cart.change(cart.lines.value, { quantity: 4 })
  await pass(500)
  await answer(writes[0])
  await answer(removals[0])
  expect(writes[1]!.input).toMatchObject([{ id: 'A', goodsId: 2, quantity: 4 }])
})

it('looks what became of a new variant or a removal that has failed', async () => {
  const { cart, at, shown } = await openCart(line('A', { goodsId: 1 }), line('B'))
  const lose = async (call: Call | undefined) => {
    call!.reject({ errMsg: 'request:fail timeout' })
    await pass()
  }
  void cart.remove(at(1))
  await pass()
  await refuse(removals[0])
  await answer(loads[1], line('A', { goodsId: 1 }), line('C'))
  expect(shown()).toBe('A×1✓ C×1✓')

  const isTaken = cart.replace({ ...at(0), goodsId: 2 })
  await pass()
  await lose(writes[0])
  expect([await isTaken, cart.isCalculating.value]).toEqual([false, true])
  await answer(loads[2], line('A', { goodsId: 2 }), line('C'))
  expect(at(0).goodsId).toBe(2)

  void cart.remove(at(1))
  await pass()
  await lose(removals[1])
  await answer(loads[3], line('A'))
  expect(shown()).toBe('A×1✓')
})

it('counts and ticks only what can be bought', async () => {
  const { cart, shown } = await openCart(
    line('A', { totalAmount: 0.1 }),
    line('B', { totalAmount: '0.2' }),
    line('few', { quantity: '10', stock: '9' }),
    line('off', { saleStatus: 5 }),
  )
  expect(shown()).toBe('A×1✓ B×1✓ few×1 off×1')
  expect(totalsOf(cart.lines.value)).toMatchObject({ payTotalNum: 2, payTotalAmount: '0.30', hasDiscount: false })
  cart.toggle(cart.lines.value.slice(2))
  expect(cart.isCalculating.value).toBe(false)
  cart.toggle(cart.lines.value)
  await pass(500)
  expect(told(writes[0]!.input)).toBe('A×1 B×1')
})

it('is free after 10 s if it hangs at a return, and still takes the late answer', async () => {
  const { cart, page, shown } = await openCart()
  page.hide()
  page.show()
  await pass(9900)
  expect(cart.isCalculating.value).toBe(true)
  await pass(100)
  expect(cart.isCalculating.value).toBe(false)
  await answer(loads[1], line('A'), line('B'), line('C'))
  expect(shown()).toBe('A×1✓ B×1✓ C×1✓')
})

it('forgets lines and changes at the sign-out', async () => {
  const { cart, at, shown } = await openCart()
  cart.toggle([at(0)])
  store.isLogin = false
  await pass(500)
  expect([shown(), writes]).toEqual(['', []])
})
