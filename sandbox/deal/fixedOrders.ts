/*
 * Holds ready answers to two calls, the booths and the search for deal names, and exports a sample
 * store for use elsewhere. The search returns bare names that contain the keyword, not deals.
 */
import type { LifeBooth, LifeStore } from '../../src/common/api/purchase'
import { type Answers, data, picture } from '../fixed'

export const cafe: LifeStore = {
  id: 51,
  storeId: 51,
  storeName: '濠江茶室（官也街店）',
  storeAddress: '氹仔官也街 21 號',
  storeFileIdsUrl: [picture('deal/tart')],
  distance: 860,
  businessTime: '11:00-21:00',
  storeContactPhone: '28820051',
  latitude: 22.15075,
  longitude: 113.56167,
}

/**
 * The booth with `redirectType` 1 carries the address it leads to; the one with 2 has none.
 */
const booths: LifeBooth[] = [
  { id: 1, boothType: 1, boothLogoFileIdUrl: [picture('banner/tea')], redirectType: 2 },
  {
    id: 2,
    boothType: 1,
    boothLogoFileIdUrl: [picture('banner/shop')],
    redirectType: 1,
    redirectUrl: 'http://operator.localhost/deals',
  },
]

const dealNames = ['葡式下午茶雙人套餐', '葡國雞四人餐', '海景酒店自助晚餐', '足部按摩 60 分鐘', '手沖咖啡兩杯']
export const fixedOrders: Answers = {
  'GET /app/life/bizLifeBooth/getBoothList': data(booths),
  'GET /app/life/bizLifeGroup/listSaleNameByKeyword': data(({ keyword = '' }) =>
    dealNames.filter((name) => name.includes(keyword)),
  ),
}
