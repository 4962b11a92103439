/** The kinds of deals, as pages and lists name them. */
export const BUSINESS_MARKET_TYPE = { groupSale: 'group', boothSale: 'booth', flashSale: 'flash' } as const

export const BUSINESS_ORDER_TYPE_ARRAY = [
  { value: 1, i18n: 'life.index.order.smart', cn: '智能排序' },
  { value: 2, i18n: 'life.index.order.popularity', cn: '人气优先' },
  { value: 3, i18n: 'life.index.order.sale', cn: '销量优先' },
  { value: 4, i18n: 'life.index.order.lowPrice', cn: '低价优先' },
  { value: 5, i18n: 'life.index.order.highPrice', cn: '高价优先' },
  { value: 6, i18n: 'life.index.order.distance', cn: '距离优先' },
]

/** The states of a flash sale's session. */
export const BUSINESS_BOOTH_STATUS_ARRAY = [
  { value: 0, i18n: 'life.index.boothStatus.willStart', cn: '即将开始' },
  { value: 1, i18n: 'life.index.boothStatus.underway', cn: '进行中' },
  { value: 2, i18n: 'life.index.boothStatus.finish', cn: '已结束' },
]

/** The businesses that coupons, adverts and orders name. */
export const BUSINESS_TYPE = [
  { value: 'CALL', i18n: 'order.order.callTaxi' },
  { value: 'SALE', i18n: 'order.order.groupPurchase' },
  { value: 'EXPRESS', i18n: 'order.order.HKMOExpress' },
  { value: 'LUNET', i18n: 'mine.coupon.item.LUNET' },
  { value: 'SHOP', i18n: 'mine.coupon.item.SHOP' },
  { value: 'TRAVEL_CHARTER', i18n: 'mine.coupon.item.TRAVEL_CHARTER' },
  { value: 'KESTO', i18n: 'mine.coupon.item.KESTO' },
]
