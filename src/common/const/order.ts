/** A state as the header of an order's detail shows it. Several explanations are the parts of a sentence. */
export interface OrderStateRow {
  value: number
  i18n: string
  icon: string
  explain: string | string[]
}

/** A tab that filters one business's order list; the value 0 is all orders. */
export interface OrderFilter {
  businessCode: string
  orderType: number
  value: number | string
  i18n: string
  payStatus?: string
  /** The count of the business that the tab shows as its badge. */
  subStatus?: string
}

/** A kind of order that passengers pay at the cashier: its business in the order tab, and its pages. */
interface OrderFacts {
  /** The business whose orders the order tab shows when the passenger opens it for the first time. */
  tab: string | undefined
  /** The business whose orders it shows when it was open before. For a new kind, name the same one as in `tab`. */
  business: string | undefined
  /** The page on which the passenger places the order. The way back from the cashier doesn't lead there again. */
  orderingPage: string | undefined
  /** The page that shows a placed order. */
  detail?: string
  /** A payment may win coupons, and the next page then shows them. */
  winsCoupons?: boolean
  /** It belongs to the car charter, whose pages are web pages. */
  isCharter?: boolean
}

/** An order that no driver has answered (106) has no label. */
export const ORDER_STATUS_ARRAY = [
  { value: 100, class: 'qv-text-color-grey', i18n: 'order.allState.successfullySubmitted', cn: '提交成功' },
  { value: 105, class: 'qv-text-color-grey', i18n: 'order.allState.published', cn: '已发布' },
  { value: 110, class: 'qv-text-color-grey', i18n: 'order.allState.responded', cn: '已响应' },
  { value: 115, class: 'qv-text-color-grey', i18n: 'order.allState.successfullyFilled', cn: '预约后补已提交' },
  { value: 120, class: 'qv-text-color-grey', i18n: 'order.allState.failureFilled', cn: '预约后补失敗' },
  { value: 125, class: 'qv-text-color-grey', i18n: 'order.allState.waitingDepart', cn: '待派单' },
  { value: 130, class: 'qv-text-color-grey', i18n: 'order.allState.waitingDepart', cn: '待出发' },
  { value: 135, class: 'qv-text-color-grey', i18n: 'order.allState.receivingCustomers', cn: '接驾中' },
  { value: 140, class: 'qv-text-color-grey', i18n: 'order.allState.inProgress', cn: '进行中' },
  { value: 145, class: 'qv-text-color-red', i18n: 'order.allState.pendingPayment', cn: '待支付' },
  { value: 150, class: 'qv-text-color-grey', i18n: 'order.allState.completed', cn: '已完成' },
  { value: 155, class: 'qv-text-color-red', i18n: 'order.allState.canceled', cn: '已取消' },
  { value: 160, class: 'qv-text-color-grey', i18n: 'order.allState.appointmentFail', cn: '预约失败' },
]

/** The states of a coach order. `canceled` was closed unpaid; a paid order that is given back is `refunded`. */
export const HM_ORDER_STATUS = {
  pendingPayment: 0,
  toBeUsed: 10,
  inProgress: 11,
  canceled: 20,
  completed: 30,
  refunded: 40,
} as const

export const HM_ORDER_STATUS_ARRAY: OrderStateRow[] = [
  {
    value: 0,
    i18n: 'order.allState.pendingPayment',
    icon: '/static/images/daifukuan.png',
    explain: ['order.general_expressLine.remaining', 'order.general_expressLine.automaticShutdown'],
  },
  {
    value: 10,
    i18n: 'order.allState.toBeUsed',
    icon: '/static/images/jinxing.png',
    explain: 'order.general_expressLine.reservedSeat',
  },
  {
    value: 11,
    i18n: 'order.allState.inProgress',
    icon: '/static/images/jinxing.png',
    explain: 'order.general_expressLine.reservedSeat',
  },
  {
    value: 20,
    i18n: 'order.allState.canceled',
    icon: '/static/images/guanbi.png',
    explain: 'order.general_expressLine.overduePayment',
  },
  {
    value: 30,
    i18n: 'order.allState.completed',
    icon: '/static/images/yiwancheng.png',
    explain: 'order.general_expressLine.welcomeToNextUse',
  },
  {
    value: 40,
    i18n: 'order.allState.refunded',
    icon: '/static/images/tuikuan.png',
    explain: 'order.general_expressLine.refunded',
  },
]

