import { describe, expect, test } from 'vitest'
import { type Offer, buttonOf, countdownOf, distanceOf, phaseOf, priceOf, soldOf } from './card'
import type { SaleRow } from './saleRows'

const row = (fields: Partial<SaleRow> = {}): SaleRow => ({
  id: 1,
  salePrice: 168,
  marketPrice: 238,
  hasStock: true,
  usableCouponFlag: 1,
  showSaleNumber: 256,
  countedAt: 0,
  ...fields,
})
const secret = { isStartBack: true, startBackTime: 90_000, isPreheat: 1, preheatPriceFlag: 0 }
const ending = { isEndBack: true, endBackTime: 60_000 }

/** The contents of a card: colour of the price, countdown, price, sold count, and the button. */
function told({ boothStatus, marketType = 'group', ...fields }: Partial<SaleRow & Offer>) {
  const offer: Offer = { row: row(fields), marketType, boothStatus }
  const button = buttonOf(offer)
  return [
    phaseOf(offer),
    countdownOf(offer)?.kind,
    priceOf(offer.row),
    soldOf(offer.row, ''),
    button?.lines.map((line) => line.split('.').at(-1)).join(' '),
  ]
}

test.each<[string, Partial<SaleRow & Offer>, unknown[]]>([
  ['on sale', {}, ['selling', undefined, 168, '200+', 'coupon purchase']],
  ['without a coupon', { usableCouponFlag: '0' }, ['selling', undefined, 168, '200+', 'immediate']],
  ['announced, with a secret price', secret, ['selling', 'start', '??', null, 'willStart']],
  ['announced', { ...secret, preheatPriceFlag: 1 }, ['selling', 'start', 168, null, 'willStart']],
  ['about to end', ending, ['selling', 'end', 168, '200+', 'coupon purchase']],
  ['about to begin and to end', { ...secret, ...ending }, ['selling', 'end', '??', '200+', 'coupon purchase']],
  ['sold out before it begins', { ...secret, hasStock: false }, ['over', 'start', '??', null, 'saleOut']],
  [
    'in a flash sale to come',
    { marketType: 'flash', boothStatus: 0, ...ending },
    ['soon', undefined, 168, '200+', 'willStart'],
  ],
  ['in a flash sale', { marketType: 'flash', boothStatus: 1 }, ['selling', undefined, 168, '200+', undefined]],
  [
    'in a flash sale that is over',
    { marketType: 'flash', boothStatus: 2 },
    ['over', undefined, 168, '200+', undefined],
  ],
])('a deal %s', (_case, fields, expected) => {
  expect(told(fields)).toEqual(expected)
})

describe('figures', () => {
  test.each([
    [undefined, ''],
    [0, ''],
    [999, '999m'],
    [1000, '1.0km'],
    [2500, '2.5km'],
  ])('%s metres read "%s"', (distance, text) => {
    expect(distanceOf(row({ distance }))).toBe(text)
  })

  test.each([
    [undefined, '', 0],
    [256, 1, 256],
    [256, '1', 256],
    [19_999, '2', '2.0万+'],
  ])('%s sold, shown as %j, read "%s"', (showSaleNumber, type, text) => {
    expect(soldOf(row({ showSaleNumber }), type)).toBe(text)
  })
})
