import { beforeEach, expect, it, vi } from 'vitest'
import { computed, ref, shallowRef } from 'vue'
import type { Id } from '@/common/api/call'
import type { MaterialBusinessConfig, ShoppingCartGoods } from '@/common/api/mall'
import { type RequestOptions, request } from '@/common/request'
import { toast } from '@/shell/toast'
import { inPage } from '../../../../../tests/in-page'
import { readWish } from './goods'
import { groupsOfCart } from './groups'
import { type AppliedCoupon, priceOrder } from './pricing'
import { usePrices } from './usePrices'

vi.mock('@/common/request', () => ({ request: vi.fn() }))

type Call = RequestOptions & { answer: (reply?: object) => Promise<void>; fail: () => Promise<void> }
let calls: Call[]
const settled = () => new Promise<void>((resolve) => setTimeout(resolve))
const steps = () => calls.map(({ url }) => url.split('/').at(-1))
const last = () => calls.at(-1)!

const rowOf = (id: number, quantity: number, { off = 0, salePrice = 30, stock = 9 } = {}) => ({
  businessId: 60 + id,
  cartGoodsList: [
    { id, quantity, salePrice, stock, afterCouponAmount: quantity * salePrice - off, checkedStatus: 1, saleStatus: 4 },
  ],
})
const rowsOf = (quantity: number, off = 0) => [rowOf(1, quantity, { off })] as ShoppingCartGoods[]
const coupon = (id: number, discountAmount: number) => ({ data: [{ id, discountAmount, available: true }] })

beforeEach(() => {
  calls = []
  vi.mocked(request).mockImplementation(
    (options) =>
      new Promise((resolve, reject) => {
        const answer = (reply = {}) => (resolve(reply), settled())
        calls.push({ ...options, answer, fail: () => (reject({ code: 500 }), settled()) })
      }),
  )
})

/** Opens a cart order of one piece and the lines of `more`, priced with its coupon of 5. */
async function open(...more: object[]) {
  const wish = readWish({ pType: 'shopCart', productIds: '1,2', businessIds: '1' })
  const groups = shallowRef(groupsOfCart([...rowsOf(1, 20), ...more] as ShoppingCartGoods[], wish.productIds))
  const applied = shallowRef<AppliedCoupon>()
  const businessConfigs = shallowRef<MaterialBusinessConfig[]>([])
  const order = computed(() =>
    priceOrder({ kind: 'cart', groups: groups.value, businessConfigs: businessConfigs.value, coupon: applied.value }),
  )
  const chosenCouponId = ref<Id>()
  const { result: prices, close } = inPage(() =>
    usePrices({ wish, groups, businessConfigs, coupon: applied, chosenCouponId, order }),
  )
  const shown = () => prices.isSettled.value && `${order.value.totalNum} for ${order.value.payTotalAmount}`
  void prices.start()
  await last().answer(coupon(7, 5))
  expect([shown(), last().query]).toEqual([false, { checkedStatus: 1, customerCouponId: 7 }])
  await last().answer({ rows: [...rowsOf(1, 5), ...more] })
  expect(shown()).toBe(more.length > 0 ? '4 for 115.00' : '1 for 25.00')
  calls = []
  const change = (quantity: number) => (prices.handleChangeNum(1, quantity), settled())
  return { prices, shown, change, close }
}

it('writes one change at a time, and asks for the newest alone', async () => {
  const { shown, change } = await open()
  for (const quantity of [2, 3, 4]) await change(quantity)
  expect(steps()).toEqual(['edit'])
  await last().answer()
  expect(last().body).toMatchObject([{ id: 1, quantity: 4, checkedStatus: 1 }])
  await last().answer()
  await last().answer({ data: null })
  expect(last().query).toEqual({ checkedStatus: 1, noCouponFlag: 1 })
  await last().answer({ rows: rowsOf(4) })
  expect([steps(), shown()]).toEqual([['edit', 'edit', 'listForOrder', 'list'], '4 for 120.00'])
})

it('lets no late cart bring an old quantity back', async () => {
  const { shown, change } = await open()
  await change(2)
  await last().answer()
  await last().answer(coupon(7, 5))
  const late = last()
  await change(3)
  await late.answer({ rows: rowsOf(2, 5) })
  expect(shown()).toBe(false)
  await last().answer()
  expect(last().body).toMatchObject({ totalAmount: '90.00' })
})

it('goes by what the cart holds after a refused write', async () => {
  const { shown, change } = await open()
  await change(9)
  await last().fail()
  await last().answer({ rows: rowsOf(1, 5) })
  expect(last().body).toMatchObject({ totalAmount: '30.00' })
  await last().answer(coupon(7, 5))
  await last().answer({ rows: rowsOf(1, 5) })
  expect(shown()).toBe('1 for 25.00')
})

it('rates the coupons anew when the cart turns out to hold other goods', async () => {
  const { prices, shown, change } = await open()
  await change(9)
  await last().answer()
  await last().answer(coupon(8, 25))
  await last().answer({ rows: rowsOf(2) })
  expect([shown(), last().body]).toMatchObject([false, { totalAmount: '60.00' }])
  await last().answer(coupon(7, 5))
  await last().answer({ rows: rowsOf(2, 5) })
  expect([shown(), prices.coupons.value.couponList]).toMatchObject(['2 for 55.00', [{ id: 7 }]])
})

it('stays calculating when the cart fails', async () => {
  const { shown, change } = await open()
  await change(2)
  await last().answer()
  await last().answer(coupon(7, 5))
  await last().fail()
  expect(shown()).toBe(false)
})

it('orders what is left when a merchant’s goods have gone, and nothing when all have', async () => {
  const { shown, change } = await open(rowOf(2, 3))
  await change(2)
  await last().fail()
  await last().answer({ rows: rowsOf(1) })
  expect(last().body).toMatchObject({ totalAmount: '30.00' })
  await last().answer(coupon(7, 5))
  await last().answer({ rows: rowsOf(1, 5) })
  expect(shown()).toBe('1 for 25.00')

  await change(2)
  await last().fail()
  await last().answer({ rows: null })
  expect(shown()).toBe('0 for 0.00')
})

it('takes the new price after a refused order, and no more pieces than there are', async () => {
  const { prices, shown, change } = await open(rowOf(2, 3))
  void prices.renew()
  // A change during the load counts.
  await change(4)
  const [cart, terms] = calls.slice(-2)
  await terms!.answer()
  // Goods that were ticked on another phone would take a share of the order's coupon.
  await cart!.answer({ rows: [rowOf(1, 1, { salePrice: 40, stock: 3 }), rowOf(2, 3, { stock: 0 }), rowOf(5, 1)] })
  expect(last().body).toMatchObject([
    { id: 1, quantity: 3, checkedStatus: 1 },
    { id: 5, checkedStatus: 0 },
  ])
  expect(toast.value?.title).toBe('ordering.cartChanged')
  await last().answer()
  expect(last().body).toMatchObject({ totalAmount: '120.00' })
  await last().answer(coupon(7, 5))
  await last().answer({ rows: [rowOf(1, 3, { off: 5, salePrice: 40 })] })
  expect(shown()).toBe('3 for 115.00')
})

it('saves the last quantity also when the passenger has gone back', async () => {
  const { change, close } = await open()
  await change(2)
  await change(3)
  close()
  await last().answer()
  await last().answer()
  expect(calls.map(({ body }) => body)).toMatchObject([[{ quantity: 2 }], [{ quantity: 3 }]])
})