/** The states of a group-purchase order. */
export const PURCHASE_ORDER_STATUS = {
  submitted: 0,
  submissionSuccessfully: 1,
  toBeConfirmed: 9,
  toBeUsed: 10,
  toBeShipped: 20,
  toBeReceived: 30,
  refunding: 40,
  refunded: 50,
  completed: 60,
  used: 70,
  expired: 80,
  canceled: 90,
} as const

export const PURCHASE_ORDER_STATUS_ARRAY: OrderStateRow[] = [
  {
    value: 0,
    i18n: 'order.allState.pendingPayment',
    icon: '/static/images/daizhifu.png',
    explain: [
      'order.groupPurchase_groupPurchase.payment',
      'order.groupPurchase_groupPurchase.payment2',
      'order.groupPurchase_groupPurchase.overduePayment',
    ],
  },
  {
    value: 1,
    i18n: 'order.allState.pendingPayment',
    icon: '/static/images/daizhifu.png',
    explain: [
      'order.groupPurchase_groupPurchase.payment',
      'order.groupPurchase_groupPurchase.payment2',
      'order.groupPurchase_groupPurchase.overduePayment',
    ],
  },
  {
    value: 9,
    i18n: 'order.allState.toBeConfirmed',
    icon: '/static/images/success2.png',
    explain: ['order.groupPurchase_groupPurchase.toBeConfirmed', 'order.groupPurchase_groupPurchase.toBeConfirmed2'],
  },
  {
    value: 10,
    i18n: 'order.allState.toBeUsed',
    icon: '/static/images/success2.png',
    explain: [
      'order.groupPurchase_groupPurchase.toBeUsed',
      'order.groupPurchase_groupPurchase.toBeUsed2',
      'order.groupPurchase_groupPurchase.toBeUsed3',
      'order.groupPurchase_groupPurchase.toBeUsed4',
      'order.groupPurchase_groupPurchase.toBeUsed5',
    ],
  },
  {
    value: 20,
    i18n: 'order.allState.toBeShipped',
    icon: '/static/images/success2.png',
    explain: 'order.groupPurchase_groupPurchase.toBeShipped',
  },
  {
    value: 30,
    i18n: 'order.allState.toBeReceived',
    icon: '/static/images/success2.png',
    explain: 'order.groupPurchase_groupPurchase.toBeReceived',
  },
  {
    value: 70,
    i18n: 'order.allState.used',
    icon: '/static/images/success2.png',
    explain: 'order.groupPurchase_groupPurchase.used',
  },
  {
    value: 60,
    i18n: 'order.allState.completed',
    icon: '/static/images/success2.png',
    explain: 'order.groupPurchase_groupPurchase.completed',
  },
  {
    value: 40,
    i18n: 'order.allState.refunding',
    icon: '/static/images/tuikuan2.png',
    explain: 'order.groupPurchase_groupPurchase.refunding',
  },
  {
    value: 50,
    i18n: 'order.allState.refunded',
    icon: '/static/images/success2.png',
    explain: 'order.groupPurchase_groupPurchase.refundSuccessful',
  },
  {
    value: 80,
    i18n: 'order.allState.expired',
    icon: '/static/images/close.png',
    explain: 'order.groupPurchase_groupPurchase.expired',
  },
  {
    value: 90,
    i18n: 'order.allState.canceled',
    icon: '/static/images/cancel.png',
    explain: ['order.groupPurchase_groupPurchase.overduePayment', 'order.groupPurchase_groupPurchase.userCancelled'],
  },
]

