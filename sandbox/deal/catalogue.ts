import dayjs from 'dayjs'
import type { SaleListItem } from '../../src/common/api/deals'
import type { ExcludeDate, SaleGoodsExtent } from '../../src/common/api/purchase'
import { DAY, HOUR, MINUTE, now, toldTime, timeText } from '../clock'
import { picture } from '../picture'
import { slice } from '../world'
import { type Store, storeOf } from './stores'

/** The deals that stand for a way of selling. */
export const DEAL = {
  /** A plain voucher, three a day, with a video. */
  dailyLimit: 100,
  /** About to begin, its price a secret. */
  preheat: 101,
  /** Day chosen at the purchase: two packages, slots, closed days, a traveller with a card, two stores. About to end. */
  dated: 102,
  /** Booked after the purchase, with slots and travellers. */
  bookedLater: 103,
  soldOut: 106,
  reservation: 113,
  /** Day chosen at the purchase; the merchant confirms. */
  confirmed: 116,
  /** Day chosen at the purchase; one name only. */
  oneName: 118,
  /** Day chosen at the purchase; a traveller for each piece, with card, birthday, guardian and e-mail. */
  travellers: 119,
  offSale: 120,
} as const

export type Package = {
  /** `saleGoodsId` */
  id: number
  goodsId: number
  name: string
  /** Monday to Sunday. */
  prices: number[]
  /** By "YYYY-MM-DD"; they win over the weekday's. */
  datePrices: Record<string, number>
  marketPrice: number
  /** Pieces in all; without a number they last. */
  stock?: number
  /** Pieces a day, by the store's id; without it every day has enough. */
  daily?: Record<number, number>
  /** Days on which others have bought everything. */
  fullDays: string[]
  excludeDates: ExcludeDate[]
}

type SaleTimes = Pick<
  SaleListItem,
  'isPreheat' | 'preheatTime' | 'preheatPriceFlag' | 'saleBeginTime' | 'saleEndTime' | 'isRemindClose' | 'remindTime'
>

/** A deal is sold in all three markets under one id. */
export type Deal = {
  id: number
  name: string
  /** For `picture()`. */
  picture: string
  /** Joined by commas. */
  labels: string
  sold: number
  businessId: number
  stores: Store[]
  isOffSale: boolean
  times: SaleTimes
  extent: SaleGoodsExtent
  packages: Package[]
}

type Line = [name: string, picture: string, price: number, market: number, sold: number, at: number[], labels?: string]
const lines: Line[] = [
  ['葡式下午茶雙人套餐', 'tea', 168, 238, 2384, [51, 52], '隨時退,免預約'],
  ['即焗葡撻六件裝', 'tart', 58, 72, 19_860, [52, 51], '隨時退'],
  ['海景酒店自助晚餐', 'hotel', 398, 528, 866, [53, 56], '需預約'],
  ['足部按摩 60 分鐘', 'spa', 218, 320, 412, [56, 53], '隨時退,新客專享'],
  ['手沖咖啡兩杯', 'coffee', 46, 70, 99, [51]],
  ['竹昇麵配炸雲吞', 'noodles', 52, 66, 1288, [55], '免預約'],
  ['四人海鮮拼盤', 'seafood', 588, 760, 231, [55], '需預約'],
  ['麻辣火鍋雙人餐', 'hotpot', 268, 356, 745, [55], '隨時退'],
  ['杏仁餅禮盒', 'biscuits', 88, 110, 100_260, [51, 52], '可自取'],
  ['雙人電影套票連爆谷', 'cinema', 180, 232, 640, [54]],
  ['鮮榨果汁第二杯半價', 'juice', 39, 52, 318, [52, 51], '免預約'],
  ['六吋生日蛋糕', 'cake', 228, 288, 156, [52, 51], '需預約'],
  ['澳門手信精選禮籃', 'gift', 328, 420, 87, [51], '可自取'],
  ['葡國雞四人餐', 'hotpot', 428, 520, 377, [52, 51], '隨時退'],
  ['水蟹粥兩碗', 'seafood', 136, 170, 1902, [55]],
  ['木糠布甸四杯', 'cake', 76, 96, 2650, [51, 52], '隨時退'],
  ['酒店水療半日體驗', 'spa', 688, 980, 64, [53], '需預約'],
  ['豬扒包配凍檸茶', 'tea', 48, 60, 8420, [51, 52], '免預約'],
  ['世遺城區雙人導賞', 'gift', 260, 320, 45, [54], '需預約'],
  ['週末親子酒店住宿', 'hotel', 1180, 1560, 133, [56, 53], '隨時退'],
  ['冷萃咖啡月票', 'coffee', 299, 450, 212, [52], '新客專享'],
  ['蛋卷手信孖裝', 'biscuits', 96, 120, 3333, [51, 52]],
  ['鮮蝦雲吞麵兩碗', 'noodles', 78, 96, 956, [55], '免預約'],
  ['日場電影票', 'cinema', 75, 98, 1466, [54]],
  ['熱帶水果冰沙', 'juice', 36, 45, 274, [52, 51], '免預約'],
]

