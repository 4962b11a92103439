/** The channels that a payment coupon can be for, by their full names. Coupons carry the spelling "TAIFUNG_ONLNE" too. */
export const COUPON_PAY_LIST = [
  { value: 'BOC_NOFEEL', i18n: 'mine.coupon.payment.BOC_NOFEEL', cn: '中银无感' },
  { value: 'BOC_ONLINE', i18n: 'mine.coupon.payment.BOC_ONLINE', cn: '中银唤醒' },
  { value: 'ICBC_NOFEEL', i18n: 'mine.coupon.payment.ICBC_NOFEEL', cn: '工银无感' },
  { value: 'ICBC_ONLINE', i18n: 'mine.coupon.payment.ICBC_ONLINE', cn: '工银唤醒' },
  { value: 'TAIFUNG_NOFEEL', i18n: 'mine.coupon.payment.TAIFUNG_NOFEEL', cn: '大丰无感' },
  { value: 'TAIFUNG_ONLINE', i18n: 'mine.coupon.payment.TAIFUNG_ONLINE', cn: '大丰唤醒' },
  { value: 'TAIFUNG_ONLNE', i18n: 'mine.coupon.payment.TAIFUNG_ONLINE', cn: '大丰唤醒' },
  { value: 'WECHAT_NOFEEL', i18n: 'mine.coupon.payment.WECHAT_NOFEEL', cn: '微信无感' },
  { value: 'WECHAT_ONLINE', i18n: 'mine.coupon.payment.WECHAT_ONLINE', cn: '微信唤醒' },
  { value: 'ALIPAY_NOFEEL', i18n: 'mine.coupon.payment.ALIPAY_NOFEEL', cn: '支付宝无感' },
  { value: 'ALIPAY_ONLINE', i18n: 'mine.coupon.payment.ALIPAY_ONLINE', cn: '支付宝唤醒' },
  { value: 'ICBC_WECHAT_NOFEEL', i18n: 'mine.coupon.payment.WECHAT_NOFEEL', cn: '微信无感' },
  { value: 'ICBC_WECHAT_ONLINE', i18n: 'mine.coupon.payment.WECHAT_ONLINE', cn: '微信唤醒' },
]

/** The same by the short names that fit on a badge. */
export const COUPON_PAY_LIST1 = [
  { value: 'BOC_NOFEEL', i18n: 'mine.coupon.payment1.BOC_NOFEEL', cn: '中银无感' },
  { value: 'BOC_ONLINE', i18n: 'mine.coupon.payment1.BOC_ONLINE', cn: '中银唤醒' },
  { value: 'ICBC_NOFEEL', i18n: 'mine.coupon.payment1.ICBC_NOFEEL', cn: '工银无感' },
  { value: 'ICBC_ONLINE', i18n: 'mine.coupon.payment1.ICBC_ONLINE', cn: '工银唤醒' },
  { value: 'TAIFUNG_NOFEEL', i18n: 'mine.coupon.payment1.TAIFUNG_NOFEEL', cn: '大丰无感' },
  { value: 'TAIFUNG_ONLINE', i18n: 'mine.coupon.payment1.TAIFUNG_ONLINE', cn: '大丰唤醒' },
  { value: 'TAIFUNG_ONLNE', i18n: 'mine.coupon.payment1.TAIFUNG_ONLINE', cn: '大丰唤醒' },
  { value: 'WECHAT_NOFEEL', i18n: 'mine.coupon.payment1.WECHAT_NOFEEL', cn: '微信无感' },
  { value: 'WECHAT_ONLINE', i18n: 'mine.coupon.payment1.WECHAT_ONLINE', cn: '微信唤醒' },
  { value: 'ALIPAY_NOFEEL', i18n: 'mine.coupon.payment1.ALIPAY_NOFEEL', cn: '支付宝无感' },
  { value: 'ALIPAY_ONLINE', i18n: 'mine.coupon.payment1.ALIPAY_ONLINE', cn: '支付宝唤醒' },
  { value: 'ICBC_WECHAT_NOFEEL', i18n: 'mine.coupon.payment.WECHAT_NOFEEL', cn: '微信无感' },
  { value: 'ICBC_WECHAT_ONLINE', i18n: 'mine.coupon.payment.WECHAT_ONLINE', cn: '微信唤醒' },
]
