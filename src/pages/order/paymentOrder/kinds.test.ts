import { describe, expect, it, vi } from 'vitest'
import { request } from '@/common/request'
import { kindOf } from './kinds'
import { readQuery } from './query'

vi.mock('@/common/request', async (original) => ({ ...(await original<object>()), request: vi.fn() }))

const chosen = { payType: 1, returnUrl: 'quvano://', orderId: '7' }
const kind = (orderType: string, more = {}) =>
  kindOf(readQuery({ query: { orderType, orderId: '7', ...more }, isFromOutside: false }))
const answer = (reply: object) => vi.mocked(request).mockReset().mockResolvedValue(reply)
const sent = () => vi.mocked(request).mock.lastCall![0]

it.each([
  ['HkMacao', { status: 0 }, 'unpaid'],
  ['HkMacao', { status: '10' }, 'paid'],
  ['HkMacao', { status: 20 }, 'closed'],
  ['HkMacao', { status: null }, 'unpaid'],
  ['HkMacao', { status: 40 }, 'unknown'],
  ['HkMacao', { status: 12 }, 'unknown'],
  ['ZORB', { status: 'CANCELED' }, 'closed'],
  ['ZORB', { status: 'DELIVERED' }, 'paid'],
  ['ZORB', { status: 'REFUNDED' }, 'unknown'],
  ['purchase', { orderStatus: 1, qrCodeFile: 'qr' }, 'unpaid'],
  ['purchase', { orderStatus: 90 }, 'closed'],
  ['purchase', { orderStatus: 9 }, 'paid'],
  ['purchase', { orderStatus: 50 }, 'unknown'],
  ['purchase', { orderStatus: 10, ticket: null }, 'issuing'],
  ['purchase', { orderStatus: 10, qrCodeFile: 'qr' }, 'paid'],
  ['purchase', { orderStatus: 10, ticket: [{ confirmCode: '81' }] }, 'paid'],
  ['Benefit', { payStatus: 1 }, 'unpaid'],
  ['Benefit', { payStatus: 2 }, 'paid'],
  ['Benefit', { payStatus: 3 }, 'unknown'],
  ['CHARTER', { orderStatus: -1 }, 'unknown'],
  ['CHARTER_SURCHARGE', { payStatus: 2 }, 'unknown'],
  ['POINTS_MALL', { payStatus: 2 }, 'unknown'],
  ['SHOP', { payStatus: 1, orderStatus: 90 }, 'paid'],
  ['CALL', { status: 145 }, 'unpaid'],
  ['CALL', { status: 155 }, 'unpaid'],
  ['CALL', { status: '150' }, 'paid'],
  ['CALL', { status: 152 }, 'unknown'],
  ['SHOP', { payStatus: '0', orderStatus: '90' }, 'closed'],
  ['constructor', { orderStatus: 60 }, 'paid'],
])('%s with %j is %s', async (orderType, data, standing) => {
  answer({ data })
  expect((await kind(orderType).check()).standing).toBe(standing)
})

it.each([
  ['CALL', '{"discountAmount":"40.00"}', { orderAmount: 50 }, { amount: 50 }],
  ['ONEWAY', '{"discountAmount":90,"discount":0}', { payAmount: 100 }, { amount: 100, couponAmount: undefined }],
  ['ONEWAY', '{"discountAmount":90,"discount":15}', { payAmount: 100 }, { amount: 85, couponAmount: 15 }],
  ['ONEWAY', '{"discount":15}', { payAmount: 85, userCouponAmount: 15 }, { amount: 85, couponAmount: 15 }],
  [
    'CHARTER',
    '{"discountAmount":90,"discount":10}',
    { payAmount: 96.7, userPayCouponId: 4, userPayCouponAmount: 3.3, userCouponAmount: 20 },
    { amount: 100, couponAmount: 20, boundCouponId: 4 },
  ],
  [
    'POINTS_MALL',
    'null',
    { totalAmount: 1.005, orderType: '3' },
    { amount: '1.01', subBusinessType: 'POINTS_MALL_SALE' },
  ],
])('reads the bill of %s with the coupon %s', async (orderType, couponInfo, data, bill) => {
  answer({ data })
  expect(await kind(orderType, { couponInfo }).check()).toMatchObject(bill)
})

