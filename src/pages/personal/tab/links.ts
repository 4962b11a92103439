import type { Id, Value } from '@/common/api/call'
import { getBaseUrl } from '@/common/env'
import { goWebview, signInUrl } from '@/common/opening/openPages'
import { MY_COUPONS, MY_PACKAGE_COUPONS } from '@/features/coupon/records'
import { navigateTo, pageUrl } from '@/shell/navigation'
import { useStore } from '@/store'

const PAGES = {
  userEdit: '/pages/personal/editUser/index',
  settingIndex: '/pages/personal/setting/index',
  couponIndex: MY_COUPONS,
  couponIndexType: MY_PACKAGE_COUPONS,
  couponCenter: '/pages/personal/coupon/center',
  inviteFriends: '/pages/personal/inviteFriends',
  senSelessPayment: '/pages/personal/senSelessPayment/senSelessPayment',
  setAddress: '/pages/personal/setAddress/setAddress',
  feedback: '/pages/personal/feedback/feedback',
  itinerary: '/pagesOrder/pages/order/itinerary/itinerary',
  activity: '/pagesStatic/pages/activity/index',
}
const SIGN_IN = signInUrl('/pages/personal/index')

/** Opens a page that needs an account. A guest signs in first, and comes back to the tab. */
export const goPage = (key: keyof typeof PAGES) => navigateTo(useStore().isLogin ? PAGES[key] : SIGN_IN)

const part = (value?: Value) => encodeURIComponent(value ?? '')
const openMemberPage = (path: string) => goWebview(`${getBaseUrl('member_url')}${path}`, true)

/** The web pages of the member service. Their titles are the same in every language. */
export const memberPages = {
  centre: () => openMemberPage('/pages/mall/member/index?appTitle=會員中心'),
  /** Without an id the page shows all benefits. */
  benefit: (level: Value, id?: Id) =>
    openMemberPage(`/pages/mall/benefit-detail/index?id=${part(id)}&memberLevel=${part(level)}&appTitle=權益詳情`),
  checkIn: () => openMemberPage('/pages/activityHome/index?appTitle=活動中心'),
  points: () => openMemberPage('/pages/mall/points-detail/index?appTitle=積分明細'),
  mall: () => openMemberPage('/pages/mall/shopMall/index?appTitle=福利商城'),
}

export const openMerchantShop = (roleType?: Value) =>
  goWebview(pageUrl(`${getBaseUrl('tolvik_doc_url')}/merchantShop`, { roleType }), true)
