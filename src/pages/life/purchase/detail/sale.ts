import type { Id } from '@/common/api/call'
import {
  type SaleDetail,
  type SaleGoodsSpec,
  type SaleStore,
  boothSaleInfo,
  flashSaleInfo,
  groupSaleInfo,
} from '@/common/api/deals'
import type { SaleGoodsExtent } from '@/common/api/purchase'
import { isOn } from '@/common/text/codes'
import { dateFormat } from '@/common/time/date'
import { type DateStock, getCustomPrice } from '@/features/deal/days'
import type { SubmitParam } from '@/features/deal/handOver'

const MARKETS = [
  { type: 'group', ask: groupSaleInfo, orderType: 1, nameField: 'saleName' },
  { type: 'flash', ask: flashSaleInfo, orderType: 2, nameField: 'flashSaleName' },
  { type: 'booth', ask: boothSaleInfo, orderType: 3, nameField: 'boothSaleName' },
] as const

export type Market = (typeof MARKETS)[number]
export const marketOf = (marketType?: string) => MARKETS.find(({ type }) => type === marketType)

/** A deal with the chosen package. */
export type Sale = { market: Market; detail: SaleDetail; spec: SaleGoodsSpec }

const listOf = (text?: string | null) => (text ? text.split(',') : [])

export const nameOf = (market: Market, { base }: SaleDetail) => base[market.nameField] ?? ''
export const servicesOf = ({ base }: SaleDetail) => listOf(base.serviceNames).join(' · ')
export const storeIdsOf = ({ base }: SaleDetail): Id[] => listOf(base.storeIds)
export const firstSpecOf = ({ goods }: SaleDetail) => goods.find(({ hasStock }) => hasStock) ?? goods[0]

export const slotsOf = ({ canUse, canUseTimes }: SaleGoodsExtent) => (isOn(canUse) ? listOf(canUseTimes) : [])

export const closedDatesOf = ({ detail: { baseExtent }, spec }: Sale) =>
  isOn(baseExtent.excludeDateFlag) || isOn(baseExtent.canUse) ? (spec.excludeDates ?? []) : []

/** The store with this id, or the first one if it is no longer there. */
export const storeAmong = (stores: readonly SaleStore[], id?: Id): SaleStore | undefined =>
  stores.find(({ storeId }) => String(storeId) === String(id)) ?? stores[0]

/** The reasons why a package can't be bought, by the keys of the texts for the button and the toast. */
export type Obstacle = 'saleOut' | 'down' | 'finish' | 'will'

export function obstacleOf({ market, detail, spec }: Sale): Obstacle | undefined {
  const session = market.type === 'flash' ? String(detail.flash?.boothStatus) : ''
  if (!spec.hasStock) return 'saleOut'
  if (['0', '5'].includes(String(detail.base.saleStatus))) return 'down'
  if (session === '2') return 'finish'
  return session === '0' ? 'will' : undefined
}

/** The passenger's choices for a deal with a day of use. */
export type Visit = { day: DateStock; storeId?: Id; storeName?: string; useTime?: string }

export function submitParamOf(
  { market, detail, spec }: Sale,
  { flashId = '', coverImg, visit }: { flashId?: Id; coverImg?: string; visit?: Visit },
): SubmitParam {
  const { isNeedBook, contactsEmail, contactsCard, contactsUser, isLimitPurchase, limitPurchaseValue } =
    detail.baseExtent
  return {
    flashId,
    orderType: market.orderType,
    coverImg,
    name: nameOf(market, detail) || undefined,
    serviceNames: servicesOf(detail),
    businessId: detail.base.businessId,
    limitValue: isOn(isLimitPurchase) ? Number(limitPurchaseValue) : undefined,
    salePrice: getCustomPrice(spec, visit?.day.stockDate ?? dateFormat()),
    appShowName: spec.appShowName,
    saleGoodsId: spec.id,
    marketPrice: spec.marketPrice,
    goodsId: spec.goodsId,
    saleId: spec.saleId || spec.flashSaleId || spec.boothSaleId || '',
    isNeedBook,
    contactsEmail,
    contactsCard,
    contactsUser,
    ...(visit && {
      day: visit.day.stockDate,
      storeId: visit.storeId,
      storeName: visit.storeName,
      useTime: visit.useTime,
    }),
  }
}