describe('a corrected fare of 95 with a coupon that was worth 16', () => {
  const held = { id: 5, available: true, discountAmount: '19.00' }
  it.each([
    ['follows it', [{ ...held, id: 4 }, held], { amount: '76.00', couponAmount: '19.00' }, 5],
    ['is left out when it no longer fits', [{ ...held, available: false }], { amount: '95.00' }, undefined],
    ['is left out when it has gone', null, { amount: '95.00' }, undefined],
  ])('%s', async (_, coupons, bill, sentId) => {
    const taxi = kind('CALL', { couponInfo: '{"id":"5","amount":16,"discountAmount":"64.00"}' })
    answer({ code: 200, data: coupons })
    vi.mocked(request).mockResolvedValueOnce({ data: { status: 155, orderAmount: 95, orderNo: 'R1' } })
    const loaded = await taxi.load!()
    expect(loaded).toMatchObject({ standing: 'unpaid', ...bill })
    expect(sent().query).toMatchObject({ businessType: 'CALL', orderId: '7', orderNo: 'R1' })
    await taxi.request({ ...chosen, payCustomerCouponId: '' }, loaded)
    expect(sent().query).toMatchObject({ orderCustomerCouponId: sentId })
  })

  it('can’t be paid while its coupons don’t come: nobody pays more for a lost answer', async () => {
    const lost = { errMsg: 'request:fail timeout' }
    const order = { data: { status: 155, orderAmount: 95 } }
    const taxi = kind('CALL', { couponInfo: '{"id":5,"amount":16,"discountAmount":"64.00"}' })
    vi.mocked(request).mockReset().mockRejectedValue(lost)
    vi.mocked(request).mockResolvedValueOnce(order)
    await expect(taxi.load!()).rejects.toBe(lost)

    // Once the discount of this fare is known, later answers may get lost.
    vi.mocked(request)
      .mockResolvedValueOnce(order)
      .mockResolvedValueOnce({ code: 200, data: [held] })
    const known = await taxi.load!()
    vi.mocked(request).mockResolvedValueOnce(order)
    expect(await taxi.load!()).toEqual(known)
    expect(known).toMatchObject({ amount: '76.00', orderCouponId: 5 })
  })
})

describe('mall orders that are paid together', () => {
  it('are summed up line by line', async () => {
    const order = (line: object) => ({ id: 7, payStatus: 0, materialSaleOrderGoodsList: [line] })
    answer({
      rows: [
        order({ totalAmount: '10.00', postageAmount: 2, orderCouponAmount: 1, payCouponId: 3 }),
        order({ totalAmount: 5.5, postageAmount: null, orderCouponAmount: 0.5, payCouponId: 4 }),
      ],
    })
    expect(await kind('SHOP', { orderInfo: '{"batchId":9}' }).load!()).toMatchObject({
      amount: '16.00',
      boundCouponId: 4,
    })
    expect(sent().query).toEqual({ batchId: 9 })
  })

  it.each([
    ['the order is not among them', [{ id: 8, materialSaleOrderGoodsList: [{ totalAmount: 1 }] }]],
    ['one lacks its lines', [{ id: 7, materialSaleOrderGoodsList: null }]],
    ['there are none', null],
  ])('have no sum when %s', async (_, rows) => {
    answer({ rows })
    await expect(kind('SHOP', { orderInfo: '{"batchId":9}' }).load!()).rejects.not.toBeInstanceOf(Error)
  })

  it.each([undefined, '{', '{}'])('are not asked for with %s as their batch', async (orderInfo) => {
    answer({ rows: [{}] })
    await expect(kind('SHOP', { orderInfo }).load!()).rejects.toBeDefined()
    expect(request).not.toHaveBeenCalled()
  })
})

it.each([
  [
    'HkMacao',
    {
      searchId: '7',
      searchType: 1,
      search: 'quvano://',
      orderType: 'HkMacao',
      businessType: 'EXPRESS',
      payCustomerCouponId: '',
    },
  ],
  ['CALL', { ...chosen, orderType: 'CALL', businessType: 'CALL', orderCustomerCouponId: 5, payCustomerCouponId: '' }],
  [
    'TRANSFER',
    {
      ...chosen,
      orderType: 'CHARTER',
      businessType: 'TRAVEL_CHARTER',
      subBusinessType: 'TRANSFER',
      orderCustomerCouponId: 5,
    },
  ],
  ['CHARTER_SURCHARGE', { ...chosen, orderType: 'CHARTER_SURCHARGE' }],
  ['NEW_KIND', { ...chosen, orderType: 'NEW_KIND', payCustomerCouponId: '' }],
])('%s has its own pay request', async (orderType, query) => {
  answer({ data: {} })
  const choice = { payType: 1, returnUrl: 'quvano://', payCustomerCouponId: '' }
  await kind(orderType, { couponInfo: '{"id":5}' }).request(choice, { standing: 'unpaid', orderCouponId: 5 })
  expect(sent().query).toEqual(query)
})