/** The states of an order of customised goods. */
export const ZORB_ORDER_STATUS_ARRAY = [
  { value: 'UNPAID', i18n: 'order.allState.pendingPayment' },
  { value: 'CANCELED', i18n: 'order.allState.canceled' },
  { value: 'PAID', i18n: 'order.allState.paid' },
  { value: 'DELIVERED', i18n: 'order.allState.toBeReceived' },
  { value: 'RECEIVED', i18n: 'order.allState.waitingComment' },
  { value: 'COMPLETED', i18n: 'order.allState.completed' },
]

export const MALL_ORDER_STATUS_ARRAY = [
  { value: '0', i18n: 'order.allState.pendingPayment' },
  { value: '9', i18n: 'order.allState.toBeConfirmed' },
  { value: '10', i18n: 'order.allState.toBeUsed' },
  { value: '20', i18n: 'order.allState.toBeShipped' },
  { value: '30', i18n: 'order.allState.toBeReceived' },
  { value: '40', i18n: 'order.allState.refunding' },
  { value: '50', i18n: 'order.allState.refunded' },
  { value: '60', i18n: 'order.allState.completed' },
  { value: '70', i18n: 'order.allState.used' },
  { value: '80', i18n: 'order.allState.expired' },
  { value: '90', i18n: 'order.allState.canceled' },
]

/** The kinds of order lists; the filters add 5 for customised goods and 6 for the mall. */
export const ORDER_TYPE_ARRAY = [
  { value: 1, i18n: 'order.order.callTaxi', cn: '电召的士' },
  { value: 3, i18n: 'order.order.HKMOExpress', cn: '港澳快线' },
  { value: 4, i18n: 'order.order.groupPurchase', cn: '吃喝玩乐' },
]

/** The kinds of orders whose pages are the app's own. */
export const APP_ORDER_TYPE = [{ value: 'HkMacao' }, { value: 'purchase' }, { value: 'ZORB' }]

/** The kinds of order at the cashier, by the `orderType` of its address. */
export const ORDER_KINDS = {
  purchase: {
    tab: 'LIFE',
    business: 'LIFE',
    orderingPage: '/pages/life/purchase/detail',
    detail: '/pages/order/groupPurchase/groupPurchase',
    winsCoupons: true,
  },
  HkMacao: {
    tab: 'HK_MO_EXPRESS',
    business: 'HK_MO_EXPRESS',
    orderingPage: '/pages/HkMacao/submitOrder',
    detail: '/pages/order/general/expressLine',
  },
  SHOP: {
    tab: 'SHOP',
    business: 'SHOP',
    orderingPage: '/pagesMall/pages/order/create',
    detail: '/pagesMall/pages/order/detail',
    winsCoupons: true,
  },
  ZORB: { tab: 'ZORB', business: undefined, orderingPage: undefined, detail: '/pages/order/zorb/detail' },
  CALL: { tab: undefined, business: 'VIDIV_EROD', orderingPage: undefined, winsCoupons: true },
  Benefit: { tab: undefined, business: undefined, orderingPage: undefined },
  POINTS_MALL: { tab: undefined, business: undefined, orderingPage: undefined },
  ONEWAY: { tab: 'TRAVEL_CHARTER', business: undefined, orderingPage: undefined, isCharter: true },
  CHARTER: { tab: 'TRAVEL_CHARTER', business: undefined, orderingPage: undefined, isCharter: true },
  TRANSFER: { tab: 'TRANSFER', business: undefined, orderingPage: undefined, isCharter: true },
  CROSSBORDER: { tab: 'CROSSBORDER', business: 'TRAVEL_CHARTER', orderingPage: undefined, isCharter: true },
  CHARTER_SURCHARGE: { tab: undefined, business: 'TRAVEL_CHARTER', orderingPage: undefined },
} satisfies Record<string, OrderFacts>
export type OrderKind = keyof typeof ORDER_KINDS

