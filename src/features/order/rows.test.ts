import { expect, it } from 'vitest'
import { splitAddress } from '@/shell/address'
import { coachOrderUrl, dealRow, dealUrl, legsOf, quantityOf, taxiRow } from './rows'

/** A record with only the fields that a case is about. */
const some = <Item>(fields: object) => fields as Item

it.each([
  [1, 100, null, 'successfullySubmitted', 'cancel', false],
  [1, 135, null, 'receivingCustomers', 'cancel', false],
  [2, 125, null, 'waitingDepart', 'cancel', false],
  [1, 106, null, '', undefined, false],
  [2, 120, null, 'failureFilled', undefined, false],
  [1, 140, null, 'inProgress', undefined, false],
  ['1', '145', null, 'pendingPayment', 'pay', true],
  [1, 150, null, 'completed', 'rate', true],
  [1, 150, {}, 'completed', 'rate', true],
  [1, 150, { starLevel: 1 }, 'completed', undefined, true],
  [1, 160, null, 'canceled', undefined, false],
  [3, 160, null, 'appointmentFail', undefined, false],
])('a ride of type %j in state %j, rated %j', (orderType, status, orderEvaluation, state, action, hasAmount) => {
  expect(taxiRow(some({ orderType, status, orderEvaluation, detail: null }))).toMatchObject({
    state: state && `order.allState.${state}`,
    action,
    hasAmount,
  })
})

it.each([
  ['1', true],
  [1, true],
  ['0', false],
  [undefined, false],
])('a ride whose drop-off is %j shows it: %s', (isOpenGetOffAddress, isShown) => {
  expect(taxiRow(some({ detail: { isOpenGetOffAddress, toAddress: '關閘' } })).hasDropOff).toBe(isShown)
})

it.each([
  [4, [{ expressId: 8 }, { expressId: 9 }], 1],
  [5, [{ expressId: 8 }, { expressId: 9 }], 2],
  [5, [{ expressId: 8 }, null], 1],
  [5, null, 0],
])('a trip of type %i with the legs %j shows %i', (orderType, expressInfoList, count) => {
  const trip = some<Parameters<typeof legsOf>[0]>({ orderType, detail: { expressInfoList } })
  expect(legsOf(trip)).toHaveLength(count)
  expect(coachOrderUrl(trip)).toBe(count ? '/pages/order/general/expressLine?orderId=8' : undefined)
})

it.each([
  [0, true, false],
  ['1', true, false],
  [10, false, true],
  [90, false, false],
])('a deal in state %j is due: %s, was paid: %s', (orderStatus, isDue, wasPaid) => {
  expect(dealRow(some({ orderStatus }))).toEqual({ isDue, wasPaid })
})

it.each([
  [1, 5, { marketType: 'group' }],
  ['2', 5, { marketType: 'flash', flashId: '5' }],
  [2, null, { marketType: 'flash' }],
  [7, 5, { marketType: 'booth' }],
])('a deal of type %j from the flash sale %j is bought again at %j', (orderType, boothFlashId, query) => {
  expect(splitAddress(dealUrl(some({ saleId: 201, orderType, boothFlashId }))).query).toEqual({ id: '201', ...query })
})

it.each([
  [[{ quantity: '2' }, { quantity: 3 }, { quantity: null }], 5],
  [null, 0],
])('the goods %j are %i pieces', (goodsList, total) => {
  expect(quantityOf(some({ goodsList }))).toBe(total)
})
