import { describe, expect, it } from 'vitest'
import type { CartLine, LogisticsConfig, MaterialSale, ReceiveAddress } from '@/common/api/mall'
import type { LifeStore } from '@/common/api/purchase'
import { type Group, type StoreInfo, groupsOfCart, groupsOfProduct, withLinesOf, withStores } from './groups'
import { computeBusinessPostageAmount, isSupportAddress } from './postage'
import { type Draft, priceOrder, refusalOf } from './pricing'
import { redemptionOf, shopOrderOf } from './requests'

const ZHUHAI = { id: 9, provinceCode: '440000', cityCode: '440400' } as ReceiveAddress
const BY_COUNT: LogisticsConfig = {
  payType: 1,
  startGoodsNumber: 1,
  startAmount: 10,
  addGoodsNumber: 2,
  addAmount: 5,
  freeAdminCodes: ['820000'],
  payAdminCodes: ['440000'],
}

describe('postage', () => {
  it.each<[string, number[], Partial<LogisticsConfig>, string]>([
    ['4 pieces', [4], {}, '20.00'],
    ['two lines, each with its start charge', [1, 3], {}, '25.00'],
    ['no size of further blocks', [4], { addGoodsNumber: 0 }, '10.00'],
    ['no further blocks at all', [4], { addGoodsNumber: undefined }, '10.00'],
    ['cents', [7], { startAmount: 0.1, addAmount: 1.1 }, '3.40'],
    ['a free city in a charged province', [4], { freeAdminCodes: ['440400'] }, '0.00'],
    ['a region in no list', [4], { payAdminCodes: undefined }, '0.00'],
    ['another way of charging', [4], { payType: 2 }, '0.00'],
  ])('%s', (_, quantities, changes, postage) => {
    const lines = quantities.map((quantity) => ({ quantity, logisticsConfig: { ...BY_COUNT, ...changes } }))
    expect(computeBusinessPostageAmount(lines, { address: ZHUHAI, goodsValue: '120.00' })).toBe(postage)
  })

  it.each([
    [1, 100, '100.00', '0.00'],
    [1, 100, '99.99', '10.00'],
    [1, undefined, '0.00', '0.00'],
    [0, 100, '120.00', '10.00'],
  ])('flag %s, free from %s, goods worth %s: %s', (freePostageFlag, freePostageThreshold, goodsValue, postage) => {
    const terms = { address: ZHUHAI, goodsValue, config: { businessId: 1, freePostageFlag, freePostageThreshold } }
    expect(computeBusinessPostageAmount([{ quantity: 1, logisticsConfig: BY_COUNT }], terms)).toBe(postage)
  })

  it.each([
    [1, BY_COUNT, ZHUHAI, true],
    [3, BY_COUNT, { provinceCode: '820000', cityCode: '' }, true],
    ['2', BY_COUNT, ZHUHAI, false],
    [1, undefined, ZHUHAI, false],
    [1, { ...BY_COUNT, payAdminCodes: [''] }, { provinceCode: '460000', cityCode: '' }, false],
  ])('deliverability, case %#', (deliveryType, logisticsConfig, address, isSupported) =>
    expect(isSupportAddress({ deliveryType, logisticsConfig }, address)).toBe(isSupported),
  )
})

const line = (id: number, salePrice: number, quantity: number, deliveryType: number, more: object = {}) =>
  ({
    id,
    salePrice,
    quantity: String(quantity),
    deliveryType,
    totalAmount: salePrice * quantity,
    checkedStatus: 1,
    saleStatus: '4',
    materialLogisticsConfig: { ...BY_COUNT, addGoodsNumber: 1 },
    ...more,
  }) as CartLine

function cart(...merchants: CartLine[][]) {
  const rows = merchants.map((cartGoodsList, at) => ({ businessId: 'ABC'[at]!, businessName: '', cartGoodsList }))
  return groupsOfCart(rows, ['1', '2', '3'])
}

const priced = (groups: Group[], more: Partial<Draft> = {}) =>
  priceOrder({ kind: 'cart', groups, businessConfigs: [], address: ZHUHAI, ...more })

