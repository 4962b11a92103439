import { beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { request } from '@/common/request'
import type { ShownCoupon } from '@/features/coupon/records'
import { loadTexts, setLocale } from '@/locale'
import type { Query } from '@/shell/address'
import { describe } from './description'
import { qrCodeOf, sourceOf } from './source'

vi.mock('@/common/request', () => ({ request: vi.fn() }))

const coupon = (fields: Partial<ShownCoupon>): ShownCoupon => ({
  couponName: '',
  couponType: 1,
  discountValue: 10,
  applicableScope: 1,
  ...fields,
})
const limited = { applicableScope: 4, limitFlag: 1, limitBusiness: 'CALL,SALE' }

beforeAll(async () => {
  await setLocale('zh-Hant')
  await loadTexts('start')
})
beforeEach(() => {
  const data = { validBeginTime: '2025-03-01 09:05:00', validEndTime: '2025-03-31 23:59:59', ruleContent: 'rules' }
  vi.mocked(request)
    .mockReset()
    .mockResolvedValue({ code: 200, data } as never)
})

it.each<[Partial<ShownCoupon>, string, string | undefined]>([
  [
    { ...limited, applicableValue: 'ICBC_NOFEEL,WECHAT_ONLINE', fullAmount: 50 },
    '使用條件',
    '限電召的士、灣區生活業務使用，限工商銀行無感支付、微信支付使用，訂單金額滿50可用',
  ],
  [{ applicableScope: 4, fullAmount: 50 }, '使用條件', '平台通用，訂單金額滿50可用'],
  [{ applicableScope: 2, applicableValue: 'CALL', fullAmount: '0.00' }, '使用條件', '無'],
  [limited, '可用業務', '電召的士、灣區生活'],
  [{ applicableScope: 4, limitFlag: 3 }, '可用業務', '限指定商家可用'],
  [{ discountCap: 30 }, '優惠金額', '立減MOP10'],
  [{ discountValue: null as never }, '優惠金額', ''],
  [{ couponType: 2, discountValue: undefined, discountCapFlag: 1, discountCap: 30 }, '優惠金額', '最高抵扣MOP30'],
  [
    { couponType: 2, discountValue: 0.85, discountCapFlag: 1, discountCap: 30 },
    '優惠金額',
    '立享8.5 折，最高抵扣MOP30',
  ],
  [{ validBeginTime: 'a', changeValidEndTime: 'b' }, '有效期', undefined],
  [{ applicableScope: 3, ticketNo: 'QV1' }, '优惠券码', 'QV1'],
  [{ ruleContent: '一\\n二\\n三' }, '規則說明', '一\n二\n三'],
])('%o: %s', (fields, label, text) => expect(new Map(describe(coupon(fields))).get(label)).toBe(text))

const entry = { couponId: 7, couponName: 'entry', isTime: true, changeValidEndTime: 'as handed' }
const validity = { validBeginTime: '2025.03.01 09:05:00', changeValidEndTime: '2025.03.31 23:59:59' }

it.each<[Query, string, object]>([
  [
    { id: '50', infoId: '9', iconState: '4' },
    'sysCustomerCoupon/detail/50',
    { ...validity, isTime: true, iconState: '4' },
  ],
  [{ id: '1' }, 'sysCouponInfo/info/7', { ...entry, ruleContent: 'rules' }],
  [{ infoId: '9' }, 'sysCouponInfo/info/9', { isTime: false, couponNumber: 0 }],
])('opened with %o it asks for %s', async (query, path, shown) => {
  expect(await sourceOf(query, entry)!()).toMatchObject(shown)
  expect(vi.mocked(request).mock.calls.map(([{ url }]) => url)).toEqual([`/app/${path}`])
})

it.each<Query>([{ id: '1' }, {}])('has nothing to ask for %o after a reload', (query) =>
  expect(sourceOf(query, {})).toBeUndefined(),
)

it.each<[number, Query, string | undefined]>([
  [5, { id: '50', type: '' }, 'scan'],
  [5, { id: '50', type: 'gray' }, undefined],
  [5, { infoId: '9' }, undefined],
  [3, { id: '50' }, undefined],
])('scope %s opened with %o shows the code %s', (applicableScope, query, code) =>
  expect(qrCodeOf(coupon({ applicableScope, ticketNo: 'QV1', ticketQrCode: 'scan' }), query)).toBe(code),
)
