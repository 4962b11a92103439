import dayjs from 'dayjs'
import type { MaterialSpecsGoods } from '../../src/common/api/mall'
import { now } from '../clock'
import { addPoints, gold, level as membership, pointsOf } from '../membership/points'
import type { Customer } from '../passengers'
import { slice } from '../world'
import { type Sku, stockOf } from './catalogue'

const PERIODS = [undefined, 'day', 'week', 'month', 'year'] as const
const GOLD = Number(gold.membershipLevel)
const currentLevel = () => Number(membership.value()?.membershipLevel ?? 0)
const redemptions = slice('mallRedemptions', () => [] as { customerId: number; skuId: number; at: number }[])

/** The price of one piece of a points SKU for this passenger. */
export function termsOf({ redemption }: Sku): { points: number; cash?: number } {
  const { points, cash } = (currentLevel() >= GOLD && redemption!.forGold) || redemption!
  return { points, cash }
}

function hasReachedLimit(sku: Sku, passenger: Customer) {
  const { cycle = 0, perCycle = Infinity, inAll = Infinity, redeemed = 0 } = sku.redemption!
  const own = redemptions().filter(({ customerId, skuId }) => customerId === passenger.id && skuId === sku.id)
  const period = PERIODS[cycle]
  const recent = own.filter(({ at }) => !period || dayjs(at).isSame(now(), period))
  return recent.length + redeemed >= perCycle || own.length >= inAll
}

/** `pointsMallSaleStatus`: 0 redeemable, 1 sold out, 2 a higher level, 3 limit reached, 4 too few points */
export function redemptionStatus(sku: Sku, passenger: Customer | null): 0 | 1 | 2 | 3 | 4 {
  if (stockOf(sku) <= 0) return 1
  if (!passenger) return 0
  if (currentLevel() < (sku.redemption!.level ?? 0)) return 2
  if (hasReachedLimit(sku, passenger)) return 3
  return pointsOf(passenger) < termsOf(sku).points ? 4 : 0
}

/** Takes the points and counts the piece towards the limits. The stock is taken as for any order. */
export function redeem(sku: Sku, passenger: Customer) {
  addPoints(passenger.id, -termsOf(sku).points)
  redemptions().push({ customerId: passenger.id, skuId: sku.id, at: now() })
}

/** Makes a cancelled redemption no longer count towards the limits. Its points go back by `addPoints`. */
export function forgetRedemption(skuId: unknown, customerId: number) {
  const at = redemptions().findLastIndex((one) => one.customerId === customerId && one.skuId === Number(skuId))
  if (at >= 0) redemptions().splice(at, 1)
}

/** The fields that only a points SKU has. */
export function shownRedemption(sku: Sku, passenger: Customer | null): Partial<MaterialSpecsGoods> {
  const { cycle, perCycle, inAll, level, forGold } = sku.redemption!
  const { points, cash } = termsOf(sku)
  const gainsByGold = (level || forGold) && currentLevel() < GOLD
  return {
    points,
    exchangePrice: cash,
    pointsMallSaleStatus: redemptionStatus(sku, passenger),
    exchangeCycle: cycle,
    exchangeCycleCount: perCycle,
    customerMaxExchange: inAll,
    ...(gainsByGold && {
      nextMembershipLevel: GOLD,
      nextMembershipLevelName: gold.membershipName,
      nextMembershipLevelNameZh: gold.membershipNameZh,
      nextMembershipLevelNameEn: gold.membershipNameEn,
      nextPoints: forGold?.points,
      nextExchangePrice: forGold?.cash,
    }),
  }
}