/** "YYYY-MM-DD", so many days from today. */
export const dayText = (days = 0) => timeText(now() + days * DAY, 'YYYY-MM-DD')

/** The next moment that comes every ten minutes, so many minutes after the full ten. */
const nextTime = (shift: number) => Math.ceil((now() - shift * MINUTE) / (10 * MINUTE)) * 10 * MINUTE + shift * MINUTE

function timesOf(id: number): SaleTimes {
  const usual = {
    isPreheat: 0,
    isRemindClose: 0,
    saleBeginTime: `${dayText(-10)} 00:00:00`,
    saleEndTime: `${dayText(50)} 23:59:59`,
  }
  const anHourAgo = timeText(now() - HOUR)
  if (id === DEAL.preheat)
    return { ...usual, isPreheat: 1, preheatPriceFlag: 0, preheatTime: anHourAgo, saleBeginTime: timeText(nextTime(0)) }
  if (id === DEAL.dated)
    return { ...usual, isRemindClose: 1, remindTime: anHourAgo, saleEndTime: timeText(nextTime(5)) }
  return usual
}

const VOUCHER: SaleGoodsExtent = {
  isNeedBook: 0,
  validPeriod: 2,
  validPeriodValues: 90,
  weekUse: 1,
  holidayUse: 1,
  noUseRefund: 1,
  isApplyRefund: 1,
  isAutoRefund: 1,
}
const DATED: SaleGoodsExtent = { isNeedBook: 1, validPeriod: 4, earliestDay: 1, lastDay: 30, isAutoRefund: 0 }
const DINNER_SLOTS = ['17:30-19:30', '20:00-22:00']
const MASSAGE_SLOTS = ['11:00-12:00', '14:00-15:00', '16:00-17:00', '20:00-21:00']

// prettier-ignore
const RULES: Record<number, SaleGoodsExtent> = {
  [DEAL.dailyLimit]: { isLimitPurchase: 1, limitPurchaseValue: 3 },
  [DEAL.dated]: { ...DATED, canUse: 1, canUseTimes: DINNER_SLOTS.join(), excludeDateFlag: '1', deferTime: '18:00', deferDay: 2, contactsUser: 1, contactsCard: 1, refundTimeLimitFlag: 1, refundTimeLimit: 1, appModify: 1 },
  [DEAL.bookedLater]: { isNeedBook: 2, advanceDay: 1, earliestDay: 1, lastDay: 45, holidayUse: 0, canUse: 1, canUseTimes: MASSAGE_SLOTS.join(), excludeDateFlag: '1', contactsUser: 1, multiContactsFlag: 1, contactsEmail: 1, appModify: 1 },
  [DEAL.reservation]: { isPreBook: 1, earlyBookDate: 0, lastBookDate: 14, bookTimes: '12:00-14:00,18:00-21:00', bookTimesInterval: 30 },
  [DEAL.confirmed]: { ...DATED, earliestDay: 2, weekUse: 0, holidayUse: 0, isNeedSure: 1, sureHour: 2, sureBeginTime: '20:00', sureEndTime: '11:00', noUseRefund: 0, isApplyRefund: 0 },
  [DEAL.oneName]: { ...DATED, earliestDay: 0, lastDay: 14, contactsUser: 1 },
  [DEAL.travellers]: { ...DATED, lastDay: 60, contactsUser: 1, multiContactsFlag: 1, contactsCard: 1, contactsBirthdayFlag: 1, contactsGuardianFlag: 1, contactsEmail: 1 },
  108: { validPeriod: 0 },
  123: { validPeriod: 1, noUseRefund: 0, isApplyRefund: 0 },
}

