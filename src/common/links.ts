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

/** Opens what a link of the app's own scheme names. Any other app, and any web page, can write one. */
export function openLink(link: string): void {
  const host = link.split('//')[1]?.split('?')[0]
  // A driver app's payment link brings its own sign-in.
  if (!host || (!storedToken() && host !== CASHIER)) return
  const page = Object.hasOwn(LINK_PAGES, host) && LINK_PAGES[host]
  void (page ? navigateTo(pageUrl(page, getUrlParams(link)), true) : switchTab(homePath))
}
