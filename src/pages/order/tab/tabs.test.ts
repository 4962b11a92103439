import { expect, it } from 'vitest'
import type { AppBusinessConfig } from '@/common/api/order'
import { askedTab, canShowList, charterDetailUrl, checkAppList, tabsOf, withCounts } from './tabs'

const business = (businessCode: string, more = {}) => ({ businessCode, ...more }) as AppBusinessConfig
const tabs = tabsOf(
  ['VIDIV_EROD', 'LIFE', 'SHOP', 'TRAVEL_CHARTER', 'CROSSBORDER'].map((code) => business(code)),
  'en',
)

it.each<[Record<string, string>, string | undefined, string | undefined]>([
  [{ type: 'CALL', businessCode: 'VIDIV_EROD' }, 'VIDIV_EROD', 'VIDIV_EROD'],
  [{ type: 'CROSSBORDER', businessCode: 'TRAVEL_CHARTER' }, 'CROSSBORDER', 'TRAVEL_CHARTER'],
  [{ type: 'SHOP' }, 'SHOP', 'SHOP'],
  [{ businessCode: 'LIFE' }, 'LIFE', 'LIFE'],
  [{ type: 'ONEWAY', businessCode: 'GONE' }, 'TRAVEL_CHARTER', 'TRAVEL_CHARTER'],
  [{ type: 'ZORB' }, undefined, undefined],
  [{}, undefined, undefined],
])('%j opens %s at the first load, and %s later', (request, first, later) => {
  expect([true, false].map((isFirst) => askedTab(tabs, request, isFirst)?.businessCode)).toEqual([first, later])
})

it.each([
  [null, true, false],
  ['/pages/order/index?type=LIFE', true, true],
  ['/pagesOrder/pages/list?type=LIFE', true, true],
  ['/pages/order/index?type=FERRY', true, false],
  ['/pagesFerry/pages/orders', false, false],
  ['https://a.mo/pages/order', false, true],
])('the app draws the list at %j: %s, and can show it: %s', (link, isNative, canShow) => {
  expect([checkAppList(link), canShowList(link)]).toEqual([isNative, canShow])
})

it('names a tab in traditional Chinese where it has no other name', () => {
  const names = { historyNameZhHant: '團購', historyNameZhHans: '团购', historyNameEn: '' }
  const named = (['zh-Hans', 'en'] as const).map((language) => tabsOf([business('LIFE', names)], language)[0]!.name)
  expect(named).toEqual(['团购', '團購'])
})

it('takes nothing but counts from a later answer', () => {
  const shown = [business('LIFE', { remindNum: 2, historyLink: 'old' }), business('SHOP', { remindNum: 3 })]
  expect(withCounts(shown, [business('NEW'), business('LIFE', { historyLink: 'new' })])).toEqual([
    business('LIFE', { historyLink: 'old' }),
    business('SHOP', { remindNum: 3 }),
  ])
})

it('keeps a charter’s id from adding to its address', () => {
  const { searchParams } = new URL(charterDetailUrl({ type: 'TRANSFER', orderId: '7&token=x#', paySuccess: 'true' })!)
  expect([...searchParams]).toEqual([
    ['orderId', '7&token=x#'],
    ['orderType', 'TRANSFER'],
    ['appTitle', '订单详情'],
    ['orderStatus', 'true'],
  ])
  expect(charterDetailUrl({ type: 'purchase', orderId: '7' })).toBeUndefined()
})