const week = (weekday: number, weekend = weekday) => [weekday, weekday, weekday, weekday, weekend, weekend, weekend]

/** What sets a deal's packages apart from one plain voucher at its price. */
function packagesOf(id: number, price: number): Partial<Package>[] {
  switch (id) {
    case DEAL.dailyLimit:
      return [{ name: '雙人套餐', stock: 200 }]
    case DEAL.dated:
      return [
        {
          name: '成人一位',
          prices: week(price, 458),
          datePrices: { [dayText(9)]: 498 },
          daily: { 53: 20, 56: 2 },
          fullDays: [dayText(6)],
          excludeDates: [
            { excludeDate: dayText(4), type: 1 },
            { excludeDate: dayText(3), type: 2, excludeTimeSlot: DINNER_SLOTS[0] },
          ],
        },
        { name: '兩大一小家庭套票', prices: week(888, 988), marketPrice: 1280, daily: { 53: 5, 56: 0 } },
      ]
    case DEAL.bookedLater:
      return [
        {
          name: '單人 60 分鐘',
          daily: { 56: 8, 53: 3 },
          fullDays: [dayText(6)],
          excludeDates: [
            { excludeDate: dayText(4), type: 1 },
            { excludeDate: dayText(3), type: 2, excludeTimeSlot: MASSAGE_SLOTS[0] },
          ],
        },
      ]
    case DEAL.soldOut:
      return [{ stock: 0 }]
    case DEAL.confirmed:
      return [{ name: '單人半日', daily: { 53: 4 } }]
    case DEAL.travellers:
      return [{ name: '每位連早餐', prices: week(price, 1380), daily: { 56: 6, 53: 6 } }]
    case 111:
      return [
        { name: '芒果忌廉', stock: 0 },
        { name: '朱古力' },
        { name: '士多啤梨', prices: week(248), marketPrice: 308 },
      ]
    default:
      return [{}]
  }
}

/** The 25 deals, in the operator's own order. */
export const deals = (): Deal[] =>
  lines.map(([name, drawing, price, marketPrice, sold, storeIds, labels = ''], index) => {
    const id = 100 + index
    const stores = storeIds.map((storeId) => storeOf(storeId)!)
    return {
      id,
      name,
      picture: `deal/${drawing}`,
      labels,
      sold,
      businessId: stores[0]!.businessId,
      stores,
      isOffSale: id === DEAL.offSale,
      times: timesOf(id),
      extent: { ...VOUCHER, ...RULES[id] },
      packages: packagesOf(id, price).map((special, at) => ({
        id: id * 100 + at + 1,
        goodsId: id * 10 + at + 1,
        name: '標準套餐',
        prices: week(price),
        datePrices: {},
        marketPrice,
        fullDays: [],
        excludeDates: [],
        ...special,
      })),
    }
  })

export const dealOf = (id: unknown) => deals().find((deal) => deal.id === Number(id))

/** A package with its deal, by its `goodsId`. */
export function goodsOf(goodsId: unknown): { deal: Deal; pack: Package } | undefined {
  const all = deals().flatMap((deal) => deal.packages.map((pack) => ({ deal, pack })))
  return all.find(({ pack }) => pack.goodsId === Number(goodsId))
}

export const priceOn = ({ prices, datePrices }: Package, date = dayText()) =>
  datePrices[date] ?? prices[(dayjs(date).day() + 6) % 7]!