/** An address may name a kind that the app doesn't know. */
export const isOrderKind = (kind: string): kind is OrderKind => Object.hasOwn(ORDER_KINDS, kind)
export const factsOf = (kind: string): Partial<OrderFacts> => (isOrderKind(kind) ? ORDER_KINDS[kind] : {})

export const ORDER_SEARCH_STATUS: OrderFilter[] = [
  { businessCode: 'VIDIV_EROD', orderType: 1, value: 0, i18n: 'order.order.tabbar.all' },
  { businessCode: 'VIDIV_EROD', orderType: 1, value: 1, i18n: 'order.allState.inProgress' },
  { businessCode: 'VIDIV_EROD', orderType: 1, value: 2, i18n: 'order.allState.appointment' },
  { businessCode: 'VIDIV_EROD', orderType: 1, value: 3, i18n: 'order.order.tabbar.toBePaid' },
  { businessCode: 'HK_MO_EXPRESS', orderType: 3, value: 0, i18n: 'order.order.tabbar.all' },
  { businessCode: 'HK_MO_EXPRESS', orderType: 3, value: 1, i18n: 'order.order.tabbar.toBePaid' },
  { businessCode: 'HK_MO_EXPRESS', orderType: 3, value: 2, i18n: 'order.allState.toBeUsed' },
  { businessCode: 'HK_MO_EXPRESS', orderType: 3, value: 3, i18n: 'order.allState.refunded' },
  { businessCode: 'LIFE', orderType: 4, value: 0, i18n: 'order.order.tabbar.all' },
  { businessCode: 'LIFE', orderType: 4, value: 1, i18n: 'order.order.tabbar.toBePaid' },
  { businessCode: 'LIFE', orderType: 4, value: 2, i18n: 'order.allState.toBeUsed' },
  { businessCode: 'LIFE', orderType: 4, value: 3, i18n: 'order.allState.refunded' },
  { businessCode: 'ZORB', orderType: 5, value: 0, i18n: 'order.order.zorbTabbar.all' },
  { businessCode: 'ZORB', orderType: 5, value: 'UNPAID', i18n: 'order.order.zorbTabbar.toBePaid' },
  { businessCode: 'ZORB', orderType: 5, value: 'PAID', i18n: 'order.order.zorbTabbar.toBeDeliver' },
  { businessCode: 'ZORB', orderType: 5, value: 'DELIVERED', i18n: 'order.order.zorbTabbar.toBeReceive' },
  { businessCode: 'ZORB', orderType: 5, value: 'COMPLETED', i18n: 'order.order.zorbTabbar.toBeCompleted' },
  { businessCode: 'SHOP', orderType: 6, value: 0, i18n: 'order.order.tabbar.all', payStatus: '' },
  {
    businessCode: 'SHOP',
    orderType: 6,
    value: 'UNPAY',
    i18n: 'order.order.tabbar.toBePaid',
    payStatus: '0',
    subStatus: '0',
  },
  {
    businessCode: 'SHOP',
    orderType: 6,
    value: '20',
    i18n: 'order.order.tabbar.toBeDeliver',
    payStatus: '',
    subStatus: '20',
  },
  {
    businessCode: 'SHOP',
    orderType: 6,
    value: '30',
    i18n: 'order.order.tabbar.toBeReceive',
    payStatus: '',
    subStatus: '30',
  },
  {
    businessCode: 'SHOP',
    orderType: 6,
    value: 'AFTER',
    i18n: 'order.order.tabbar.refundAndAfterSales',
    subStatus: '40',
  },
]

export const ORDER_AFTER_SALE_TYPE = [
  { value: '1', i18n: 'mainMall.afterSale.type.refund', label: '退款' },
  { value: '2', i18n: 'mainMall.afterSale.type.returnAndRefund', label: '退货退款' },
]

