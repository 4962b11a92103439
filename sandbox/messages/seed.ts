import { DAY, HOUR, now, timeText } from '../clock'
import { type Trip, addWayBack, placeSampleTrip } from '../coach/orders'
import { returnStock } from '../deal/catalogue'
import { type DealOrder, packageOf } from '../deal/orders'
import { placeSamplePurchase } from '../deal/orderSamples'
import { sampleParcel } from '../mall/orderSamples'
import type { Order } from '../order/book'
import { type State, bringInto } from '../order/states'
import type { Customer } from '../passengers'
import { picture } from '../picture'
import { sampleRide } from '../ride/samples'
import { slice } from '../world'
import { BENEFITS, ORDERS, SERVICE, type Told, notify, paragraphs } from './notices'
import { tellOfPayment } from './payments'

const seeded = slice<string[]>('seededNotices', () => [])

function isFirstTime(what: string, { id }: Customer): boolean {
  const mark = `${what} ${id}`
  return !seeded().includes(mark) && seeded().push(mark) > 0
}

const news = (type: number, pic: string, title: string, subhead: string, more: string): Told => ({
  type,
  title,
  subhead,
  pic: picture(pic),
  content: encodeURI(`<p>${subhead}</p><p><img src="${picture(pic)}" alt=""></p>${more}`),
})

// prettier-ignore
const NEWS: [hoursAgo: number, Told][] = [
  [5, news(BENEFITS, 'banner/tea', '下午茶時間，雙人同行更抵食', '葡式下午茶雙人套餐限時優惠，售完即止。',
    '<p>套餐包括葡撻、豬扒包及咖啡或奶茶。到<a href="/pages/life/purchase/index">團購</a>即可選購。</p>')],
  [30, news(SERVICE, 'banner/bridge', '颱風期間的服務安排', '八號風球懸掛期間，跨海大橋封閉，電召服務會暫停。',
    '<ul><li>已預約的行程會自動取消，<b>不收任何費用</b>。</li><li>風球除下後一小時內恢復服務。</li></ul>')],
  // Written by hand at the office, and not encoded.
  [80, { type: BENEFITS, title: '商城手信九五折', subhead: '杏仁餅、鳳凰卷，本月全部 5% off。', pic: picture('banner/shop'),
    content: '<p>本月在商城選購手信，結帳時自動 5% off，可與優惠券同時使用。</p>' }],
  [200, news(SERVICE, 'banner/airport', '機場上車點調整', '的士上車點已遷至入境大堂北面出口。',
    '<p>預約接機的乘客，司機會在新上車點等候。</p>')],
]

/** Orders that the travel site keeps, by their type. The app doesn't know type 7. */
const TRAVEL_ORDERS: [orderType: number, title: string, line: string][] = [
  [13, '送機訂單已確認', '司機會在起飛前三小時到酒店大堂接您。'],
  [7, '船票已出票', '外港碼頭往上環，請提前三十分鐘辦理登船。'],
  [10, '包車行程已完成', '議事亭前地至黑沙海灘，多謝乘搭。'],
  [11, '包車訂單已確認', '四小時市內包車，由大三巴牌坊出發。'],
  [19, '跨境包車已派車', '經港珠澳大橋往香港機場，請帶備證件。'],
  [12, '接機司機已安排', '司機會在入境大堂舉牌等候。'],
  [14, '定制包車已報價', '路環半日遊的報價已備妥，請查看。'],
  [15, '定制包車已確認', '世遺景點一日遊，早上九時出發。'],
  [20, '包車時間已延長', '行程已按您的要求延長一小時。'],
  [16, '專車送機已確認', '七座商務車，可放四件行李。'],
  [17, '專車送機已完成', '祝您旅途愉快。'],
]

/** The notices that every passenger already has. The newest one of each category is unread. */
export function seedNotices(passenger: Customer) {
  if (!isFirstTime('notices', passenger)) return
  for (const [hours, told] of NEWS) notify(passenger.id, told, { at: now() - hours * HOUR, isRead: hours > 48 })
  TRAVEL_ORDERS.forEach(([orderType, title, line], index) => {
    const [at, orderId] = [now() - (3 + index * 19) * HOUR, 80_000 + orderType]
    const order = { orderType, orderId, orderNo: `T${timeText(at, 'YYYYMMDD')}${orderId}` }
    notify(passenger.id, { type: ORDERS, title, content: paragraphs(line), ...order }, { at, isRead: index > 1 })
  })
}

function finished<Detail extends { later?: unknown }>(order: Order<Detail>, state: State<Detail>, daysAgo: number) {
  order.createdAt -= daysAgo * DAY
  bringInto(order, state)
  return order
}

function pastTrip(order: Order<Trip>, daysAgo: number) {
  for (const [way, leg] of order.detail.expressInfoList.entries())
    leg.useDate = timeText(now() - (daysAgo - 1 - way) * DAY, 'YYYY-MM-DD')
  return finished(order, 30, daysAgo)
}

function pastPurchase(order: DealOrder, daysAgo: number) {
  // These goods were bought long ago, so today's stock isn't reduced.
  returnStock(packageOf(order).pack, order.detail.orderGoods.quantity)
  return finished(order, 70, daysAgo)
}

/**
 * A finished order of each type that the app opens itself, with the notice of its payment. They go straight into the
 * archive, so that reading notices changes nothing on any other screen.
 */
export function seedPastOrders(passenger: Customer) {
  if (!isFirstTime('orders', passenger)) return
  const orders: Order[] = [
    ...([1, 2, 3] as const).map((orderType) =>
      sampleRide(passenger, { stage: 'paid', age: (orderType + 1) * DAY, request: { orderType } }),
    ),
    pastTrip(placeSampleTrip(passenger), 5),
    pastTrip(addWayBack(placeSampleTrip(passenger)), 6),
    pastPurchase(placeSamplePurchase(passenger), 7),
    sampleParcel(passenger, 'received', { points: 'and cash', age: 8 * DAY }),
  ]
  for (const order of orders) {
    order.isArchived = true
    tellOfPayment(order)
  }
}
