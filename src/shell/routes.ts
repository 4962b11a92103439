/** The look of a page's window. A field that a page leaves out comes from the app's own window style. */
export type WindowStyle = {
  /** The key of a text between percent signs, a fixed text, or an empty one. */
  navigationBarTitleText?: string
  /** The page draws its own bar. */
  navigationStyle?: 'custom'
  navigationBarBackgroundColor?: string
  navigationBarTextStyle?: 'black' | 'white'
  backgroundColor?: string
  background?: string
  enablePullDownRefresh?: boolean
  bounce?: 'none'
  /** The bar is clear over the top of the page and fills as the page scrolls. */
  transparentTitle?: 'auto'
  scrollIndicator?: 'none'
  disableScroll?: boolean
  animationType?: 'slide-in-bottom'
  animationDuration?: number
  softinputMode?: 'adjustResize'
  titleBar?: false | { buttons: { type: 'share'; float: 'right' }[] }
  subWindows?: PopupWindowRecord[]
}

export type PopupWindowRecord = {
  id: string
  path: string
  type?: 'popup'
  mask: string
  style: Record<string, string | number>
}

export type RouteRecord = {
  path: string
  meta?: {
    isQuit?: boolean
    isTabBar?: boolean
    isNativePage?: boolean
    /** The page's texts don't grow in large-font mode. */
    hasFixedFont?: boolean
  }
  window?: WindowStyle
}

const MASK = 'rgba(0,0,0,0)'
const idOf = (path: string) => path.slice(path.lastIndexOf('/') + 1)
const popup = (path: string, zindex?: number): PopupWindowRecord => ({
  id: idOf(path),
  path,
  type: 'popup',
  mask: MASK,
  style: { background: 'transparent', margin: 'auto', ...(zindex && { zindex }) },
})

const title = (name: string) => `%navigationBarTitleText.${name}%`