export const ORDER_AFTER_SALE_STATUS = [
  {
    value: '99',
    i18n: 'mainMall.afterSale.status.99.listTitle',
    listTip: 'mainMall.afterSale.status.99.listTip',
    detailTitle: 'mall.afterSale.status.99.detailTitle',
    detailTip: 'mall.afterSale.status.99.detailTip',
  },
  {
    value: '0',
    i18n: 'mainMall.afterSale.status.0.listTitle',
    listTip: 'mainMall.afterSale.status.0.listTip',
    detailTitle: 'mall.afterSale.status.0.detailTitle',
    detailTip: 'mall.afterSale.status.0.detailTip',
  },
  {
    value: '1',
    i18n: 'mainMall.afterSale.status.1.listTitle',
    listTip: 'mainMall.afterSale.status.1.listTip',
    detailTitle: 'mall.afterSale.status.1.detailTitle',
    detailTip: 'mall.afterSale.status.1.detailTip',
  },
  {
    value: '2',
    i18n: 'mainMall.afterSale.status.2.listTitle',
    listTip: 'mainMall.afterSale.status.2.listTip',
    detailTitle: 'mall.afterSale.status.2.detailTitle',
    detailTip: 'mall.afterSale.status.2.detailTip',
  },
  {
    value: '3',
    i18n: 'mainMall.afterSale.status.3.listTitle',
    listTip: 'mainMall.afterSale.status.3.listTip',
    detailTitle: 'mall.afterSale.status.3.detailTitle',
    detailTip: 'mall.afterSale.status.3.detailTip',
  },
  {
    value: '4',
    i18n: 'mainMall.afterSale.status.4.listTitle',
    listTip: 'mainMall.afterSale.status.4.listTip',
    detailTitle: 'mall.afterSale.status.4.detailTitle',
    detailTip: 'mall.afterSale.status.4.detailTip',
  },
  {
    value: '5',
    i18n: 'mainMall.afterSale.status.5.listTitle',
    listTip: 'mainMall.afterSale.status.5.listTip',
    detailTitle: 'mall.afterSale.status.5.detailTitle',
    detailTip: 'mall.afterSale.status.5.detailTip',
  },
  {
    value: '6',
    i18n: 'mainMall.afterSale.status.6.listTitle',
    listTip: 'mainMall.afterSale.status.6.listTip',
    detailTitle: 'mall.afterSale.status.6.detailTitle',
    detailTip: 'mall.afterSale.status.6.detailTip',
  },
  {
    value: '7',
    i18n: 'mainMall.afterSale.status.7.listTitle',
    listTip: 'mainMall.afterSale.status.7.listTip',
    detailTitle: 'mall.afterSale.status.7.detailTitle',
    detailTip: 'mall.afterSale.status.7.detailTip',
  },
]

/** The back end's lists of labels: reasons for cancelling, tags of a rating, kinds of identity cards. */
export const ORDER_LABEL = {
  CANCEL: 1,
  EVALUATE: 2,
  REFUND: 3,
  CARDTYPE: 4,
} as const

/** The levels of a rating, from good to bad. */
export const ORDER_EVALUATE_TIP = [
  { value: 1, text: 'order.order.evaluate.good', placeholder: 'order.order.evaluate.goodPlaceholder' },
  { value: 2, text: 'order.order.evaluate.common', placeholder: 'order.order.evaluate.commonPlaceholder' },
  { value: 3, text: 'order.order.evaluate.bad', placeholder: 'order.order.evaluate.badPlaceholder' },
]

export const HM_PASSENGER_TYPE = [
  { value: 1, i18n: 'order.order.betweenHongKongAndMacao.adult' },
  { value: 2, i18n: 'order.order.betweenHongKongAndMacao.children' },
  { value: 3, i18n: 'order.order.betweenHongKongAndMacao.elderly' },
  { value: 4, i18n: 'order.order.betweenHongKongAndMacao.baby' },
]
