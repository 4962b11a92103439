import { expect, it } from 'vitest'
import type { MaterialSaleOrder, MaterialSaleOrderGoods } from '@/common/api/mall'
import { countdownOf, withDays } from '@/common/time/countdown'
import { afterSaleEntry } from '@/features/mall/afterStatus'
import { priceAfterCoupon } from '@/features/mall/order'
import { daysAfter, payDeadline } from './deadlines'
import { hasPriceDetail, isReceivable, isShowQRCode, orderStatusObj, pickupCodeText, shownStatus } from './state'

type Fields = Partial<MaterialSaleOrder>
const order = (fields: Fields) =>
  ({ saleOrderType: 0, expressType: 1, payStatus: 1, refundFlag: 1, ...fields }) as MaterialSaleOrder
const at = (time: string) => new Date(`2026-03-${time}`).getTime()

it.each([
  // Received, stocked, picked up: the shown state, whether there is a code, and whether there is a receipt.
  [30, 1, 1, 20, false, false],
  [30, 2, 1, 30, true, false],
  ['20', '2', '1', 30, true, false],
  [30, 2, 2, 35, false, true],
  [20, 2, 2, 35, false, true],
  [30, undefined, undefined, 30, false, false],
  [40, 2, 1, 40, false, false],
  [60, 2, 2, 60, false, false],
])('a pick-up in %j with the flags %j and %j shows %i', (orderStatus, stockUpStatus, selfPickupStatus, ...shown) => {
  const pickup = order({ expressType: '2', orderStatus, stockUpStatus, selfPickupStatus })
  expect([shownStatus(pickup), isShowQRCode(pickup), isReceivable(pickup)]).toEqual(shown)
})

it('takes no notice of a store’s flags on a mailed order', () => {
  const mailed = order({ orderStatus: 30, stockUpStatus: 2, selfPickupStatus: 1 })
  expect([isShowQRCode(mailed), isReceivable(mailed)]).toEqual([false, true])
})

it('writes the code as the store’s scanner reads it', () => {
  expect(pickupCodeText(order({ selfPickupCode: '8123', selfPickupStoreId: 9 }), '77')).toBe(
    'QRCodeType:SHOP&selfPickupCode:8123&orderId:77&storeId:9',
  )
})

it.each<[Fields, string | undefined]>([
  [{ orderStatus: 30, expressType: 2, stockUpStatus: 1 }, 'mall.order.20.tip2'],
  [{ orderStatus: '90', cancelReason: 'Other' }, 'Other'],
  [{ orderStatus: 90 }, ''],
  [{ orderStatus: 35 }, undefined],
  [{ orderStatus: 70 }, undefined],
])('the header of %j has the tip %j', (fields, tip) => {
  expect(orderStatusObj(order(fields))?.tip).toBe(tip)
})

it.each<[Fields, number | string | undefined, string | undefined]>([
  [{ orderStatus: 20 }, undefined, 'apply'],
  [{ orderStatus: 1, payStatus: 0 }, undefined, undefined],
  [{ orderStatus: 1, payStatus: 1 }, undefined, 'apply'],
  [{ orderStatus: 30, refundFlag: 0 }, undefined, undefined],
  [{ orderStatus: 30, refundFlag: 0 }, 0, 'underWay'],
  [{ orderStatus: 60 }, '6', 'apply'],
  [{ orderStatus: 50 }, '4', 'refunded'],
  [{ orderStatus: 80 }, 4, undefined],
  [{ orderStatus: 90, payStatus: 0 }, undefined, undefined],
])('a line of %j with a request in %j offers %j', (fields, saleAfterStatus, entry) => {
  const saleOrderAfter = saleAfterStatus === undefined ? undefined : { id: 1, saleAfterStatus }
  expect(afterSaleEntry(order(fields), { saleOrderAfter } as MaterialSaleOrderGoods)).toBe(entry)
})

it.each<[Fields, boolean]>([
  [{ orderStatus: 0, payStatus: 0, expressType: 2 }, true],
  [{ orderStatus: 90, payStatus: 0, saleOrderType: 1 }, true],
  [{ orderStatus: 0, payStatus: 0, saleOrderType: 1, expressType: 2 }, false],
  [{ orderStatus: 20 }, false],
])('%j has price details: %j', (fields, has) => {
  expect(hasPriceDetail(order(fields))).toBe(has)
})

it.each([
  [0, { saleOrderCloseTime: '30', pointsMallSaleOrderCloseTime: '5' }, at('01T10:30')],
  [1, { saleOrderCloseTime: '30', pointsMallSaleOrderCloseTime: '5' }, at('01T10:05')],
  [1, { saleOrderCloseTime: '30', pointsMallSaleOrderCloseTime: '' }, at('01T10:12')],
  [0, undefined, NaN],
])('an order of type %i is paid in the time of %j', (saleOrderType, config, deadline) => {
  expect(payDeadline(order({ saleOrderType, createTime: '2026-03-01 10:00:00' }), config)).toBe(deadline)
})

it('counts the days of a setting from a time, where both are known', () => {
  const left = countdownOf(daysAfter('2026-03-01 10:00:00', '7') - at('05T09:30'))
  expect(withDays(left, 'DD天HH小時mm分鐘')).toBe('03天00小時30分鐘')
  expect([
    daysAfter('2026-03-01 10:00:00', ''),
    daysAfter('2026-03-01 10:00:00', '操作成功'),
    daysAfter(undefined, '7'),
  ]).toEqual([NaN, NaN, NaN])
})

it('shares a line’s amount among its pieces only after a coupon', () => {
  const line = { orderAmount: 100, quantity: '3' }
  expect([5, 0, undefined].map((couponDiscountAmount) => priceAfterCoupon({ ...line, couponDiscountAmount }))).toEqual([
    '33.33',
    '',
    '',
  ])
})
