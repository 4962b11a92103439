import { describe, expect, it, vi } from 'vitest'
import { request } from '@/common/request'
import { type OrderListItem, getOrderList, pageIn, rowsOf } from './lists'

vi.mock('@/common/request', () => ({ request: vi.fn() }))

const TAXI = '/app/order/list'
const DEALS = '/app/life/saleOrder/saleHisOrder'
const GOODS = '/app/life/zorb/pageZorbOrder'
const MALL = '/app/material/saleOrder/saleHisOrder'

it.each([
  ['VIDIV_EROD', 0, TAXI, { searchType: 1, searchStatus: '', linkUrl: '/link' }],
  ['HK_MO_EXPRESS', '2', TAXI, { searchType: 3, searchStatus: '2', linkUrl: '/link' }],
  ['NEW', 'UNPAID', TAXI, { searchType: 1, searchStatus: '', linkUrl: '/link' }],
  ['LIFE', 2, DEALS, { customerId: 7, orderStatus: 2 }],
  ['LIFE', '0', DEALS, { customerId: 7, orderStatus: '' }],
  ['ZORB', 'UNPAID', GOODS, { status: 'UNPAID' }],
  ['ZORB', '0', GOODS, {}],
  ['SHOP', 'UNPAY', MALL, { payStatus: 0, orderStatus: 0 }],
  ['SHOP', 0, MALL, { orderStatus: '' }],
  ['SHOP', '20', MALL, { orderStatus: '20' }],
  ['SHOP', 'AFTER', '/app/bizLifeMaterialSaleOrderAfter/list', {}],
])('%s under the filter %j asks %s for %j', (searchType, searchStatus, url, query) => {
  const page = { pageNum: 2, pageSize: 10 }
  void getOrderList({ searchType, searchStatus, linkUrl: '/link' }, page, 7)
  const [sent] = vi.mocked(request).mock.lastCall!
  expect([sent.url, sent.query]).toEqual([url, { ...query, ...page }])
})

it('takes "nothing to do" for no page', () => {
  expect(() => pageIn({ code: 1002 })).toThrow()
})

describe('the rows of a list', () => {
  const drawn = (business: string, items: unknown[]) =>
    rowsOf(business, items as OrderListItem[]).map(({ item }) => item)
  const ride = { id: 1, orderType: '2' }
  const trip = { orderType: 5, detail: { expressInfoList: [{ expressId: 2 }] } }
  const deal = { id: 3, orderType: 1, saleName: '下午茶' }

  it.each([
    ['VIDIV_EROD', [ride]],
    ['HK_MO_EXPRESS', [trip]],
    ['LIFE', [deal]],
    ['KESTO', []],
  ])('of %s are its own records only', (business, own) => {
    expect(drawn(business, [ride, null, trip, deal])).toEqual(own)
  })

  it('show an order once that two pages brought', () => {
    expect(drawn('HK_MO_EXPRESS', [trip, { ...trip, status: 10 }])).toEqual([{ ...trip, status: 10 }])
  })

  it('keep all records that have no id', () => {
    const bare = { orderType: 4, detail: { expressInfoList: null } }
    expect(drawn('HK_MO_EXPRESS', [bare, bare])).toHaveLength(2)
  })
})
