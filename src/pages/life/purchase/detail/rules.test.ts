import { afterEach, describe, expect, it, vi } from 'vitest'
import type { SaleDetail, SaleGoodsSpec } from '@/common/api/deals'
import type { DateStock } from '@/features/deal/days'
import { descriptionOf } from './description'
import { droppedSpot, firstSpot, isPastMedia } from './floating'
import { type Sale, closedDatesOf, firstSpecOf, marketOf, obstacleOf, submitParamOf } from './sale'

const SPEC: SaleGoodsSpec = {
  id: 11,
  flashSaleId: 5,
  goodsId: 21,
  appShowName: 'For two',
  hasStock: true,
  minPrice: 90,
  marketPrice: 120,
  tuesdayPrice: 90,
  fridayPrice: 99,
}
const BASE = { flashSaleName: 'Tea', saleName: 'Other', serviceNames: 'a,b', businessId: 61, saleStatus: 4 }

const sale = (marketType: string, detail: Partial<SaleDetail> = {}, spec: Partial<SaleGoodsSpec> = {}): Sale => ({
  market: marketOf(marketType)!,
  detail: { base: BASE, baseExtent: {}, goods: [], ...detail },
  spec: { ...SPEC, ...spec },
})

afterEach(() => void vi.useRealTimers())

it.each([
  ['flash', false, 5, 2, 'saleOut'],
  ['flash', true, 5, 2, 'down'],
  ['group', true, '0', 1, 'down'],
  ['flash', true, 4, '2', 'finish'],
  ['flash', true, 4, 0, 'will'],
  ['flash', true, 4, 1, undefined],
  ['booth', true, 4, 0, undefined],
])('a %s sale, stock %s, status %s, session %s: %s', (market, hasStock, saleStatus, boothStatus, obstacle) => {
  expect(obstacleOf(sale(market, { base: { ...BASE, saleStatus }, flash: { boothStatus } }, { hasStock }))).toBe(
    obstacle,
  )
})

it.each([
  [[false, true, true], 1],
  [[false, false], 0],
])('of packages with stock %j the one at %i is chosen', (stocks, id) => {
  const goods = stocks.map((hasStock, id) => ({ ...SPEC, id, hasStock }))
  expect(firstSpecOf(sale('group', { goods }).detail)?.id).toBe(id)
})

it.each([
  [{ excludeDateFlag: '1' }, 1],
  [{ canUse: 1 }, 1],
  [{ excludeDateFlag: '0', canUse: 0 }, 0],
])('closed dates with %j', (baseExtent, count) => {
  expect(
    closedDatesOf(sale('group', { baseExtent }, { excludeDates: [{ excludeDate: '2026-03-11', type: 1 }] })),
  ).toHaveLength(count)
})

describe('the hand-over', () => {
  it('has today’s price, and the market’s own name and id', () => {
    vi.useFakeTimers({ now: new Date('2026-03-10T12:00') })
    const baseExtent = { isNeedBook: 0, isLimitPurchase: '1', limitPurchaseValue: '3', contactsUser: 1 }
    expect(submitParamOf(sale('flash', { baseExtent }), { flashId: '72', coverImg: 'a.png' })).toEqual({
      ...{
        flashId: '72',
        orderType: 2,
        coverImg: 'a.png',
        name: 'Tea',
        serviceNames: 'a · b',
        businessId: 61,
        limitValue: 3,
      },
      ...{
        salePrice: 90,
        marketPrice: 120,
        appShowName: 'For two',
        saleGoodsId: 11,
        goodsId: 21,
        saleId: 5,
        isNeedBook: 0,
        contactsUser: 1,
      },
    })
  })

  it('has the chosen day’s price, and no limit that isn’t switched on', () => {
    const visit = { day: { stockDate: '2026-03-13' } as DateStock, storeId: '53', storeName: 'Taipa', useTime: 'noon' }
    const param = submitParamOf(sale('booth', { baseExtent: { limitPurchaseValue: 3 } }), { visit })
    expect(param).toMatchObject({
      flashId: '',
      orderType: 3,
      salePrice: 99,
      day: '2026-03-13',
      storeId: '53',
      storeName: 'Taipa',
      useTime: 'noon',
      limitValue: undefined,
    })
  })
})

it.each([
  ['50% off', /^50% off$/],
  [encodeURI('<P>茶</P><pre>a</pre>'), /^<p style="display: flex;[^>]*>茶<\/P><pre>a/],
  ['<IMG src="a%2Fb.png">', /^<img style="width:100%;[^>]* src="a%2Fb.png">$/],
  ['<iframe src="a.mp4"></iframe>', /^<video [^>]*muted[^>]* src="a.mp4"><\/video>$/],
  [null, /^$/],
])('a description of %s', (text, html) => expect(descriptionOf(text)).toMatch(html))

it('the small video comes past the media, and goes to the edge where the finger is', () => {
  const phone = { windowWidth: 375, windowHeight: 667 }
  expect([isPastMedia(295, phone), isPastMedia(296, phone)]).toEqual([false, true])
  expect(firstSpot(phone)).toEqual({ x: 270, y: 200 })
  expect(droppedSpot(-40, 187, phone)).toEqual({ x: 5, y: -40 })
  expect(droppedSpot(0, 187.5, phone).x).toBe(270)
})
