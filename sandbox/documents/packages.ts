/*
 * Holds the agreement and the rules for benefit packages, each in Traditional Chinese and English.
 * Both have the type of an entry in `documents`, so they go through the same page builder as the
 * other texts.
 */
import type { documents } from './documents'

export const packageAgreement: (typeof documents)[number] = {
  'zh-Hant': {
    title: '福利包服務協議',
    sections: [
      ['您購買的是甚麼', '福利包是一組優惠券。付款成功後，優惠券會立即放進您的帳戶，只供本人使用。'],
      ['退款', '未使用任何優惠券的福利包，可於有效期內致電客戶服務申請退款。使用過或已過期的，恕不退款。'],
    ],
  },
  en: {
    title: 'Package agreement',
    sections: [
      ['What you buy', 'A package is a set of coupons. They are in your account once you have paid, for you alone.'],
      ['Refunds', 'Call us for a refund while the package is valid and none of its coupons has been used.'],
    ],
  },
}

/**
 * In each section the first text is the heading. The two languages are written separately, so a
 * changed rule has to be changed in both.
 */
export const packageRules: (typeof documents)[number] = {
  'zh-Hant': {
    title: '福利包規則',
    sections: [
      ['有效期', '有效期由付款當日起計。逾期未用的優惠券會失效。'],
      ['使用', '每張訂單可用一張訂單優惠券及一張支付券。部分福利包設有每人購買上限。'],
    ],
  },
  en: {
    title: 'Package rules',
    sections: [
      ['How long', 'A package runs from the day you pay for it. Coupons that are left at its end expire.'],
      ['Using it', 'An order takes one order coupon and one payment coupon. Some packages are limited per person.'],
    ],
  },
}
