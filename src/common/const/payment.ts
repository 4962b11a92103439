/**
 * The channel codes that a payment coupon lists, with their channel numbers:
 * 1 Bank of China, 2 ICBC, 3 Tai Fung Bank, 4 WeChat, 5 Alipay, 7 ICBC WeChat.
 */
export const PAY_COUPON_TYPE = [
  { value: 'BOC_NOFEEL', id: 1 },
  { value: 'BOC_ONLINE', id: 1 },
  { value: 'ICBC_NOFEEL', id: 2 },
  { value: 'ICBC_ONLINE', id: 2 },
  { value: 'TAIFUNG_NOFEEL', id: 3 },
  { value: 'TAIFUNG_ONLINE', id: 3 },
  // Some coupons misspell the code.
  { value: 'TAIFUNG_ONLNE', id: 3 },
  { value: 'WECHAT_NOFEEL', id: 4 },
  { value: 'WECHAT_ONLINE', id: 4 },
  { value: 'ALIPAY_NOFEEL', id: 5 },
  { value: 'ALIPAY_ONLINE', id: 5 },
  { value: 'ICBC_WECHAT_NOFEEL', id: 7 },
  { value: 'ICBC_WECHAT_ONLINE', id: 7 },
]

/** The channels that can pay without asking, and those that open the bank's or wallet's app. */
export const SUPPORTS_TYPE = () => ({ senseless: [1, 2, 3], wakeUp: [1, 2, 3, 4, 7] })

/** The ways in which a deal or a coach ticket was paid, by the order's own codes, which aren't channel numbers. */
export const PAY_TYPE = [
  { value: 0, i18n: 'order.order.none' },
  { value: 1, i18n: 'order.order.ICBCPayment' },
  { value: 2, i18n: 'order.order.BankOfChinaPayment' },
  { value: 3, i18n: 'order.order.DafengBank' },
  { value: 4, i18n: 'order.order.WeChatPayment' },
  { value: 7, i18n: 'order.order.WeChatPayment' },
  { value: 8, i18n: 'order.order.MacaoBankOfChinaPayment' },
]
