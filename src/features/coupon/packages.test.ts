import { expect, it } from 'vitest'
import type { BenefitPackage } from '@/common/api/benefit'
import { couponNum, isOffered, lookOf, purchaseStep, savedAmount } from './packages'

const pack = (fields: object) => fields as BenefitPackage

it.each([
  // State, limit, number bought: the look, whether the offer opens, the result of "buy", and the same in the list.
  [1, -1, 99, 'available', true, 'buy', 'buy'],
  ['1', '-1', 3, 'available', true, 'buy', 'buy'],
  [1, '10', '9', 'available', true, 'buy', 'buy'],
  [1, 2, 2, 'atLimit', false, 'atLimit', 'atLimit'],
  [1, 0, null, 'atLimit', false, 'atLimit', 'atLimit'],
  [2, 2, 2, 'atLimit', false, 'atLimit', 'atLimit'],
  ['2', 2, 0, 'notOnSale', false, 'soldOut', 'soldOut'],
  [3, 2, 0, 'notOnSale', true, 'nothing', 'buy'],
])('state %s, limit %s, bought %s', (packageStatus, limitNumber, payCount, ...expected) => {
  const one = pack({ packageStatus, limitNumber, payCount })
  expect([lookOf(one), isOffered(one), purchaseStep(one), purchaseStep(one, true)]).toEqual(expected)
})

it('counts the coupons of all entries, and of none', () => {
  const entries = [1, '2', 2].map((couponNumber) => ({ couponNumber }))
  expect([entries, null].map((all) => couponNum(pack({ bizLifeBenefitPackageCoupons: all })))).toEqual([5, 0])
})

it('tells what is saved to the cent', () =>
  expect(savedAmount(pack({ originalPrice: 100, salePrice: '79.9' }))).toBe('20.10'))
