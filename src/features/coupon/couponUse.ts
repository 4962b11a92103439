import { getBaseUrl } from '@/common/env'
import { goWebview } from '@/common/opening/openPages'
import { currentPage, navigateTo, switchTab } from '@/shell/navigation'
import { homePath } from '@/shell/routes'
import { useStore } from '@/store'

/** The pages on which the coupons of a business are used. */
const BUSINESS_PAGES: Record<string, string> = {
  CALL: '/pages/travel/macao',
  EXPRESS: '/pages/HkMacao/index',
  SALE: '/pages/life/business/purchase',
  SHOP: '/pagesMall/pages/product/index',
}

const TOUR = '/pages/home/index?appTitle=旅遊包車'
/** The charter service's own pages, by the coupon's sub-businesses. */
const CHARTER_PAGES: Record<string, string> = {
  TRANSFER: '/pages/transferHome/index?appTitle=接送機',
  CROSSBORDER: '/pages/crossBorderHome/index?appTitle=跨境包車',
  ONEWAY: TOUR,
  CHARTER: TOUR,
  'ONEWAY,CHARTER': TOUR,
  'CHARTER,ONEWAY': TOUR,
}

const find = (pages: Record<string, string>, code = '') => (Object.hasOwn(pages, code) ? pages[code] : undefined)

/** Opens the page where a coupon can be used, or the home tab if there are many or the page is unknown. */
export async function goCouponUsePage(businessCode: string, subCode?: string): Promise<void> {
  const page = find(BUSINESS_PAGES, businessCode)
  const charterPage = businessCode === 'TRAVEL_CHARTER' && find(CHARTER_PAGES, subCode)
  const { kesteIndex } = useStore().thirdAppPath
  if (page) await navigateTo(page)
  else if (charterPage) await goWebview(`${getBaseUrl('travel_url')}${charterPage}`, true)
  else if (businessCode === 'KESTO' && kesteIndex) await goWebview(kesteIndex, true)
  else if (currentPage().path !== homePath) await switchTab(homePath)
}
