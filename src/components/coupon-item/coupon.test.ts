import { beforeAll, describe, expect, test } from 'vitest'
import type { Coupon } from '@/common/api/coupon'
import { loadTexts, setLocale } from '@/locale'
import { amountOf, channelBadge, discountOf, scopeText, whereToUse } from './coupon'

const coupon = (fields: Partial<Coupon>): Coupon => ({
  id: 1,
  couponName: '',
  couponType: 1,
  discountValue: 10,
  applicableScope: 1,
  ...fields,
})

beforeAll(async () => {
  await setLocale('zh-Hant')
  await loadTexts('start')
})

test.each([
  [0.85, 8.5],
  ['0.66', 6.6],
  [0.8, 8],
  [0.57, 5.7],
  [null, ''],
  [undefined, ''],
  ['', ''],
])('%s of the price is %s', (value, shown) => expect(discountOf(coupon({ discountValue: value! }))).toBe(shown))

test.each([
  [10, 10],
  ['7.5', '7.5'],
  [0, ''],
  ['0.00', ''],
  [null, ''],
])('an amount of %s is shown as "%s"', (value, shown) =>
  expect(amountOf(coupon({ discountValue: value! }))).toBe(shown),
)

describe('the scope in words', () => {
  test.each<[Partial<Coupon>, string]>([
    [{ applicableScope: 1 }, '平台通用'],
    [{ applicableScope: '2', applicableValue: 'CALL,SALE' }, '限電召的士、灣區生活業務使用'],
    [
      { applicableScope: 2, applicableValue: 'CALL,TRAVEL_CHARTER', subApplicableValue: 'ONEWAY,CHARTER' },
      '限電召的士、旅遊包車-單程包車、旅遊包車-時段包車業務使用',
    ],
    [{ applicableScope: 2, applicableValue: 'TRAVEL_CHARTER', subApplicableValue: 'TRANSFER' }, '限接送機業務使用'],
    [{ applicableScope: 2, applicableValue: '' }, ''],
    [{ applicableScope: 2, applicableValue: 'FERRY' }, ''],
    [{ applicableScope: 2, applicableValue: 'FERRY,CALL' }, '限電召的士業務使用'],
    [{ applicableScope: 3 }, '限指定商品可用'],
    [{ applicableScope: 4 }, '平台通用'],
    [{ applicableScope: 4, limitFlag: '' }, '平台通用'],
    [{ applicableScope: 4, limitFlag: '1', limitBusiness: 'SHOP' }, '限商城業務使用'],
    [{ applicableScope: 4, limitFlag: 2 }, '限指定商品可用'],
    [{ applicableScope: 4, limitFlag: 3 }, '限指定商家可用'],
    [{ applicableScope: '5' }, '限指定商家可用'],
    [{ applicableScope: 9 }, ''],
  ])('%o: %s', (fields, text) => expect(scopeText(coupon(fields))).toBe(text))
})

test.each([
  [4, 'ICBC_NOFEEL', '工銀支付'],
  ['4', 'TAIFUNG_ONLNE', '大豐支付'],
  [4, 'ICBC_WECHAT_NOFEEL', '微信無感支付'],
  [4, 'ICBC_NOFEEL,WECHAT_ONLINE', ''],
  [4, undefined, ''],
  [3, 'SALE', ''],
  [2, 'BOC_ONLINE', ''],
  [1, 'BOC_ONLINE', ''],
])('scope %s for %s wears the badge "%s"', (applicableScope, applicableValue, badge) =>
  expect(channelBadge(coupon({ applicableScope, applicableValue }))).toBe(badge),
)

describe('go to use', () => {
  test.each<[Partial<Coupon>, ReturnType<typeof whereToUse>, ReturnType<typeof whereToUse>]>([
    [{ applicableScope: 1 }, 'home', 'home'],
    [
      { applicableScope: 2, applicableValue: 'TRAVEL_CHARTER', subApplicableValue: 'ONEWAY' },
      { business: 'TRAVEL_CHARTER', sub: 'ONEWAY' },
      { business: 'TRAVEL_CHARTER', sub: 'ONEWAY' },
    ],
    [{ applicableScope: '2', applicableValue: 'CALL,SALE' }, 'home', 'home'],
    [{ applicableScope: 3 }, 'deals', 'deals'],
    [{ applicableScope: 4, limitFlag: 1, limitBusiness: 'SALE,SHOP' }, { business: 'SALE,SHOP' }, { business: 'SALE' }],
    [{ applicableScope: 4, limitFlag: 2 }, 'home', 'home'],
    [{ applicableScope: 5 }, 'home', 'home'],
  ])('%o: from the card %o, just won %o', (fields, fromCard, justWon) => {
    expect(whereToUse(coupon(fields))).toEqual(fromCard)
    expect(whereToUse(coupon(fields), true)).toEqual(justWon)
  })
})
