import { beforeEach, expect, it } from 'vitest'
import { askAs, passengerWith } from '../../tests/back-end'
import { SECOND, setClock } from '../clock'
import { placeSampleTrip } from '../coach/orders'
import { grantCoupon } from '../coupons/coupons'
import { bookPayment } from '../order/book'
import type { Customer } from '../passengers'
import { bind, cardsOf, prefer } from '../payment/cards'
import { stepOn } from '../ride/life'
import { sampleRide } from '../ride/samples'
import { resetWorld } from '../world'
import { smsList } from './sms'

let passenger: Customer

beforeEach(() => {
  resetWorld()
  passenger = passengerWith('66000001')
})

const call = (method: string, path: string, body?: object, who = passenger) => askAs(who, path, body, method)

const sendSms = (phone: string) =>
  smsList().unshift({ phone, phoneAreaCode: '00853', code: '1234', time: Date.now(), isUsed: false })

it.each([
  [{ name: '陳' }, '昵稱須為2至18位中文、數字或英文'],
  [{ name: '<b>' }, '昵稱須為2至18位中文、數字或英文'],
  [{ birthday: '2001-02-30' }, '生日不正確'],
  [{ avatar: 'http://stranger.localhost/picture.svg' }, '頭像不存在'],
  [{ phone: '66000003', phoneAreaCode: '00853', code: '9999' }, '驗證碼錯誤或已過期'],
  [{ phone: '66000002', phoneAreaCode: '00853', code: '1234' }, '該手機號已被註冊'],
  [{ roleType: 1 }, '沒有可修改的內容'],
])('refuses the change %j', async (change, refusal) => {
  passengerWith('66000002')
  for (const phone of ['66000002', '66000003']) sendSms(phone)
  const before = { ...passenger }
  expect((await call('POST', 'customer/edit', change)).msg).toBe(refusal)
  expect(passenger).toEqual(before)
})

it('leaves a WeChat identity with the passenger who has bound it', async () => {
  const other = passengerWith('66000002')
  const binding = 'sysCustomerOauth/bind?code=one&source=wechat'
  await call('PUT', binding)
  const [{ id }] = (await call('GET', 'sysCustomerOauth/list')).data
  expect((await call('PUT', binding, {}, other)).msg).toBe('該賬號已綁定其他手機號')
  expect((await call('PUT', `sysCustomerOauth/unbind?id=${id}`, {}, other)).msg).toBe('綁定記錄不存在')
})

it('closes no account with an open order or an unused ticket, and keeps the code for later', async () => {
  const close = async () => (await call('DELETE', 'customer/closeAccount', { code: '1234' })).code
  sendSms(passenger.phone)
  const trip = placeSampleTrip(passenger)
  expect(await close()).toBe(500)
  bookPayment(trip)
  expect(await close()).toBe(500)
  trip.detail.later = 30
  expect(await close()).toBe(200)
})

it('binds a card some seconds after the bank has seen good papers', async () => {
  const { data: papers } = await call('POST', 'livery/bindingCard', { search: 'phone', searchType: 3 })
  const sign = async (order: object) => (await call('POST', '/sandbox/paid', { operation: 'sendContract', order })).code
  const cards = async () => (await call('GET', 'livery/queryBindCardList')).data
  expect([await sign({ ...papers, sign: 'forged' }), await sign(papers), await cards()]).toEqual([500, 200, []])
  setClock({ jump: 4 * SECOND })
  expect(await cards()).toEqual([{ cardType: 3, priority: 1 }])
})

it('takes a fare from the preferred card, with that bank’s coupon, and none without a card', () => {
  function endedRide() {
    const ride = sampleRide(passenger, { stage: 'riding' })
    stepOn(ride)
    return ride
  }
  expect(endedRide().payment).toBeUndefined()
  for (const cardType of [1, 2]) bind({ customerId: passenger.id, cardType })
  grantCoupon(passenger, 5)
  const first = endedRide()
  expect(first.payment).toMatchObject({ payType: 2, amount: first.amount })
  prefer(cardsOf(passenger.id)[1]!)
  const second = endedRide()
  expect(second.payment).toMatchObject({ payType: 1, amount: second.amount - 3 })
})
