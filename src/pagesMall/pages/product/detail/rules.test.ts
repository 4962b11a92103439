import { describe, expect, it, vi } from 'vitest'
import type { MaterialSale, MaterialSaleOrder } from '@/common/api/mall'
import type { Sku } from '@/features/mall/specs'
import { productOf, skuPictures, snapshotOf } from './product'
import { limitOf, obstacleOf, upgradeOf } from './redemption'

vi.mock('@/locale', async (original) => ({
  ...(await original<object>()),
  t: (key: string) => key.split('.').at(-1),
  locale: { value: 'en' },
}))

const sale = (fields: object) => ({ id: 7, saleName: 'Now', businessId: 1, ...fields }) as MaterialSale

describe('a product', () => {
  it('survives lists that are none, and reads counts that are texts', () => {
    const odd = { videoFileIdUrl: null, saleFileIdsUrl: null, goodsDetailUrl: 'x', labelNames: null, deliveryType: 9 }
    expect(
      productOf(sale({ ...odd, materialSpecsGoodsList: null, saleNumber: '250', changeThreshold: '3' })),
    ).toMatchObject({
      media: [],
      detailPictures: [],
      labels: [],
      ways: [],
      sold: 253,
      sharePicture: undefined,
    })
  })

  it('shares its share picture first, and shows a detail picture for an SKU without one', () => {
    const materialSpecsGoodsList = [{ status: 0, goodsFileIdUrl: ['a', 'b'] }, { status: 0 }]
    const product = productOf(
      sale({ shareUrl: ['s'], saleFileIdsUrl: ['p'], goodsDetailUrl: ['d'], materialSpecsGoodsList }),
    )
    expect([product.sharePicture, skuPictures(product)]).toEqual(['s', ['a', 'd']])
  })

  it('shows as a snapshot what was ordered, not what is sold now', () => {
    const now = sale({ videoFileIdUrl: ['v'], saleFileIdsUrl: ['p'], goodsDetailUrl: ['d'], deliveryType: 3 })
    const line = { id: 5, goodsName: 'Then', goodsSpecsName: 'Red;S', goodsFileIdsUrl: ['old'] }
    const order = { businessId: 2, expressType: '2', materialSaleOrderGoodsList: [line] } as MaterialSaleOrder
    for (const known of [now, null])
      expect(snapshotOf(known, order, '5')).toMatchObject({
        saleName: 'Then',
        businessId: 2,
        goodsSpecsName: 'Red, S',
        media: [{ url: 'old', type: 'image' }],
        detailPictures: [],
        ways: ['pickup'],
      })
    expect(snapshotOf(now, order, '6')).toBeUndefined()
  })
})

describe('points goods', () => {
  const gold = { nextMembershipLevel: 3, nextMembershipLevelNameEn: 'Gold', nextMembershipLevelName: '金卡' }

  it.each([
    [{ pointsMallSaleStatus: '0' }, 0, undefined],
    [{ pointsMallSaleStatus: 1 }, 0, 'exchanged'],
    [{ pointsMallSaleStatus: 2, ...gold }, 0, 'upgradeTo 「Gold」 afterExchange'],
    [{ pointsMallSaleStatus: 3, exchangeCycle: '2' }, 0, 'week pointLimit'],
    [{ pointsMallSaleStatus: 3, exchangeCycle: 0 }, 0, 'pointLimit'],
    [{ pointsMallSaleStatus: 3, exchangeCycle: 4 }, 0, 'pointLimit'],
    [{ pointsMallSaleStatus: 4, points: 500 }, 120, 'pointDiff 380 points'],
    [{ pointsMallSaleStatus: 4, points: 120 }, 45.5, 'pointDiff 74 points'],
    [{ pointsMallSaleStatus: null }, 0, 'pointNotExchangeTip'],
  ])('%j with %s points: %s', (sku, userPoints, expected) => {
    expect(obstacleOf(sku as Sku, userPoints)?.join(' ')).toBe(expected)
  })

  it.each([
    [{ ...gold, nextPoints: 400, nextExchangePrice: 9.9 }, 'upgrade 「Gold」 enjoy 400 points +MOP9.9 exchange'],
    [{ ...gold, nextPoints: 400, pointsMallSaleStatus: '2' }, undefined],
    [{ ...gold, nextPoints: '400', nextExchangePrice: '0.00' }, 'upgrade 「Gold」 enjoy 400 points exchange'],
    [{ nextPoints: 400 }, undefined],
  ])('%j advertises %s', (sku, expected) => {
    expect(upgradeOf(sku as Sku)?.join(' ')).toBe(expected)
  })

  it.each([
    [{ exchangeCycle: 0, exchangeCycleCount: 1 }, 'eachAccount limited 1 copies'],
    [
      { exchangeCycle: 4, exchangeCycleCount: 2, customerMaxExchange: 5 },
      'everyYear limited 2 copies， maximum 5 copies',
    ],
    [{ exchangeCycle: 1, customerMaxExchange: 5 }, 'maximum 5 copies'],
    [{ exchangeCycle: 1 }, ''],
    [{ exchangeCycle: '1', exchangeCycleCount: '0', customerMaxExchange: '0' }, ''],
  ])('%j is limited to "%s"', (sku, expected) => {
    expect(limitOf(sku as Sku).join(' ')).toBe(expected)
  })
})
