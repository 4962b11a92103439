import { expect, test } from 'vitest'
import type { UnfinishedOrder } from '@/common/api/order'
import { firstReminder } from './unfinishedOrders'

const call = (status: number, id: number): UnfinishedOrder => ({
  orderType: 1,
  status,
  orderId: `o${id}`,
  detail: { id, telecallOrderNo: `t${id}` },
})
const booking = (status: number, id: number) => ({ ...call(status, id), orderType: 2 })
const ordinary = (status: number): UnfinishedOrder => ({
  orderType: 8,
  status,
  id: 9,
  orderNo: 'K9',
  appEname: 'KESTO',
})
const info = (id: number) => ({ orderType: 1, liveryId: id, orderId: `o${id}`, telecallOrderNo: `t${id}` })
const ordinaryInfo = { orderType: 8, orderId: 9, orderNo: 'K9', appEname: 'KESTO' }

test.each<[string, UnfinishedOrder[], ReturnType<typeof firstReminder>]>([
  ['no order', [], null],
  ['the second of two', [call(110, 1), call(140, 2)], { isUnpaid: false, info: info(2) }],
  ['the unpaid one that comes first', [call(145, 1), call(100, 2)], { isUnpaid: true, info: info(1) }],
  ['an ordinary taxi that is unpaid', [ordinary(40)], { isUnpaid: true, info: ordinaryInfo }],
  ['an ordinary taxi in any other state', [ordinary(7), call(145, 1)], { isUnpaid: false, info: ordinaryInfo }],
  ['a taxi behind a booking that isn’t confirmed', [booking(100, 1), call(135, 2)], { isUnpaid: false, info: info(2) }],
  [
    'that booking if nothing else needs attention',
    [booking(100, 1), booking(125, 2)],
    { isUnpaid: false, info: { ...info(1), orderType: 2 } },
  ],
  [
    'a taxi on its way behind a row without details',
    [{ orderType: 2, status: 135 }, call(135, 2)],
    { isUnpaid: false, info: info(2) },
  ],
])('reminds of %s', (_case, orders, reminder) => {
  expect(firstReminder(orders)).toEqual(reminder)
})
