export const LOG_OPERATOR = { VIEW: 'view', CLICK: 'click' } as const

/**
 * Two digits for each level of a page tree. Screens put some names together: where a booking began and its ride kind
 * (0 now, 1 booked, 2 airport pick-up), or a coach step and its order type (4 one way, 5 return).
 */
export const LOG_PAGE = {
  INDEX_PAGE: '01',
  INDEX_0: '0101',
  INDEX_1: '0102',
  INDEX_2: '0103',
  INDEX_CONFIRM_0: '010101',
  INDEX_CONFIRM_1: '010201',
  INDEX_CONFIRM_2: '010301',

  MACAO_PAGE: '02',
  MACAO_0: '0201',
  MACAO_1: '0202',
  MACAO_2: '0203',
  MACAO_CONFIRM_0: '020101',
  MACAO_CONFIRM_1: '020201',
  MACAO_CONFIRM_2: '020301',

  HKMACAO_PAGE: '03',
  HKMACAO_VOTEDATE_4: '0301',
  HKMACAO_SUBMITORDER_4: '030101',
  HKMACAO_TOBEPAID_4: '03010101',
  HKMACAO_PAYMENTORDER_4: '0301010101',
  HKMACAO_VOTEDATE_5: '0302',
  HKMACAO_SUBMITORDER_5: '030201',
  HKMACAO_TOBEPAID_5: '03020101',
  HKMACAO_PAYMENTORDER_5: '0302010101',

  LIFE_PAGE: '04',
  HK_MO_JET: '05',
  OVERSEAS_TAXI: '06',
  LUNET_BUY: '07',

  TRAVEL: '08',
  TRAVEL_ONEWAY: '0801',
  TRAVEL_CHARTER: '0802',
  TRANSFER: '09',
  TRANSFER_UP: '0901',
  TRAVEL_DROP: '0902',

  INDEX_SHOP: '10',
  INDEX_KESTO: '11',
  KESTO_ORDER_LIST: '1101',
  INDEX_SHIP: '12',
  WECHAT_ACTIVITY: '13',
} as const