/** Every page of the app. Adverts, push messages and web pages name them by these paths. */
// prettier-ignore
export const routes: readonly RouteRecord[] = [
  { path: '/pages/index/index', meta: { isQuit: true, hasFixedFont: true }, window: { navigationStyle: 'custom', bounce: 'none' } },
  { path: '/pages/travel/index', meta: { isQuit: true, isTabBar: true, isNativePage: true, hasFixedFont: true }, window: { navigationStyle: 'custom', bounce: 'none', transparentTitle: 'auto', subWindows: [popup('/pages/travel/subWindow/bannerPopup'), popup('/pages/travel/subWindow/upgradePopup'), popup('/pages/travel/subWindow/noticePopup'), popup('/pages/travel/subWindow/pushPopup', 19999)] } },
  { path: '/pages/life/purchase/index', meta: { isQuit: true, isTabBar: true }, window: { navigationStyle: 'custom', enablePullDownRefresh: true, navigationBarBackgroundColor: '#FA5151' } },
  { path: '/pages/message/index', meta: { isQuit: true, isTabBar: true }, window: { navigationStyle: 'custom', enablePullDownRefresh: true, bounce: 'none' } },
  { path: '/pages/order/index', meta: { isQuit: true, isTabBar: true }, window: { navigationStyle: 'custom', enablePullDownRefresh: true, subWindows: [popup('/pages/order/subWindow/orderPopup')] } },
  { path: '/pages/personal/index', meta: { isQuit: true, isTabBar: true }, window: { navigationStyle: 'custom', bounce: 'none' } },
  { path: '/pages/login/index', window: { navigationStyle: 'custom', bounce: 'none' } },
  { path: '/pages/login/bindPhone', window: { navigationStyle: 'custom', bounce: 'none' } },
  { path: '/pages/login/wxPhoneLogin', window: { navigationStyle: 'custom' } },
  { path: '/pages/login/code', window: { navigationStyle: 'custom', bounce: 'none' } },
  { path: '/pages/login/selectAreaCode', window: { navigationBarTitleText: title('selectAreaCode') } },
  { path: '/pages/webview/webview', meta: { hasFixedFont: true } },
  { path: '/pages/outside/paymentOrder', window: { navigationBarTitleText: title('ousidePaymentOrder') } },
  { path: '/pages/outside/paySuccess', window: { navigationStyle: 'custom' } },
  { path: '/pages/outside/userInfo', window: { navigationStyle: 'custom', bounce: 'none', titleBar: false, background: 'transparent', disableScroll: true, animationType: 'slide-in-bottom', animationDuration: 300 } },
  { path: '/pages/travel/macao', meta: { isNativePage: true }, window: { navigationStyle: 'custom', transparentTitle: 'auto' } },
  { path: '/pages/travel/siteSelect/siteSelect', window: { navigationStyle: 'custom' } },
  { path: '/pages/travel/confirmCar/momentCar' },
  { path: '/pages/travel/confirmCar/vicariousCall', window: { navigationBarBackgroundColor: '#FFFBE0' } },
  { path: '/pages/travel/confirmCar/phonebook', window: { navigationBarTitleText: title('phonebook') } },
  { path: '/pages/travel/pickUp/flightInfo', window: { navigationBarTitleText: title('flightInfo') } },
  { path: '/pages/HkMacao/index', window: { navigationBarTitleText: title('HkMacaoIndex'), bounce: 'none' } },
  { path: '/pages/HkMacao/voteDate', window: { navigationBarTitleText: title('HkMacaoSelectShift'), bounce: 'none' } },
  { path: '/pages/HkMacao/submitOrder', window: { navigationBarTitleText: title('HkMacaoSubmitOrder'), bounce: 'none' } },
  { path: '/pages/HkMacao/toBePaid', window: { navigationBarTitleText: title('HkMacaoToBePaid'), bounce: 'none' } },
  { path: '/pages/HkMacao/guide', window: { bounce: 'none' } },
  { path: '/pages/order/orderList', window: { navigationBarTitleText: title('orderList'), enablePullDownRefresh: true } },
  { path: '/pages/order/history', window: { navigationBarTitleText: title('historyOrder'), enablePullDownRefresh: true } },
  { path: '/pages/order/paymentOrder', window: { navigationBarTitleText: title('paymentOrder'), navigationStyle: 'custom', bounce: 'none' } },
  { path: '/pages/order/call/callDetails', meta: { isNativePage: true }, window: { navigationStyle: 'custom' } },
  { path: '/pages/mapTest', meta: { isNativePage: true, hasFixedFont: true }, window: { navigationStyle: 'custom' } },
  { path: '/pages/order/call/cancellationOrder', window: { navigationBarTitleText: title('cancellationOrder') } },
  { path: '/pages/order/charteredBus/orderDetails', window: { navigationStyle: 'custom' } },
  { path: '/pages/order/charteredBus/ToBeSubmitted', window: { navigationStyle: 'custom' } },
  { path: '/pages/order/general/expressLine', window: { navigationBarTitleText: title('orderDetails'), bounce: 'none' } },
  { path: '/pages/order/groupPurchase/groupPurchase', window: { navigationBarTitleText: title('orderDetails') } },
  { path: '/pages/order/groupPurchase/applyForRefund', window: { navigationBarTitleText: title('applyForRefund') } },
  { path: '/pages/order/groupPurchase/reservation', window: { navigationBarTitleText: title('reservation2') } },
  { path: '/pages/order/groupPurchase/selectUsageDate', window: { navigationBarTitleText: title('book') } },
  { path: '/pages/order/groupPurchase/storeList', window: { navigationBarTitleText: title('storeList') } },
  { path: '/pages/order/zorb/detail', window: { navigationBarTitleText: title('orderDetails'), navigationBarBackgroundColor: '#343a4a', navigationBarTextStyle: 'white' } },
  { path: '/pages/message/messageList', window: { bounce: 'none' } },
  { path: '/pages/message/messageDetails', window: { navigationStyle: 'custom' } },
  { path: '/pages/personal/setting/index', window: { navigationBarTitleText: title('setting'), bounce: 'none' } },
  { path: '/pages/personal/setting/about', window: { navigationBarTitleText: title('about'), bounce: 'none' } },
  { path: '/pages/personal/setting/accountAndSecurity/accountAndSecurity', meta: { hasFixedFont: true }, window: { navigationBarTitleText: title('accountAndSecurity'), bounce: 'none' } },
  { path: '/pages/personal/setting/accountAndSecurity/cancelAccount', meta: { hasFixedFont: true }, window: { navigationBarTitleText: title('cancelAccount'), navigationStyle: 'custom' } },
  { path: '/pages/personal/setting/accountAndSecurity/thirdAppBind', meta: { hasFixedFont: true }, window: { navigationBarTitleText: title('thirdAppBind'), bounce: 'none' } },
  { path: '/pages/personal/editUser/index', window: { navigationBarTitleText: title('editUser'), bounce: 'none' } },
  { path: '/pages/personal/editPhone/index', meta: { hasFixedFont: true }, window: { navigationBarTitleText: title('editPhone'), navigationStyle: 'custom', bounce: 'none' } },
  { path: '/pages/personal/editName/index', meta: { hasFixedFont: true }, window: { navigationBarTitleText: title('editName'), bounce: 'none' } },
  { path: '/pages/personal/feedback/feedback', window: { navigationStyle: 'custom', bounce: 'none' } },
  { path: '/pages/personal/feedback/historicalFeedback', window: { navigationBarTitleText: title('historicalFeedback'), bounce: 'none' } },
  { path: '/pages/personal/coupon/index', window: { navigationBarTitleText: title('coupon'), enablePullDownRefresh: true, bounce: 'none' } },
  { path: '/pages/personal/coupon/detail', window: { navigationBarTitleText: title('couponDescript') } },
  { path: '/pages/personal/coupon/history', window: { navigationBarTitleText: title('couponHistory'), enablePullDownRefresh: true } },
  { path: '/pages/personal/coupon/center', window: { navigationBarTitleText: title('couponCenter'), navigationStyle: 'custom', bounce: 'none' } },
  { path: '/pages/personal/setAddress/setAddress', window: { navigationBarTitleText: title('setAddress'), bounce: 'none' } },
  { path: '/pages/personal/addAddress/addAddress', window: { navigationBarTitleText: title('addAddress'), navigationStyle: 'custom', bounce: 'none' } },
  { path: '/pages/personal/senSelessPayment/senSelessPayment', window: { navigationBarTitleText: title('senSelessPayment'), bounce: 'none' } },
  { path: '/pages/personal/inviteFriends', window: { navigationStyle: 'custom', bounce: 'none' } },
  { path: '/pages/life/business/purchase', window: { navigationStyle: 'custom', enablePullDownRefresh: true } },
  { path: '/pages/life/purchase/search', window: { navigationStyle: 'custom', backgroundColor: '#FFFFFF' } },
  { path: '/pages/life/purchase/list', window: { navigationStyle: 'custom', enablePullDownRefresh: true } },
  { path: '/pages/life/purchase/detail', window: { navigationBarTitleText: title('purchaseDetail'), bounce: 'none', transparentTitle: 'auto', titleBar: { buttons: [{ type: 'share', float: 'right' }] } } },
  { path: '/pages/life/purchase/videoDetail', meta: { isNativePage: true }, window: { navigationBarTitleText: title('purchaseDetail'), transparentTitle: 'auto' } },
  { path: '/pages/life/purchase/storeList', window: { navigationBarTitleText: title('purchaseStoreList') } },
  { path: '/pages/life/purchase/storeDetail', window: { navigationBarTitleText: title('purchaseStoreDetail'), bounce: 'none' } },
  { path: '/pages/life/purchase/boothList', window: { navigationBarTitleText: title('purchaseBoothList'), enablePullDownRefresh: true, titleBar: { buttons: [{ type: 'share', float: 'right' }] } } },
  { path: '/pages/life/purchase/businessDetail', window: { navigationStyle: 'custom' } },
  { path: '/pages/life/purchase/submitOrder', window: { navigationBarTitleText: title('purchaseSubmitOrder'), bounce: 'none' } },
  { path: '/pages/life/purchase/couponList', window: { navigationBarTitleText: title('purchaseSelectCoupon'), enablePullDownRefresh: true } },
  { path: '/pagesStatic/pages/placeholder' },
  { path: '/pagesStatic/pages/activity/index', window: { navigationBarTitleText: '活動', titleBar: { buttons: [{ type: 'share', float: 'right' }] } } },
  { path: '/pagesTravel/pages/travel/linePlan', meta: { isNativePage: true }, window: { navigationStyle: 'custom', transparentTitle: 'auto' } },
  { path: '/pagesTravel/pages/travel/bookService', window: { navigationBarBackgroundColor: '#FFFFE2' } },
  { path: '/pagesTravel/pages/travel/pricRules', window: { navigationStyle: 'custom' } },
  { path: '/pagesOrder/pages/order/itinerary/itinerary', meta: { hasFixedFont: true }, window: { navigationBarTitleText: title('orderItinerary') } },
  { path: '/pagesPublic/pages/benefitPackage/benefitPackageInfo', window: { navigationBarTitleText: title('benefitPackageInfo'), bounce: 'none' } },
  { path: '/pagesPublic/pages/benefitPackage/benefitPackageMore', window: { navigationBarTitleText: title('benefitPackageMore'), navigationStyle: 'custom', bounce: 'none' } },
  { path: '/pagesPublic/pages/benefitPackage/benefitPackageRecord', window: { navigationBarTitleText: title('benefitPackageRecord'), enablePullDownRefresh: true, bounce: 'none' } },
  { path: '/pagesPublic/pages/benefitPackage/benefitPackageDetails', window: { navigationBarTitleText: title('benefitPackageDetails'), bounce: 'none' } },
  { path: '/pagesPublic/pages/travel/commitPoint', meta: { isNativePage: true }, window: { navigationStyle: 'custom' } },
  { path: '/pagesPublic/pages/webview/blank' },
  { path: '/pagesPublic/pages/message/dialogue', window: { navigationStyle: 'custom', bounce: 'none', softinputMode: 'adjustResize' } },
  { path: '/pagesPublic/pages/personal/setting/notification/notification', window: { navigationBarTitleText: title('notification'), bounce: 'none' } },
  { path: '/pagesPublic/pages/invitation/newBenefits/index', window: { navigationBarTitleText: '新人福利' } },
  { path: '/pagesPublic/pages/invitation/expiredBenefits/index', window: { navigationBarTitleText: '新人福利' } },
  { path: '/pagesPublic/pages/invitation/attention/index', window: { navigationBarTitleText: '關注有禮' } },
  { path: '/pagesPublic/pages/marathon/index', window: { navigationBarTitleText: '關注公眾號，搶馬拉松名額' } },
  { path: '/pagesMall/pages/product/index', window: { navigationStyle: 'custom', enablePullDownRefresh: true, bounce: 'none' } },
  { path: '/pagesMall/pages/product/search', window: { navigationStyle: 'custom', backgroundColor: '#FFFFFF' } },
  { path: '/pagesMall/pages/product/list', window: { navigationStyle: 'custom', enablePullDownRefresh: true, bounce: 'none' } },
  { path: '/pagesMall/pages/product/shopCart', window: { navigationBarTitleText: title('mallProductShopCart'), enablePullDownRefresh: true } },
  { path: '/pagesMall/pages/product/detail', meta: { isNativePage: true }, window: { bounce: 'none', transparentTitle: 'auto', titleBar: { buttons: [{ type: 'share', float: 'right' }] } } },
  { path: '/pagesMall/pages/product/detailNone', window: { navigationBarTitleText: title('purchaseDetail') } },
  { path: '/pagesMall/pages/order/create', window: { navigationBarTitleText: title('mallOrderCreate'), navigationBarBackgroundColor: '#FFD102' } },
  { path: '/pagesMall/pages/order/detail', window: { navigationBarTitleText: title('mallOrderDetail'), bounce: 'none', navigationBarBackgroundColor: '#FFFFFF' } },
  { path: '/pagesMall/pages/order/snapshot', window: { navigationBarTitleText: title('mallOrderSnapshot') } },
  { path: '/pagesMall/pages/afterSale/apply', window: { navigationBarTitleText: title('mallOrderAfterSaleApply') } },
  { path: '/pagesMall/pages/afterSale/detail', window: { navigationStyle: 'custom' } },
  { path: '/pagesMall/pages/address/list', window: { navigationBarTitleText: title('mallAddressList') } },
  { path: '/pagesMall/pages/address/edit' },
  { path: '/pagesMall/pages/address/store', window: { navigationBarTitleText: title('mallAddressStore') } },
]

