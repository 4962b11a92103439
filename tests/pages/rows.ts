import type { Page } from '@playwright/test'
import type { Steering } from '../../src/platform/stand-in/phone'
import { pageUrl } from '../../src/shell/address'
import { answerPhone } from '../phone'
import { day, pressButton, setSwitch } from '../sandbox'

/** A selector to tap on, or something else to do. */
export type Step = string | ((page: Page) => Promise<unknown>)

/** The way to a page, and the sign that it is complete. In a selector, `%key%` stands for the text of that key. */
export type Row = {
  /** An element that is there only once the page's data have come. On a page without data, its main content. */
  shows: string
  query?: Parameters<typeof pageUrl>[1]
  /** Prepares the sandbox, once for all looks. If it gives an address, that is opened, unless the row has a query. */
  prepare?: (page: Page) => Promise<string | void>
  /** For a page that needs its opener: the page where the way begins, and the steps there. */
  from?: string
  steps?: Step[]
  /** For a page that leads on at once: the page that shows in the end. */
  endsAt?: string
  /** A call that the back end refuses as part of its normal answer. */
  refused?: string
  isGuest?: boolean
  isFirstRun?: boolean
  permissions?: Steering['permissions']
  /** The steps that each open a sheet or dialog over the page. They are also tried in low windows. */
  layers?: Step[]
}

/** Presses buttons of the steering page. Gives the last address that one of them names. */
const press =
  (...names: string[]) =>
  async (page: Page) => {
    let address: string | undefined
    for (const name of names) address = (await pressButton(page, name)) ?? address
    return address
  }

/** Makes a ride that stays in its stage. */
const ride =
  (...names: string[]) =>
  async (page: Page) => {
    await setSwitch(page, 'ride.pace', 'only step by step')
    return press(...names)(page)
  }

const button = (key: string) => `role=button[name="%${key}%"s]`

/**
 * Waits for the launch advert. On a busy machine it may need more than the three seconds that the launch screen waits.
 */
async function waitForAdvert(page: Page) {
  await page.addInitScript(() => (AbortSignal.timeout = () => new AbortController().signal))
}

/** For a layer that opens together with the page. */
const opensAlone = (page: Page) => page.getByRole('dialog').waitFor()

/** The panel finds its place when it opens, so the window is low before. */
async function openLowPanel(page: Page) {
  await page.setViewportSize({ width: 640, height: 300 })
  await page.locator('.category-tabs-all').click()
}

const nationalDay = async (page: Page) => void (await setSwitch(page, 'campaigns.date', '5 October, National Day'))

const search = (page: Page) => page.getByRole('searchbox').fill('碼頭')

const square = { title: '議事亭前地', address: '議事亭前地', adCode: '820000', scope: true }
const addressDetails = {
  result: { ...square, location: { lat: 22.19057, lng: 113.54481 } },
  toAddress: '澳門旅遊塔',
  toLat: 22.17668,
  toLon: 113.54202,
}

const citys = [
  { cityCode: 'MA00', cityName: '澳門', stationCode: 'MA01', stationName: '葡京酒店' },
  { cityCode: 'HK00', cityName: '香港', stationCode: 'HK01', stationName: '尖沙咀' },
]
const journey = { citys, startTime: day(2), orderType: 4 }
const TRIPS = pageUrl('/pages/HkMacao/voteDate', { data: journey })
const BOOK_TRIP = '.trip-card button:enabled'

const DEAL = '/pages/life/purchase/detail?id=100&marketType=group'
const PARTNER = pageUrl('/pages/webview/webview', { url: 'http://partner.localhost/', needToken: true })

async function askWhoIsThere(page: Page) {
  const told = page.frameLocator('iframe').locator('#told', { hasText: 'token' })
  const request = { action: 'getLogin', params: { appId: 'noodles', code: 'one-time' } }
  await told.evaluate((_, data) => window.parent.postMessage([data], '*'), request)
}

