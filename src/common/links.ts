import { navigateTo, pageUrl, switchTab } from '@/shell/navigation'
import { homePath } from '@/shell/routes'
import { storedToken } from './token'
import { getUrlParams } from './util/address'

const CASHIER = 'pages/order/paymentOrder'

/** What stands between "quvano://" and the query, and the page that it opens. */
const LINK_PAGES: Record<string, string> = {
  goodDetails: '/pages/life/purchase/detail',
  boothDetails: '/pages/life/purchase/boothList',
  [CASHIER]: `/${CASHIER}`,
}

const PRODUCT = '/pagesMall/pages/product/detail'

function pageOf(host: string, { shareType, marketType }: Record<string, string>) {
  // The mall shares its products by the deals' word, without a kind of deal.
  if (host === 'goodDetails' && shareType === host && !marketType) return PRODUCT
  return Object.hasOwn(LINK_PAGES, host) ? LINK_PAGES[host] : undefined
}

/** Opens what a link of the app's own scheme names. Any other app, and any web page, can write one. */
export function openLink(link: string): void {
  const host = link.split('//')[1]?.split('?')[0]
  // A driver app's payment link brings its own sign-in.
  if (!host || (!storedToken() && host !== CASHIER)) return
  const query = getUrlParams(link)
  const page = pageOf(host, query)
  void (page ? navigateTo(pageUrl(page, query), true) : switchTab(homePath))
}
