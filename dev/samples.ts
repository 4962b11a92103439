import type { AdvertRecord } from '@/common/api/advert'
import type { Coupon } from '@/common/api/coupon'
import type { AppNotice } from '@/common/api/notice'

const advert = (id: number, picture: string, url = ''): AdvertRecord => ({
  id,
  pic: `/static/sandbox/${picture}.png`,
  url,
  type: '4',
  bannerPosition: '1',
})

export const banners = [
  advert(1, 'banner/bridge', '/pages/HkMacao/index'),
  advert(2, 'banner/tea'),
  advert(3, 'banner/ferry'),
]
export const popups = [advert(4, 'popup/coach', '/pages/HkMacao/index'), advert(5, 'popup/gift')]

const coupon = (id: number, fields: Partial<Coupon> & { iconState?: number }) => ({
  id,
  couponName: '雨天出行券',
  couponType: 1,
  discountValue: 10,
  fullAmount: 100,
  applicableScope: 1,
  validEndTime: '2026-12-31 23:59:59',
  ...fields,
})

export const offers = [
  coupon(1, { receiveStatus: 1, applicableScope: 2, applicableValue: 'CALL' }),
  coupon(2, {
    receiveStatus: 2,
    couponType: 2,
    discountValue: 0.85,
    discountCapFlag: 1,
    discountCap: 30,
    applicableScope: 3,
    couponName: '葡式下午茶雙人套餐專享折扣券（週末及假日通用）',
  }),
  coupon(3, { receiveStatus: 3, applicableScope: 5 }),
  coupon(4, {
    receiveStatus: 1,
    couponNumber: 3,
    applicableScope: 2,
    applicableValue: 'CALL,TRAVEL_CHARTER',
    subApplicableValue: 'ONEWAY,CHARTER',
    couponName: 'Rainy day coupon for taxis and charters',
  }),
]

export const held = [
  coupon(11, {}),
  coupon(12, {
    couponNumber: 2,
    discountValue: 1000,
    fullAmount: 10000,
    applicableScope: 2,
    applicableValue: 'CALL,SALE,EXPRESS',
  }),
  coupon(13, { applicableScope: 4, applicableValue: 'ICBC_NOFEEL', limitFlag: 1, limitBusiness: 'CALL,SALE' }),
  coupon(14, { couponType: 2, discountValue: 0.66, applicableScope: 4, limitFlag: 2 }),
]

export const past = [
  coupon(21, { iconState: 3 }),
  coupon(22, { iconState: 4, couponType: 2, discountValue: 0.9, discountCapFlag: 1, discountCap: 20 }),
]

const text = '颱風期間，電召的士可能需要更長時間才能到達。請留意天氣消息，並預留充足時間。'
const english =
  'During the typhoon a radio taxi may take longer to reach you. Please follow the weather news and allow plenty of time.'
const table =
  '<table><tr><th>Route</th><th>First</th><th>Last</th><th>Every</th><th>Fare</th></tr><tr><td>Macao – Hong Kong</td><td>06:00</td><td>23:30</td><td>15 min</td><td>MOP 180</td></tr></table>'
/** A text with everything that is forbidden. */
export const richText =
  `<p>${english} <b>Take care.</b></p>${table}<p><a href="/pages/order/index">Orders</a><script>document.title = 'run'</` +
  `script><img src="x" onerror="document.title = 'run'" alt=""></p>`

type Notice = AppNotice & { renderType: number }
export const notices: Notice[] = [
  {
    id: 1,
    openInterval: 60,
    contentZhHant: text.repeat(5),
    contentZhHans: text.repeat(5),
    contentEn: english.repeat(4),
    renderType: 1,
  },
  { id: 2, openInterval: 1440, contentZhHant: richText, contentZhHans: richText, contentEn: richText, renderType: 2 },
]
