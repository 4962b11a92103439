import { type AppBusinessConfig, isKestoLine } from '@/common/api/order'
import type { SiteResult } from '@/features/travel/records'
import type { LocaleCode } from '@/platform/locales'
import { pageUrl } from '@/shell/address'

/** A service in the grid. */
export type Service = AppBusinessConfig & { index: number; name: string }
/** A page of the grid with its services. */
export type ServicePage = { child: Service[] }

const NAMES = { 'zh-Hant': 'indexNameZhHant', 'zh-Hans': 'indexNameZhHans', en: 'indexNameEn' } as const
/** The number of large icons that fit into one page. */
const LARGE = 8
const DENSE_PAGE = 10
/** The page under which the ordinary-taxi service keeps its orders. */
const KESTO_ORDERS = 'pagesTravel/pages/itinerary/Index'
const TWIN_MAP = '/pages/travel/macao'

const isWeb = (link: string) => link.startsWith('http')

export const toServices = (rows: readonly AppBusinessConfig[], language: LocaleCode): Service[] =>
  rows.map((row, index) => ({
    ...row,
    index,
    indexLink: row.indexLink ?? '',
    name: row[NAMES[language]] || row.indexNameZhHant,
  }))

export function toPages(services: readonly Service[]): ServicePage[] {
  if (services.length <= LARGE) return services.length > 0 ? [{ child: [...services] }] : []
  return Array.from({ length: Math.ceil(services.length / DENSE_PAGE) }, (_, page) => ({
    child: services.slice(page * DENSE_PAGE, (page + 1) * DENSE_PAGE),
  }))
}

/**
 * The layout of the grid. With many services the icons are small, five in a row. Five large ones still fit side by
 * side.
 */
export function gridOf(pages: readonly ServicePage[]): { isDense: boolean; columns: 4 | 5 } {
  const count = pages.reduce((sum, { child }) => sum + child.length, 0)
  const isDense = count > LARGE
  return { isDense, columns: isDense || count === 5 ? 5 : 4 }
}

/** The address of a service. Web pages get their title in it, and the second taxi map the pin. */
export function linkOf({ indexLink, name }: Pick<Service, 'indexLink' | 'name'>, pin: SiteResult | null): string {
  const link = isWeb(indexLink) ? pageUrl(indexLink, { appTitle: name }) : indexLink
  return pin && link.includes(TWIN_MAP) ? pageUrl(link, { ...pin.location, pin }) : link
}

/** The web pages that show an order, by the business's code. */
export function orderPages(services: readonly Service[]): Record<string, string> {
  return Object.fromEntries(
    services
      .filter(({ indexLink }) => isWeb(indexLink))
      .map(({ businessCode, orderDetailUrl }) => [businessCode, orderDetailUrl ?? '']),
  )
}

export function kestoOf(services: readonly Service[]): { isOpen: boolean; url: string; detailUrl: string } {
  const kesto = services.find(isKestoLine)
  if (!kesto) return { isOpen: false, url: '', detailUrl: '' }
  const base = kesto.indexLink.endsWith('/') ? kesto.indexLink : `${kesto.indexLink}/`
  return { isOpen: true, url: kesto.indexLink, detailUrl: kesto.orderDetailUrl || base + KESTO_ORDERS }
}