// prettier-ignore
export const rows: Record<string, Row> = {
  '/pages/index/index': { isFirstRun: true, isGuest: true, prepare: waitForAdvert, shows: '.launch-advert img', layers: [opensAlone] },
  '/pages/travel/index': { shows: '.pickup-name >> text=/議事亭前地|议事亭前地|Senado/' },
  '/pages/life/purchase/index': { shows: '.purchase-item' },
  '/pages/message/index': { shows: 'text=送機訂單已確認', layers: ['.clear-line'] },
  '/pages/order/index': { prepare: press('order.samples'), shows: '.order-card', layers: ['.business-more', 'text=%order.order.orderContent.cancelOrder%'] },
  '/pages/personal/index': { shows: 'text=1280' },

  '/pages/login/index': { isGuest: true, shows: button('login.button.nextStep'), layers: ['.provider'] },
  '/pages/login/bindPhone': { isGuest: true, from: '/pages/login/index', steps: [button('login.label.weixin'), button('login.tip.agree'), (page) => answerPhone(page, 'allow')], refused: '/oauthLogin', shows: 'text=%login.bindPhoneTitle%' },
  '/pages/login/wxPhoneLogin': { isGuest: true, shows: 'role=textbox' },
  '/pages/login/code': { isGuest: true, query: { phoneAreaCode: '00853', phone: '66881234' }, shows: 'text=668 8123 4', layers: ['.code-again'] },
  '/pages/login/selectAreaCode': { isGuest: true, shows: 'text=853' },

  '/pages/webview/webview': { query: { url: 'http://operator.localhost/', needToken: true }, shows: 'iframe >> internal:control=enter-frame >> text=66881234' },
  '/pagesPublic/pages/webview/blank': { from: PARTNER, steps: [(page) => page.evaluate(() => (location.hash = '/pagesPublic/pages/webview/blank'))], endsAt: '/pages/webview/webview', shows: 'iframe' },
  '/pages/outside/paymentOrder': { prepare: press('partner.noodles'), shows: '.pay-amount >> text=48' },
  '/pages/outside/paySuccess': { query: { orderAmount: 48 }, shows: '.pay-amount >> text=48' },
  '/pages/outside/userInfo': { from: PARTNER, steps: [askWhoIsThere], shows: 'text=853-66****34' },

  '/pages/travel/macao': { shows: '.pickup-name >> text=/議事亭前地|议事亭前地|Senado/' },
  '/pages/travel/siteSelect/siteSelect': { query: { aimType: 'end', pRoute: '/pages/travel/macao' }, steps: [search], shows: '.site-item' },
  '/pagesPublic/pages/travel/commitPoint': { query: { fromLocat: '113.558631,22.185658' }, shows: '.point-list button' },
  '/pagesTravel/pages/travel/linePlan': { query: { addressDetails }, shows: '.car-box-fare >> text=/\\d+-\\d+/', layers: ['text=%booking.plan.vehiclePreference%'] },
  '/pagesTravel/pages/travel/bookService': { query: { addressDetails, appointment: 1 }, shows: 'text=澳門旅遊塔', layers: [opensAlone, '.book-row'] },
  '/pagesTravel/pages/travel/pricRules': { shows: 'text=21.00' },
  '/pages/travel/confirmCar/momentCar': { query: { addressDetails, appointment: 0 }, shows: '.taxi-colour-fee', layers: ['text=%travel.confirmCar_confirmCar.taxiType.specialNeeds%'] },
  '/pages/travel/confirmCar/vicariousCall': { shows: button('travel.confirmCar_vicariousCall.contacts'), layers: ['.qv-select'] },
  '/pages/travel/confirmCar/phonebook': { permissions: { contacts: 'authorized' }, from: '/pages/travel/confirmCar/vicariousCall', steps: [button('travel.confirmCar_vicariousCall.contacts')], shows: 'text=曾小賢' },
  '/pages/travel/pickUp/flightInfo': { shows: button('travel.pickUp_flightInfo.query'), layers: ['.flights-day'] },
  '/pages/order/call/callDetails': { prepare: ride('ride.coming'), shows: 'text=陳師傅', layers: ['text=%order.order.orderContent.cancelOrder%', 'text=%order.call_callDetails.map.button.share_travel%'] },
  '/pages/order/call/cancellationOrder': { prepare: ride('ride.coming'), query: { id: 3001 }, shows: 'role=radio' },
  '/pagesPublic/pages/message/dialogue': { prepare: ride('ride.coming', 'chat.driverWrites', 'chat.driverShows'), steps: ['.chat-bar-entry'], shows: '.chat-message-text', layers: ['.phrase-panel-add'] },
  '/pagesOrder/pages/order/itinerary/itinerary': { prepare: press('ride.receipts'), shows: 'role=checkbox' },
  '/pages/mapTest': { shows: '.leaflet-tile-loaded' },

  '/pages/HkMacao/index': { shows: 'text=外港碼頭', layers: ['.coach-leg-end', '.coach-date'] },
  '/pages/HkMacao/voteDate': { query: { data: journey }, shows: BOOK_TRIP, layers: ['.qv-day-strip-more'] },
  '/pages/HkMacao/submitOrder': { from: TRIPS, steps: [BOOK_TRIP], shows: '.passenger-fare >> text=MOP 160', layers: ['text=%HkMacao.submitOrder.chooseWhich%'] },
  '/pages/HkMacao/toBePaid': { from: TRIPS, steps: [BOOK_TRIP, 'role=button[name="+"]', 'role=checkbox', button('HkMacao.submitOrder.confirmSubmission')], shows: 'text=+853 66881234' },
  '/pages/HkMacao/guide': { query: { type: 1, data: citys }, shows: 'text=外港客運碼頭一樓落客區' },
  '/pages/order/general/expressLine': { prepare: press('coach.return.paid'), shows: '.trip-leg', layers: ['text=%order.general_expressLine.viewTicketNumber%'] },

  '/pages/order/orderList': { prepare: press('order.samples'), query: { type: 'VIDIV_EROD' }, shows: '.order-card' },
  '/pages/order/history': { prepare: press('order.history'), shows: '.order-card' },
  '/pages/order/paymentOrder': { prepare: press('payment.coupons', 'payment.taxi'), shows: 'role=radio[checked]' },
  '/pages/order/charteredBus/orderDetails': { prepare: press('bus.arranged'), shows: 'text=澳門國際機場', layers: ['.service-facts-link', 'text=%order.charteredBus_orderDetails.serviceInstruction%', 'text=%order.charteredBus_orderDetails.applyRefund%'] },
  '/pages/order/charteredBus/ToBeSubmitted': { prepare: press('bus.booking'), shows: 'text=澳門國際機場', layers: ['text=%order.charteredBus_toBeSubmitted.appointmentNotice%'] },
  '/pages/order/zorb/detail': { prepare: press('goods.delivered'), shows: 'text=刻字保溫杯', layers: ['text=%order.order.zorb.confirmReceipt%'] },
  '/pages/order/groupPurchase/groupPurchase': { prepare: press('dealOrder.mixed'), shows: '.voucher-code', layers: ['.bought-deal button'] },
  '/pages/order/groupPurchase/applyForRefund': { prepare: press('dealOrder.travellers'), steps: [button('order.groupPurchase_groupPurchase.applyRefund')], shows: 'text=陳嘉欣', layers: ['text=%order.groupPurchase_applyForRefund.refundReason%'] },
  '/pages/order/groupPurchase/reservation': { prepare: press('dealOrder.toReserve'), steps: [button('order.groupPurchase_groupPurchase.appointment')], shows: 'text=葡國雞四人餐', layers: ['.qv-day-strip-more'] },
  '/pages/order/groupPurchase/selectUsageDate': { prepare: press('dealOrder.dated'), steps: [button('order.groupPurchase_groupPurchase.modifyUsageDate')], shows: 'text=海景酒店自助晚餐', layers: ['text=%order.groupPurchase_selectUsageDate.cardType%'] },
  '/pages/order/groupPurchase/storeList': { prepare: press('dealOrder.paid'), query: { orderId: 90001 }, shows: '.store-card' },

  '/pages/message/messageList': { query: { type: 3 }, shows: 'text=船票已出票' },
  '/pages/message/messageDetails': { from: '/pages/message/messageList?type=2', steps: ['text=颱風期間的服務安排'], shows: '.qv-rich-text p' },

  '/pages/personal/setting/index': { shows: '.settings-sign-out', layers: ['text=%mine.setting.language%', 'text=%mine.setting.care%', '.settings-sign-out'] },
  '/pages/personal/setting/about': { shows: 'text=/V\\d+\\.\\d+/' },
  '/pages/personal/setting/accountAndSecurity/accountAndSecurity': { shows: '.qv-cell-note' },
  '/pages/personal/setting/accountAndSecurity/cancelAccount': { shows: 'text=853-668***34' },
  '/pages/personal/setting/accountAndSecurity/thirdAppBind': { shows: '.binding-icon' },
  '/pagesPublic/pages/personal/setting/notification/notification': { shows: '.qv-cell-note' },
  '/pages/personal/editUser/index': { shows: 'text=乘客1234', layers: ['text=%mine.user.avatar%', 'text=%mine.user.sex%', 'text=%mine.user.birthday%'] },
  '/pages/personal/editPhone/index': { shows: '.new-phone-send' },
  '/pages/personal/editName/index': { shows: 'role=textbox' },
  '/pages/personal/feedback/feedback': { shows: 'role=radio', layers: ['.picture-uploader-add'] },
  '/pages/personal/feedback/historicalFeedback': { shows: '.feedback-thread-replies' },
  '/pages/personal/setAddress/setAddress': { prepare: press('account.work'), shows: 'text=中華廣場', layers: ['text=中華廣場'] },
  '/pages/personal/addAddress/addAddress': { query: { type: 1 }, steps: [search], shows: '.site-item' },
  '/pages/personal/senSelessPayment/senSelessPayment': { prepare: press('payment.bindCards'), shows: 'text=%mine.senSelessPayment.open%', layers: ['.bank-card-row >> nth=1'] },

  '/pages/personal/coupon/index': { shows: 'text=手信店九折券' },
  '/pages/personal/coupon/detail': { from: '/pages/personal/coupon/index', steps: ['text=手信店九折券'], shows: 'text=手信店九折券' },
  '/pages/personal/coupon/history': { shows: '.coupon-item-stamp' },
  '/pages/personal/coupon/center': { shows: 'text=雨天出行券' },
  '/pagesPublic/pages/benefitPackage/benefitPackageInfo': { query: { id: 2 }, shows: 'text=週末吃喝出行包' },
  '/pagesPublic/pages/benefitPackage/benefitPackageMore': { shows: 'text=暢行月票禮包' },
  '/pagesPublic/pages/benefitPackage/benefitPackageRecord': { prepare: press('packages.purchases'), shows: 'text=港澳通勤包' },
  '/pagesPublic/pages/benefitPackage/benefitPackageDetails': { prepare: press('packages.purchases'), steps: ['text=港澳通勤包'], shows: 'text=港澳通勤包' },

  '/pages/personal/inviteFriends': { shows: '.campaign-poster' },
  '/pagesPublic/pages/invitation/newBenefits/index': { prepare: press('campaigns.open'), shows: 'text=新人八五折券' },
  '/pagesPublic/pages/invitation/expiredBenefits/index': { prepare: press('campaigns.ended'), shows: 'text=雨天出行券' },
  '/pagesPublic/pages/invitation/attention/index': { prepare: press('campaigns.follow'), shows: '.follow-reward' },
  '/pagesPublic/pages/marathon/index': { prepare: press('campaigns.marathon'), shows: '.follow-code button img' },
  '/pagesStatic/pages/activity/index': { prepare: nationalDay, shows: '.season-claim' },
  '/pagesStatic/pages/placeholder': { shows: '.page-scroller:has(main)' },

  '/pages/life/business/purchase': { shows: '.purchase-item' },
  '/pages/life/purchase/search': { shows: '.search-tags button' },
  '/pages/life/purchase/list': { query: { keyword: '茶' }, shows: '.purchase-item', layers: ['.purchase-search button'] },
  '/pages/life/purchase/boothList': { query: { boothId: 11 }, shows: 'text=即焗葡撻六件裝' },
  '/pages/life/purchase/detail': { query: { id: 100, marketType: 'group' }, shows: '.deal-head-coupon', layers: ['.deal-head-coupon', 'text=%life.detail.consumerInformation%', '.navigation-button'] },
  '/pages/life/purchase/videoDetail': { query: { title: '葡式下午茶', url: '/sandbox/deal/tea.webm' }, shows: 'video' },
  '/pages/life/purchase/storeList': { query: { storeIds: '51,52' }, shows: 'text=官也街店' },
  '/pages/life/purchase/storeDetail': { query: { storeId: 51 }, shows: '.purchase-item' },
  '/pages/life/purchase/businessDetail': { query: { id: 61 }, shows: '.purchase-item' },
  '/pages/life/purchase/submitOrder': { from: DEAL, steps: ['.buy-button'], shows: 'text=-MOP 20.00' },
  '/pages/life/purchase/couponList': { from: DEAL, steps: ['.buy-button', 'text=-MOP 20.00'], shows: 'role=radio[checked]' },

  '/pagesMall/pages/product/index': { shows: '.mall-item-name', layers: [openLowPanel] },
  '/pagesMall/pages/product/search': { shows: '.search-tags button' },
  '/pagesMall/pages/product/list': { query: { keyword: '茶' }, shows: '.mall-item-name' },
  '/pagesMall/pages/product/detail': { query: { id: 401 }, shows: 'text=杏仁餅禮盒', layers: ['.shop-price-coupons', '.product-fact', '.image-video-swiper-picture'] },
  '/pagesMall/pages/product/detailNone': { query: { productId: 440 }, shows: '.gone-merchant:enabled' },
  '/pagesMall/pages/product/shopCart': { prepare: press('mall.fillCart'), shows: 'text=濠江茶室', layers: ['.cart-row-spec', 'button.cart-foot-due'] },
  '/pagesMall/pages/order/create': { prepare: press('mall.confirmCart'), shows: 'text=濠江茶室' },
  '/pagesMall/pages/order/detail': { prepare: press('mallOrder.shipped'), shows: '.goods-line', layers: ['.goods-line-end button', '.qv-foot-bar button'] },
  '/pagesMall/pages/order/snapshot': { prepare: press('mallOrder.shipped'), query: { orderId: 90001 }, shows: '.goods-line' },
  '/pagesMall/pages/afterSale/apply': { prepare: press('afterSale.apply'), shows: '.goods-line', layers: ['.chosen-goods button', 'text=%mall.afterSale.typeTitle%', 'text=%mall.afterSale.reasonTitle%', 'text=%mall.afterSale.reasonMoney%'] },
  '/pagesMall/pages/afterSale/detail': { prepare: press('afterSale.toPost'), shows: '.goods-line', layers: ['.return-shipment .qv-cell', 'text=%mall.afterSale.cancleRefund%'] },
  '/pagesMall/pages/address/list': { shows: 'text=珠海' },
  '/pagesMall/pages/address/edit': { from: '/pagesMall/pages/address/list', steps: [button('mall.address.pageEditTitle')], shows: 'text=半島', layers: ['.address-region', '.address-delete'] },
  '/pagesMall/pages/address/store': { query: { businessId: 61 }, shows: 'text=官也街店' },
}
