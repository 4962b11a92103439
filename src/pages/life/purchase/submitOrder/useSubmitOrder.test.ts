import { createPinia, setActivePinia } from 'pinia'
import { beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { type RequestOptions, request } from '@/common/request'
import { loadTexts, setLocale } from '@/locale'
import { hideToast, toast } from '@/shell/toast'
import { useStore } from '@/store'
import { inPage } from '../../../../../tests/in-page'
import { useSubmitOrder } from './useSubmitOrder'

vi.mock('@/common/request', async (original) => ({ ...(await original<object>()), request: vi.fn() }))

type Call = RequestOptions & { answer: (data: unknown) => Promise<void>; fail: () => Promise<void> }
let calls: Call[]
const callsTo = (end: string) => calls.filter(({ url }) => url.endsWith(end))
const couponCall = (quantity: number) =>
  callsTo('listForOrder').findLast(({ query }) => (query as { quantity: number }).quantity === quantity)!
const settled = () => new Promise<void>((resolve) => setTimeout(resolve))

beforeAll(async () => {
  await loadTexts('/pages/life/purchase/submitOrder')
  await setLocale('zh-Hant')
})

beforeEach(() => {
  setActivePinia(createPinia())
  hideToast()
  calls = []
  vi.mocked(request).mockImplementation(
    (options) =>
      new Promise((resolve, reject) => {
        const answer = (data: unknown) => (resolve({ data }), settled())
        calls.push({ ...options, answer, fail: () => (reject({ code: 500 }), settled()) })
      }),
  )
})

function open(message: object = {}, submitParam: object = {}) {
  const { result, page } = inPage(() => useSubmitOrder(() => ({ contactPhone: '0085366123456' })))
  page.channel.emit('sendSubmitParam', { ...message, submitParam: { salePrice: 80, marketPrice: 120, ...submitParam } })
  async function pay() {
    void result.submitOrder()
    await settled()
    return callsTo('submitOrder').at(-1)?.body
  }
  return { ...result, page, pay }
}

const tenth = (quantity: number) => ({
  id: 5,
  available: true,
  discountAmount: quantity * 8,
  orderTotalAmount: quantity * 72,
})

it.each([
  ['comes', (call: Call) => call.answer([tenth(2)])],
  ['fails', (call: Call) => call.fail()],
])('keeps the amounts for 3 when the answer for 2 %s after theirs', async (_, end) => {
  const order = open()
  await couponCall(1).answer([tenth(1)])
  order.changeQuantity(2)
  order.changeQuantity(3)
  expect(await order.pay()).toBeUndefined()
  expect(toast.value?.title).toBe('正在獲取優惠券信息，請稍後!')
  await couponCall(3).answer([tenth(3)])
  await end(couponCall(2))
  expect(await order.pay()).toMatchObject({ quantity: 3, totalAmount: 240, orderAmount: 216, userCouponAmount: 24 })
})

it.each<[string, unknown, string, string | undefined]>([
  ['no coupons', [], '暫無可用', undefined],
  ['a first row that is unusable', [{ ...tenth(1), available: false }, tenth(1)], '暫無可用', undefined],
  ['no list', null, '暫無可用', undefined],
  ['a coupon without an id', [{ ...tenth(1), id: '' }], '1張可用', '優惠券數據有誤，使用失敗!'],
  ['a coupon with a broken amount', [{ ...tenth(1), orderTotalAmount: '-3' }], '1張可用', '優惠券數據有誤，使用失敗!'],
])('asks the full price after %s', async (_, rows, row, told) => {
  const order = open()
  await couponCall(1).answer(rows)
  expect([order.coupon.row.value.text, toast.value?.title]).toEqual([row, told])
  expect(await order.pay()).toMatchObject({ orderAmount: 80, userCouponId: '', userCouponAmount: 0 })
})

it.each([null, ''])('has no total and orders nothing for the price %j', async (salePrice) => {
  const order = open({}, { salePrice })
  await couponCall(1).answer([])
  expect(order.totalAmount.value).toBeUndefined()
  expect(await order.pay()).toBeUndefined()
})

it('drops the coupon of the quantity before when the newest request fails, and asks again at a tap', async () => {
  const order = open()
  await couponCall(1).answer([tenth(1)])
  order.changeQuantity(2)
  await couponCall(2).fail()
  expect(order.coupon.choice.value).toMatchObject({ userCouponId: '', orderTotalAmount: 160 })
  expect(order.coupon.row.value.text).toBe('未能獲取，點按重試')
  await order.coupon.couponDetail()
  await couponCall(2).answer([tenth(2)])
  expect(await order.pay()).toMatchObject({ quantity: 2, orderAmount: 144, userCouponId: 5 })
})

it('changes only the row when the rule chooses no coupon by itself', async () => {
  const order = open()
  await couponCall(1).answer([tenth(1), tenth(1)])
  expect(order.coupon.row.value.text).toBe('-MOP 8')
  await callsTo('getByBusinessType')[0]!.answer({ isAutoChoose: 0 })
  expect(order.coupon.row.value.text).toBe('2張可用')
  expect(await order.pay()).toMatchObject({ orderAmount: 72, userCouponId: 5 })
})

it('tells once of the coupons that were claimed on the way', async () => {
  const order = open({ isWaiting: true })
  await couponCall(1).answer([tenth(1)])
  expect(toast.value?.title).toBe('已自動領取優惠券')
  hideToast()
  order.changeQuantity(2)
  await couponCall(2).answer([tenth(2)])
  expect(toast.value).toBeNull()
})

it('tells the deal’s page of a refusal, and takes the coupons that hold now', async () => {
  const order = open()
  const refused = vi.fn()
  order.page.channel.on('orderRefused', refused)
  await couponCall(1).answer([tenth(1)])
  await order.pay()
  expect(refused).not.toHaveBeenCalled()
  await callsTo('submitOrder')[0]!.fail()
  expect(refused).toHaveBeenCalledOnce()
  expect(await order.pay()).toMatchObject({ userCouponId: 5 })
  await couponCall(1).answer([{ ...tenth(1), id: 6 }])
  expect(await order.pay()).toMatchObject({ userCouponId: 6 })
})

it("keeps the distributor's id for the try after a refusal, and forgets it with the order", async () => {
  useStore().updateShareDistributorId('D7')
  const order = open()
  await couponCall(1).answer([])
  await order.pay()
  await order.pay()
  expect(callsTo('submitOrder')).toHaveLength(1)
  await callsTo('submitOrder')[0]!.fail()
  await couponCall(1).fail()
  expect(await order.pay()).toMatchObject({ distributorId: 'D7' })
  await callsTo('submitOrder')[1]!.answer({ id: 1 })
  expect(useStore().shareDistributorId).toBe('')
})

it('asks again for card types that failed, and goes on without any', async () => {
  const order = open({}, { isNeedBook: 1, contactsUser: 1, contactsCard: 1 })
  await couponCall(1).answer([])
  await order.pay()
  expect(callsTo('dataList')).toHaveLength(1)
  await callsTo('dataList')[0]!.fail()
  expect(await order.pay()).toBeUndefined()
  await callsTo('dataList')[1]!.answer(null)
  expect(await order.pay()).toMatchObject({ contactPhone: '0085366123456' })
})

it('asks for no travellers where the day is booked later', async () => {
  const order = open({}, { isNeedBook: 2, contactsUser: 1 })
  await couponCall(1).answer([])
  expect(await order.pay()).not.toHaveProperty('contactPhone')
})
