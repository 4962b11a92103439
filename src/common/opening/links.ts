import { navigateTo, pageUrl, switchTab } from '@/shell/navigation'
import { homePath } from '@/shell/routes'
import { getUrlParams } from '../text/address'
import { storedToken } from '../token'

const CASHIER = 'pages/order/paymentOrder'

/** The pages that links open, by the text between "quvano://" and the query. */
const LINK_PAGES: Record<string, string> = {
  goodDetails: '/pages/life/purchase/detail',
  boothDetails: '/pages/life/purchase/boothList',
  [CASHIER]: `/${CASHIER}`,
}

const PRODUCT = '/pagesMall/pages/product/detail'

function pageOf(host: string, { shareType, marketType }: Record<string, string>) {
  // The mall's links to its products use the word of the deals, but name no kind of deal.
  if (host === 'goodDetails' && shareType === host && !marketType) return PRODUCT
  return Object.hasOwn(LINK_PAGES, host) ? LINK_PAGES[host] : undefined
}

/** Opens the page that a "quvano://" link names. Any other app and any web page can write such a link. */
export function openLink(link: string): void {
  const host = link.split('//')[1]?.split('?')[0]
  // Without a sign-in only the payment link of a driver app works, since it brings its own.
  if (!host || (!storedToken() && host !== CASHIER)) return
  const query = getUrlParams(link)
  const page = pageOf(host, query)
  void (page ? navigateTo(pageUrl(page, query), true) : switchTab(homePath))
}
