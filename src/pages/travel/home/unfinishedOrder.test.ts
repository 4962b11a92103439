import { expect, test } from 'vitest'
import type { UnfinishedOrder } from '@/common/api/order'
import { homeReminder } from './unfinishedOrder'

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
  ['a ride that waits, before one under way', [ride(130), ride(140)], undefined],
  ['a ride to pay whose codes are texts', [{ ...ride(145), orderType: '1', status: '145' }], true],
  ['an ordinary taxi to pay', [other(8, 40)], true],
  ['an ordinary taxi', [other(8, 30)], false],
  ['another order, whatever its state', [other(21, 145)], false],
])('of %s', (_case, orders, isUnpaid) => {
  expect(homeReminder(orders)?.isUnpaid).toBe(isUnpaid)
})
