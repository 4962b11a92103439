/*
 * Holds ready answers to the calls that browse deals, keyed by method and path. Small builders
 * turn short argument lists into complete rows, and the rows are built once, when the module
 * loads. The two sale lists share one search by name, while the other calls answer with the same
 * data whatever is asked.
 */
import type { FlashSession, GoodsType, LifeBoothDetail, SaleListItem, SearchKeyword } from '../../src/common/api/deals'
import { type Answers, data, date, list, picture, time } from '../fixed'

/**
 * One name fills all three name fields and one picture all three picture fields, so a row fits a
 * group, flash or booth list alike. The number sold is derived from the id to make the rows
 * differ: 201 % 7 is 5, which gives 40 + 5 * 31 = 195.
 */
const deal = (
  id: number,
  name: string,
  dish: string,
  salePrice: number,
  marketPrice: number,
  region: string,
): SaleListItem => ({
  id,
  saleName: name,
  flashSaleName: name,
  boothSaleName: name,
  saleFileIdsUrl: [picture(`deal/${dish}`)],
  flashFileIdsUrl: [picture(`deal/${dish}`)],
  boothFileIdsUrl: [picture(`deal/${dish}`)],
  labelNames: '隨時退,免預約',
  salePrice,
  marketPrice,
  hasStock: true,
  usableCouponFlag: 0,
  showSaleNumber: 40 + (id % 7) * 31,
  storeRegion: region,
  storeAddress: region,
  timestamp: Date.now(),
  saleBeginTime: time(-10),
  saleEndTime: time(50),
})

const dealList = [
  deal(201, '葡式下午茶雙人套餐', 'tea', 188, 256, '氹仔'),
  deal(202, '海鮮鍋四人餐', 'seafood', 468, 620, '路氹城'),
  deal(203, '豪華雙人房一晚連早餐', 'hotel', 980, 1480, '路氹城'),
  deal(204, '足部按摩 60 分鐘', 'spa', 168, 238, '澳門半島'),
  deal(205, '蛋撻半打', 'tart', 58, 72, '路環'),
  deal(206, '電影票一張', 'cinema', 65, 90, '澳門半島'),
]

const type = (
  id: number,
  typeNameZhHant: string,
  typeNameZhHans: string,
  typeNameEn: string,
  children: GoodsType[] = [],
): GoodsType => ({
  id,
  typeNameZhHant,
  typeNameZhHans,
  typeNameEn,
  children,
})
/**
 * A single root holds the real choices as its children. The leaves get an empty list by default,
 * so `children` is an array at both levels.
 */
const types = [
  type(1, '全部', '全部', 'All', [
    type(2, '美食', '美食', 'Food'),
    type(3, '酒店', '酒店', 'Hotels'),
    type(4, '休閒', '休闲', 'Leisure'),
  ]),
]

const keyword = (id: number, hant: string, hans: string, en: string): SearchKeyword => ({
  id,
  searchKeyZhHant: hant,
  searchKeyZhHans: hans,
  searchKeyEn: en,
})

const session: FlashSession = {
  id: 71,
  sessionTime: `${date()} 00:00:00`,
  sessionEndTime: `${date(1)} 00:00:00`,
  boothStatus: 1,
}
const tea = [picture('banner/tea')]
const booth: LifeBoothDetail = {
  id: 1,
  boothName: '下午茶時光',
  boothType: 1,
  boothLogoFileIdUrl: tea,
  boothTopFileIdUrl: tea,
  redirectType: 2,
}

/**
 * Matches any part of the name, so 套餐 finds deal 201 alone.
 */
const found = list(({ saleName = '' }) => dealList.filter((item) => item.saleName!.includes(saleName)))

export const fixedDeals: Answers = {
  'GET /app/life/bizLifeFlash/flashSaleList': found,
  'GET /app/life/bizLifeBooth/boothSaleList': found,
  'GET /app/life/bizLifeFlash/getSessionList': data([session]),
  'GET /app/life/bizLifeBooth/getBoothDetail/:id': data(booth),
  'GET /app/life/goodsType/goodsTypeSelect': data(types),
  'GET /app/life/common/getSearchKeyList': data([
    keyword(1, '下午茶', '下午茶', 'Afternoon tea'),
    keyword(2, '自助餐', '自助餐', 'Buffet'),
  ]),
}
