/** The tables of the personal centre. */

/** The businesses that feedback can be about. */
export const SCENE_LIST = [
  {
    value: 1,
    i18n: 'common.businessType.macaoTaxi',
    businessCode: 'VIDIV_EROD',
    icon: '/static/images/person/macaoTaxi.png',
    cn: '电召的士',
  },
  {
    value: 2,
    i18n: 'common.businessType.taxi',
    businessCode: 'KESTO',
    icon: '/static/images/person/taxi.png',
    cn: '普通的士',
  },
  {
    value: 3,
    i18n: 'common.businessType.overseasTaxi',
    businessCode: 'OVERSEAS_TAXI',
    icon: '/static/images/person/overseasTaxi.png',
    cn: '跨境打车',
  },
  {
    value: 4,
    i18n: 'common.businessType.HKMOJet',
    businessCode: 'HK_MO_JET',
    icon: '/static/images/person/HKMOJet.png',
    cn: '船票',
  },
  {
    value: 5,
    i18n: 'common.businessType.HKMOExpress',
    businessCode: 'HK_MO_EXPRESS',
    icon: '/static/images/person/HKMOExpress.png',
    cn: '港澳快线',
  },
  {
    value: 6,
    i18n: 'common.businessType.life',
    businessCode: 'LIFE',
    icon: '/static/images/person/life.png',
    cn: '吃喝玩乐',
  },
]

/** The banks and wallets by their channel numbers. */
export const MINE_BANK_LIST = [
  { value: 1, i18n: 'mine.senSelessPayment.bank.unionPay', cn: '中国银行' },
  { value: 2, i18n: 'mine.senSelessPayment.bank.icbc', cn: '工商银行' },
  { value: 3, i18n: 'mine.senSelessPayment.bank.taiFung', cn: '大丰银行' },
  { value: 4, i18n: 'mine.senSelessPayment.bank.weChat', cn: '微信' },
  { value: 5, i18n: 'mine.senSelessPayment.bank.aliPay', cn: '支付宝' },
]

/** The actions for a bound card that isn't the preferred one. */
export const SENSELESS_PAYMENT_OPERATER = [
  { value: 0, i18n: 'mine.senSelessPayment.action.unBind', cn: '解綁無感支付' },
  { value: 1, i18n: 'mine.senSelessPayment.action.priority', cn: '設置為優先支付' },
]
