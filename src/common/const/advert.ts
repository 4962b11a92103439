/** The pages that ask for adverts. */
export const QUVA_ADVERT_TYPE = {
  OPEN: 'ad_open_type',
  TRAVEL: 'travel',
  LIFE: 'life',
  MALL: 'health',
  MESSAGE: 'message',
  MINE: 'mine',
  CALL: 'call',
  PAY_SUCCESS: 'pay_success',
  ORDER_LIST: 'order_list',
} as const

export const ADVERT_VARIETY = { launch: '1', popup: '2', floating: '3', banner: '4', carIcon: '5' } as const

/** Places of a page's banners, as `bannerPosition` tells them. */
export const TRAVEL_BANNER_POSITION = {
  top: '1',
  map: '2',
  bottom_1: '3',
  bottom_2_1: '4',
  bottom_2_2: '5',
  bottom_2_3: '6',
} as const
export const MINE_BANNER_POSITION = { bottom_1: '1' } as const
export const PAY_SUCCESS_BANNER_POSITION = { bottom: '1' } as const
export const ORDER_LIST_BANNER_POSITION = { top: '1' } as const