export const lowestPrice = ({ prices }: Package) => Math.min(...prices)

/** The deal's price is where its prices begin. */
export const hasManyPrices = ({ packages }: Deal) => new Set(packages.flatMap(({ prices }) => prices)).size > 1

/** A day at a store; stock without one is the package's stock in all. */
export type Visit = { storeId: unknown; date: string }

const taken = slice<Record<string, number>>('dealStock', () => ({}))
const shelf = ({ goodsId }: Package, visit?: Visit) =>
  visit ? `${goodsId} ${visit.storeId} ${visit.date}` : `${goodsId}`

function supply({ stock, daily, fullDays }: Package, visit?: Visit): number {
  if (!visit || !daily) return stock ?? Infinity
  return fullDays.includes(visit.date) ? 0 : (daily[Number(visit.storeId)] ?? 0)
}

/** Pieces left; `Infinity` where they last. */
export const stockOf = (pack: Package, visit?: Visit) => supply(pack, visit) - (taken()[shelf(pack, visit)] ?? 0)

/** False, and nothing is taken, when there is too little. */
export function takeStock(pack: Package, quantity: number, visit?: Visit): boolean {
  if (stockOf(pack, visit) < quantity) return false
  taken()[shelf(pack, visit)] = (taken()[shelf(pack, visit)] ?? 0) + quantity
  return true
}

export function returnStock(pack: Package, quantity: number, visit?: Visit) {
  taken()[shelf(pack, visit)] = Math.max(0, (taken()[shelf(pack, visit)] ?? 0) - quantity)
}

/** Whether the merchant has closed the day, or that slot of it. */
export const isClosed = ({ excludeDates }: Package, date: string, slot?: string) =>
  excludeDates.some(
    ({ excludeDate, excludeTimeSlot }) => excludeDate === date && (!excludeTimeSlot || excludeTimeSlot === slot),
  )

/** The flash sales of today. `boothStatus`: 0 to come, 1 under way, 2 over */
export function flashSessions() {
  const thisHour = Math.floor(now() / HOUR) * HOUR
  const session = (id: number, hours: number, boothStatus: 0 | 1 | 2, dealIds: number[]) => ({
    id,
    sessionTime: timeText(thisHour + hours * HOUR),
    sessionEndTime: timeText(thisHour + (hours + 2) * HOUR),
    boothStatus,
    dealIds,
  })
  return [
    session(71, -2, 2, [105, 110, 117]),
    session(72, 0, 1, [100, 104, 107, 109, 115, 119]),
    session(73, 2, 0, [108, 112, 122, 124]),
  ]
}

export type Market = 'group' | 'flash' | 'booth'

/** Each market has its own names for a deal's name and pictures. */
export function namesIn(market: Market, deal: Deal): Partial<SaleListItem> {
  const pictures = [picture(deal.picture)]
  if (market === 'flash') return { flashSaleName: deal.name, flashFileIdsUrl: pictures }
  if (market === 'booth') return { boothSaleName: deal.name, boothFileIdsUrl: pictures }
  return { saleName: deal.name, saleFileIdsUrl: pictures }
}

/** A deal as the lists show it; the distance is the list's to add. */
export function rowOf(deal: Deal, market: Market = 'group'): SaleListItem {
  const [first] = deal.packages
  const [store] = deal.stores
  return {
    id: deal.id,
    ...namesIn(market, deal),
    ...deal.times,
    labelNames: deal.labels,
    priceTitle: '限時優惠',
    salePrice: lowestPrice(first!),
    marketPrice: first!.marketPrice,
    isBeginPrice: hasManyPrices(deal) ? 1 : 0,
    hasStock: deal.packages.some((pack) => stockOf(pack) > 0),
    usableCouponFlag: (deal.id - 100) % 3 === 0 ? 1 : 0,
    showSaleNumber: deal.sold,
    storeRegion: store!.region,
    storeAddress: store!.address,
    timestamp: toldTime(),
  }
}
