import type { AppBusinessConfig } from '@/common/api/order'
import { factsOf } from '@/common/const/order'
import { getBaseUrl } from '@/common/env'
import { APP_PAGE } from '@/common/opening/openPages'
import { getUrlParams } from '@/common/text/address'
import { isListed } from '@/features/order/lists'
import type { LocaleCode } from '@/platform/locales'
import { type Query, pageUrl } from '@/shell/address'

/** A business in the tab bar and the chooser. */
export type BusinessTab = AppBusinessConfig & { index: number; name: string; badge?: number }
/**
 * A request by which another page opens the order tab: `type`, `businessCode`, `searchStatus`, `orderId`, `paySuccess`.
 */
export type OpeningRequest = Query

const NAMES = { 'zh-Hant': 'historyNameZhHant', 'zh-Hans': 'historyNameZhHans', en: 'historyNameEn' } as const

export const tabsOf = (businesses: AppBusinessConfig[], language: LocaleCode): BusinessTab[] =>
  businesses.map((business, index) => ({
    ...business,
    index,
    name: business[NAMES[language]] || business.historyNameZhHant,
    badge: business.remindNum,
  }))

/** The businesses with the numbers of a newer answer. A business that is missing there keeps its own. */
export const withCounts = (businesses: AppBusinessConfig[], newer: AppBusinessConfig[]) =>
  businesses.map((business) => {
    const { remindNum, remindNumMap } = newer.find((one) => one.businessCode === business.businessCode) ?? business
    return { ...business, remindNum, remindNumMap }
  })

export const withoutCounts = (businesses: AppBusinessConfig[]): AppBusinessConfig[] =>
  businesses.map((business) => ({ ...business, remindNum: undefined, remindNumMap: undefined }))

/** Whether the app itself draws the list of a link. All others are web pages. */
export const checkAppList = (link?: string | null) => !link || /^\/pages(Public|Order|Travel)?\//.test(link)

export const listTypeOf = (link?: string | null) => getUrlParams(link ?? '', 'type') ?? ''

/** Whether this release can show the list of a link. That of a new business may need a newer one. */
export const canShowList = (link?: string | null) =>
  checkAppList(link) ? isListed(listTypeOf(link)) : !APP_PAGE.test(link!)

/** The tab in a newer list that corresponds to `one`. A business may have several tabs. */
export function sameTab(tabs: BusinessTab[], one: BusinessTab) {
  const ofBusiness = tabs.filter((tab) => tab.businessCode === one.businessCode)
  return ofBusiness.find((tab) => tab.id === one.id) ?? ofBusiness[0]
}

/**
 * The tab that a request asks for. If the order tab is just loading, the kind of order decides first, otherwise the
 * business's code.
 */
export function askedTab(tabs: BusinessTab[], { type = '', businessCode }: OpeningRequest, isFirstLoad: boolean) {
  const byKind = tabs.findLast((tab) => tab.businessCode === factsOf(type).tab)
  const byCode = tabs.find((tab) => tab.businessCode === businessCode)
  return isFirstLoad ? (byKind ?? byCode) : (byCode ?? byKind)
}

/** The web page of the car charter that a request names. */
export function charterDetailUrl({ type = '', orderId, paySuccess = '' }: OpeningRequest): string | undefined {
  if (!factsOf(type).isCharter || !orderId) return undefined
  const query = { orderId, orderType: type, appTitle: '订单详情', orderStatus: paySuccess }
  return pageUrl(`${getBaseUrl('travel_url')}/pages/oderGoods/index`, query)
}