describe('from the cart', () => {
  const twoMerchants = cart([line(1, 30, 2, 3, { afterCouponAmount: '55.00' }), line(2, 10, 1, 2)], [line(3, 80, 3, 1)])

  it('puts the mailed merchant first and adds up what the back end priced', () => {
    const order = priced(twoMerchants)
    expect(order).toMatchObject({ orderTotalAmount: '310.00', payTotalAmount: '325.00', totalNum: 6 })
    expect(shopOrderOf(order)).toMatchObject({
      receiveAddressId: 9,
      orderAmount: '305.00',
      businessParamList: [
        { businessId: 'B', expressType: 1, postageAmount: '20.00', orderAmount: 240 },
        { businessId: 'A', expressType: 2, deliveryType: 2, postageAmount: '0.00', orderAmount: 65 },
      ],
    })
  })

  it('leaves out what is not asked for, not ticked or not on sale', () => {
    const gone = [line(4, 1, 1, 1), line(1, 1, 1, 1, { checkedStatus: 0 }), line(2, 1, 1, 1, { saleStatus: 5 })]
    expect(cart(gone, [line(3, 1, 1, 1)]).map(({ businessId }) => businessId)).toEqual(['B'])
  })

  it('hands pick-up-only goods over once the mail-only ones have gone', () => {
    const before = cart([line(1, 1, 1, 1), line(2, 1, 1, 2)])
    expect(before).toMatchObject([{ expressType: 1 }])
    expect(withLinesOf(cart([line(2, 1, 1, 2)]), before)).toMatchObject([{ expressType: 2, lines: [{ id: 2 }] }])
  })

  it('goes on mailing goods that allow both ways once the mail-only ones have gone', () => {
    const both = { ...line(2, 1, 1, 3) }
    const before = cart([line(1, 1, 1, 1), both])
    expect(before).toMatchObject([{ expressType: 1 }])
    expect(withLinesOf(cart([both]), before)).toMatchObject([{ deliveryType: 3, expressType: 1 }])
  })

  it.each<[string, Group[], Partial<Draft>, string | undefined]>([
    ['no goods', [], {}, 'mall.shopCart.selectProduct'],
    ['no address', twoMerchants, { address: undefined }, 'mall.order.selectAddress'],
    ['too far', twoMerchants, { address: { ...ZHUHAI, provinceCode: '460000' } }, 'mall.order.notDeliveryTip2'],
    ['mail-only with pick-up-only', cart([line(1, 1, 1, 1), line(2, 1, 1, 2)]), {}, 'mall.order.notDeliveryTip2'],
    ['no consignee', twoMerchants, {}, 'mall.order.consigneeInfoTip'],
    ['a pick-up needs no address', [{ ...twoMerchants[0]!, spUserName: '陳' }], { address: undefined }, undefined],
  ])('%s', (_, groups, more, refusal) => {
    expect(refusalOf(priced(groups, more), false)).toBe(refusal)
    expect(refusalOf(priced(groups, more), true)).toBe('mall.order.calculatTip')
  })
})

describe('one product', () => {
  function product(quantity: unknown, more: object = {}, specId = 11) {
    const sku = { id: '11', status: 0, salePrice: 19.9, stock: '5', points: 500, exchangePrice: 9.9 }
    const materialSpecsGoodsList = [sku, { ...sku, id: 13, status: 1 }]
    const sale = { id: 1, businessId: 'A', deliveryType: 1, logisticsConfig: BY_COUNT, materialSpecsGoodsList, ...more }
    return groupsOfProduct(sale as MaterialSale, { specId, quantity: quantity as number })
  }

  it.each([
    [3, 0, '59.70', '74.70'],
    [3, '5.00', '54.70', '69.70'],
    [1, 19.85, '0.10', '10.10'],
    [1, 50, '0.10', '10.10'],
  ])('%s pieces less %s', (quantity, discountAmount, orderDiscountAmount, payTotalAmount) =>
    expect(priced(product(quantity), { kind: 'buyNow', coupon: { id: 1, discountAmount } })).toMatchObject({
      orderDiscountAmount,
      payTotalAmount,
    }),
  )

  it('is mailed free by its value before the coupon', () => {
    const businessConfigs = [{ businessId: 'A', freePostageFlag: 1, freePostageThreshold: 59.7 }]
    const order = priced(product(3), { kind: 'buyNow', businessConfigs, coupon: { id: 1, discountAmount: 20 } })
    expect(order.payTotalAmount).toBe('39.70')
  })

  it.each([
    [undefined, 1],
    [-2, 1],
    ['2.5', 2],
    [99, 5],
  ])('takes a quantity of %s as %s', (wished, quantity) =>
    expect(product(wished)[0]!.lines[0]!.quantity).toBe(quantity),
  )

  it.each<[number, StoreInfo | undefined, object]>([
    [3, { A: { id: 51, storeName: '新馬路店' } as LifeStore }, { expressType: 2, spStoreName: '新馬路店' }],
    [3, { A: undefined }, { expressType: 1 }],
    [3, undefined, { expressType: 2, selfPickupStoreId: '' }],
    [2, { A: undefined }, { expressType: 2 }],
  ])('that can come by way %s, with the stores %j, begins as %j', (deliveryType, stores, begun) =>
    expect(withStores(product(1, { deliveryType }), stores)).toMatchObject([begun]),
  )

  it('is nothing without its SKU', () => expect(product(1, {}, 12)).toEqual([]))

  it.each([
    [{ exchangeType: 1, deliveryType: 3 }, '0.00', ''],
    [{ exchangeType: 1 }, '10.00', 9],
    [{ exchangeType: '2' }, '19.90', 9],
  ])('for points, %j, leaves %s to pay', (more, payTotalAmount, receiveAddressId) => {
    const order = priced(product(1, more), { kind: 'points' })
    expect(order.payTotalAmount).toBe(payTotalAmount)
    expect(redemptionOf(order).materialSaleOrderParam).toMatchObject({ payPoints: 500, receiveAddressId })
  })
})
