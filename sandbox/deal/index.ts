import type { Context } from 'hono'
import type { SaleListItem } from '../../src/common/api/deals'
import type { Business, Calls } from '../business'
import { MINUTE, now, phoneTime, timeText } from '../clock'
import { pageOf, rows } from '../reply'
import { fixedDeals } from './fixedDeals'
import { fixedOrders } from './fixedOrders'
import { orderCalls } from './orders'

/** The next moment that comes every ten minutes, so many minutes after the full ten. */
const nextTime = (shift: number) => Math.ceil((now() - shift * MINUTE) / (10 * MINUTE)) * 10 * MINUTE + shift * MINUTE

type Store = { storeRegion: string; storeAddress: string; latitude: number; longitude: number }
const stores: Store[] = [
  { storeRegion: '氹仔', storeAddress: '官也街 21 號', latitude: 22.15406, longitude: 113.55666 },
  { storeRegion: '中區', storeAddress: '新馬路 120 號地下', latitude: 22.18987, longitude: 113.53862 },
  { storeRegion: '路氹', storeAddress: '金光大道度假區中央廣場 3 樓', latitude: 22.14495, longitude: 113.56496 },
  { storeRegion: '望德堂', storeAddress: '瘋堂斜巷 8 號', latitude: 22.19661, longitude: 113.54582 },
  { storeRegion: '路環', storeAddress: '戴紳禮街 1 號', latitude: 22.11705, longitude: 113.55131 },
  { storeRegion: '新口岸', storeAddress: '宋玉生廣場 255 號', latitude: 22.18993, longitude: 113.55194 },
]

type Line = [name: string, picture: string, price: number, marketPrice: number, sold: number, labels?: string]
const lines: Line[] = [
  ['葡式下午茶雙人套餐', 'deal/tea', 168, 238, 2384, '隨時退,免預約'],
  ['即焗葡撻六件裝', 'deal/tart', 58, 72, 19_860, '隨時退'],
  ['海景酒店自助晚餐', 'deal/hotel', 398, 528, 866, '需預約'],
  ['足部按摩 60 分鐘', 'deal/spa', 218, 320, 412, '隨時退,新客專享'],
  ['手沖咖啡兩杯', 'deal/coffee', 46, 70, 99],
  ['竹昇麵配炸雲吞', 'deal/noodles', 52, 66, 1288, '免預約'],
  ['四人海鮮拼盤', 'deal/seafood', 588, 760, 231, '需預約'],
  ['麻辣火鍋雙人餐', 'deal/hotpot', 268, 356, 745, '隨時退'],
  ['杏仁餅禮盒', 'deal/biscuits', 88, 110, 100_260, '可自取'],
  ['雙人電影套票連爆谷', 'deal/cinema', 180, 232, 640],
  ['鮮榨果汁第二杯半價', 'deal/juice', 39, 52, 318, '免預約'],
  ['六吋生日蛋糕', 'deal/cake', 228, 288, 156, '需預約'],
  ['澳門手信精選禮籃', 'deal/gift', 328, 420, 87, '可自取'],
  ['葡國雞四人餐', 'deal/hotpot', 428, 520, 377, '隨時退'],
  ['水蟹粥兩碗', 'deal/seafood', 136, 170, 1902],
  ['木糠布甸四杯', 'deal/cake', 76, 96, 2650, '隨時退'],
  ['酒店水療半日體驗', 'deal/spa', 688, 980, 64, '需預約'],
  ['豬扒包配凍檸茶', 'deal/tea', 48, 60, 8420, '免預約'],
  ['世遺城區雙人導賞', 'deal/gift', 260, 320, 45, '需預約'],
  ['週末親子酒店住宿', 'deal/hotel', 1180, 1560, 133, '隨時退'],
  ['冷萃咖啡月票', 'deal/coffee', 299, 450, 212, '新客專享'],
  ['蛋卷手信孖裝', 'deal/biscuits', 96, 120, 3333],
  ['鮮蝦雲吞麵兩碗', 'deal/noodles', 78, 96, 956, '免預約'],
  ['日場電影票', 'deal/cinema', 75, 98, 1466],
  ['熱帶水果冰沙', 'deal/juice', 36, 45, 274, '免預約'],
]

type Deal = SaleListItem & { store: Store }

/** What makes some deals special: one about to begin, one about to end, one sold out, one with a price from which prices begin. */
function specials(index: number): Partial<SaleListItem> {
  if (index === 1)
    return {
      isPreheat: 1,
      preheatPriceFlag: 0,
      preheatTime: timeText(now() - 60 * MINUTE),
      saleBeginTime: timeText(nextTime(0)),
    }
  if (index === 2)
    return {
      isRemindClose: 1,
      remindTime: timeText(now() - 60 * MINUTE),
      saleEndTime: timeText(nextTime(5)),
      isBeginPrice: 1,
    }
  return index === 6 ? { hasStock: false } : {}
}

const deals = (): Deal[] =>
  lines.map(([saleName, picture, salePrice, marketPrice, showSaleNumber, labelNames = ''], index) => {
    const store = stores[index % stores.length]!
    return {
      id: 100 + index,
      saleName,
      saleFileIdsUrl: [`/static/sandbox/${picture}.png`],
      labelNames,
      priceTitle: '限時優惠',
      salePrice,
      marketPrice,
      hasStock: true,
      usableCouponFlag: index % 3 === 0 ? 1 : 0,
      showSaleNumber,
      storeRegion: store.storeRegion,
      storeAddress: store.storeAddress,
      timestamp: phoneTime(),
      isPreheat: 0,
      isRemindClose: 0,
      store,
      ...specials(index),
    }
  })

/** Metres, near enough for a city. */
function distanceTo({ latitude, longitude }: Store, from: { latitude: number; longitude: number }): number {
  const [north, east] = [(latitude - from.latitude) * 111_000, (longitude - from.longitude) * 102_900]
  return Math.round(Math.hypot(north, east))
}

/** By the value of `orderType`; without one the operator's own order. */
const orders: Record<string, (one: SaleListItem, other: SaleListItem) => number> = {
  3: (one, other) => Number(other.showSaleNumber) - Number(one.showSaleNumber),
  4: (one, other) => Number(one.salePrice) - Number(other.salePrice),
  5: (one, other) => Number(other.salePrice) - Number(one.salePrice),
  6: (one, other) => (one.distance ?? 0) - (other.distance ?? 0),
}

function asked(context: Context): SaleListItem[] {
  const { latitude, longitude, boothSaleName = '', orderType = '' } = context.req.query()
  const from = latitude && longitude ? { latitude: Number(latitude), longitude: Number(longitude) } : null
  return deals()
    .filter(({ saleName }) => saleName!.includes(boothSaleName))
    .map(({ store, ...deal }) => ({ ...deal, ...(from && { distance: distanceTo(store, from) }) }))
    .sort(orders[orderType] ?? (() => 0))
}

const calls: Calls = (api) => {
  api.get('/prod-api/app/life/bizLifeGroup/groupSaleList', (context) => {
    const found = asked(context)
    return rows(context, pageOf(context, found), found.length)
  })
}

export default {
  title: 'Deals',
  calls: [calls, orderCalls],
  fixed: { ...fixedDeals, ...fixedOrders },
} satisfies Business
