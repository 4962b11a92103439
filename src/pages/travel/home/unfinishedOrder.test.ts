import { expect, test } from 'vitest'
import type { UnfinishedOrder } from '@/common/api/order'
import { firstReminder } from '@/features/travel/order/unfinishedOrders'
import { homeReminderOf } from './unfinishedOrder'

const ride = (status: number): UnfinishedOrder => ({
  orderType: 1,
  status,
  orderId: 7,
  detail: { id: 8, telecallOrderNo: 'D8' },
})
const other = (orderType: number, status: number): UnfinishedOrder => ({
  orderType,
  status,
  id: 9,
  orderNo: 'N9',
  appEname: 'HK_MO_JET',
})

test.each<[string, UnfinishedOrder[], boolean | undefined]>([
  ['none', [], undefined],
  ['a ride that has to be paid', [ride(145)], true],
  ['a ride under way', [ride(140), ride(145)], false],
  ['a booked ride alone', [ride(125)], undefined],
  ['a taxi on its way, behind a booked ride', [ride(125), ride(135)], false],
  ['a ride to pay, behind a booked ride', [ride(125), ride(145)], true],
  ['a ride to pay whose codes are texts', [{ ...ride(145), orderType: '1', status: '145' }], true],
  ['an ordinary taxi to pay', [other(8, 40)], true],
  ['an ordinary taxi', [other(8, 30)], false],
  ['another order, whatever its state', [other(21, 145)], false],
])('of %s', (_case, orders, isUnpaid) => {
  expect(firstReminder(orders, homeReminderOf)?.isUnpaid).toBe(isUnpaid)
})