export const shellConfig = {
  appname: 'Quvano',
  pages: routes.map((route) => route.path.slice(1)),
  entryPagePath: 'pages/index/index',
  window: {
    navigationBarTextStyle: 'black',
    navigationBarTitleText: ' ',
    navigationBarBackgroundColor: '#FFFFFF',
    backgroundColor: '#F6F6F6',
    scrollIndicator: 'none',
    background: '#efeff4',
  } satisfies WindowStyle,
  tabBar: {
    borderStyle: 'white',
    color: '#333333',
    selectedColor: '#333333',
    fontSize: '12px',
    backgroundColor: '#FFFFFF',
    list: [
      {
        text: '%tabbar.travel%',
        pagePath: 'pages/travel/index',
        iconPath: '/static/images/tabbar/chuxing.png',
        selectedIconPath: '/static/images/tabbar/chuxingSelect.png',
      },
      {
        text: '%tabbar.life%',
        pagePath: 'pages/life/purchase/index',
        iconPath: '/static/images/tabbar/shenghuo.png',
        selectedIconPath: '/static/images/tabbar/shenghuoSelect.png',
      },
      {
        text: '%tabbar.message%',
        pagePath: 'pages/message/index',
        iconPath: '/static/images/tabbar/cdf.png',
        selectedIconPath: '/static/images/tabbar/cdfSelect.png',
      },
      {
        text: '%tabbar.order%',
        pagePath: 'pages/order/index',
        iconPath: '/static/images/tabbar/dingdan.png',
        selectedIconPath: '/static/images/tabbar/dingdanSelect.png',
      },
      {
        text: '%tabbar.personal%',
        pagePath: 'pages/personal/index',
        iconPath: '/static/images/tabbar/wode.png',
        selectedIconPath: '/static/images/tabbar/wodeSelect.png',
      },
    ],
  },
  networkTimeout: { request: 60000, connectSocket: 60000, uploadFile: 60000, downloadFile: 60000 },
  locale: '',
  fallbackLocale: 'zh-Hant',
  darkmode: false,
  splashscreen: { autoclose: true, alwaysShowBeforeRender: false },
} as const

/** The paths of all pages and popup windows. */
export const screenPaths = () =>
  routes.flatMap(({ path, window }) => [path, ...(window?.subWindows ?? []).map((popup) => popup.path)])

const byPath = new Map(routes.map((route) => [route.path, route]))

export const entryPath = `/${shellConfig.entryPagePath}`
export const tabPaths: readonly string[] = shellConfig.tabBar.list.map((tab) => `/${tab.pagePath}`)
export const homePath = tabPaths[0]!

/** The page that an address opens; the address may carry a query. */
export function findRoute(address: string): RouteRecord | undefined {
  return byPath.get(address.split('?')[0]!)
}

export function windowStyle(route: RouteRecord): WindowStyle {
  return { ...shellConfig.window, ...route.window }
}
