import type { Value } from '@/common/api/call'
import { BUSINESS_MARKET_TYPE } from '@/common/const/life'
import { showSaleNumber } from '@/common/text/number'
import type { SaleRow } from './saleRows'

export type MarketType = (typeof BUSINESS_MARKET_TYPE)[keyof typeof BUSINESS_MARKET_TYPE]

/** The two forms of a deal card: a row, or a tile in two columns. */
export type StyleType = 'landscape' | 'portrait'

/**
 * A deal with the list that shows it. `boothStatus` is the state of the flash sale's session: 0 to come, 1 under way, 2
 * over.
 */
export type Offer = { row: SaleRow; marketType: MarketType; boothStatus?: number }

const TEXT = 'life.index.listItem.'
const FULL_COUNTS = 1
const KILOMETRE = 1000

const isFlash = ({ marketType }: Offer) => marketType === BUSINESS_MARKET_TYPE.flashSale
const hasStock = ({ row }: Offer) => Boolean(Number(row.hasStock ?? 0))
/** Whether to count down to the begin. If the end is near too, that one is counted down. */
const waitsForBegin = ({ isStartBack, isEndBack }: SaleRow) => Boolean(isStartBack && !isEndBack)

const PICTURES = { group: 'saleFileIdsUrl', booth: 'boothFileIdsUrl', flash: 'flashFileIdsUrl' } as const
export const pictureOf = ({ row, marketType }: Offer): string | undefined => row[PICTURES[marketType]]?.[0]

export const nameOf = ({ boothSaleName, saleName, flashSaleName }: SaleRow): string =>
  boothSaleName || saleName || flashSaleName || ''

/** The colour of the price. */
export function phaseOf(offer: Offer): 'selling' | 'soon' | 'over' {
  if (!hasStock(offer)) return 'over'
  if (!isFlash(offer)) return 'selling'
  return (['soon', 'selling', 'over'] as const)[offer.boothStatus ?? 1] ?? 'over'
}

/** The lines on the card's button, or nothing if the card has no button. */
export function buttonOf(offer: Offer): { phase: 'selling' | 'soon' | 'over'; lines: string[] } | null {
  const { row, boothStatus } = offer
  if (!hasStock(offer)) return { phase: 'over', lines: ['life.common.saleOut'] }
  const isSoon = isFlash(offer) ? boothStatus === 0 : waitsForBegin(row)
  if (isSoon) return { phase: 'soon', lines: [`${TEXT}willStart`] }
  if (isFlash(offer)) return null
  const hasCoupon = String(row.usableCouponFlag) !== '0'
  return { phase: 'selling', lines: hasCoupon ? [`${TEXT}coupon`, `${TEXT}purchase`] : [`${TEXT}immediate`] }
}

/** The card's countdown. A flash sale has none, since its session is counted down over the list. */
export function countdownOf(offer: Offer): { kind: 'start' | 'end'; deadline: number } | null {
  const { isStartBack, startBackTime = 0, isEndBack, endBackTime = 0, countedAt = Date.now() } = offer.row
  if (isFlash(offer) || !(isStartBack || isEndBack)) return null
  return isEndBack
    ? { kind: 'end', deadline: countedAt + endBackTime }
    : { kind: 'start', deadline: countedAt + startBackTime }
}

export function priceOf({ isPreheat, preheatPriceFlag, isStartBack, salePrice }: SaleRow): Value {
  const isSecret = Number(isPreheat) === 1 && String(preheatPriceFlag) === '0' && isStartBack
  return isSecret ? '??' : salePrice
}

/** The number of sold pieces; nothing before the sale begins. With `saleNumType` 1 the whole number shows. */
export function soldOf(row: SaleRow, saleNumType: Value): Value | null {
  if (waitsForBegin(row)) return null
  return Number(saleNumType) === FULL_COUNTS ? (row.showSaleNumber ?? '') : showSaleNumber(row.showSaleNumber ?? 0)
}

export function distanceOf({ distance }: { distance?: number }): string {
  if (!distance) return ''
  return distance < KILOMETRE ? `${distance}m` : `${(distance / KILOMETRE).toFixed(1)}km`
}
