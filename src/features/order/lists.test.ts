import { describe, expect, it, vi } from 'vitest'
import { request } from '@/common/request'
import { LIST, type OrderListItem, getOrderList, rowsOf, withChange } from './lists'
import type { RowChange } from './rowChanges'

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

it.each([
  ['a mall order', LIST.mall, { listType: 'shopping', id: '2' }, [0, 9, 0, 0]],
  ['an order that isn’t listed', LIST.mall, { listType: 'shopping', id: 5 }, [0, 0, 0, 0]],
  ['an unknown kind of list', LIST.mall, { listType: 'deals', id: 2 }, [0, 0, 0, 0]],
  ['an id that another business’s row has too', LIST.goods, { listType: 'shopping', id: 2 }, [0, 0, 0, 0]],
  ['a ride, whose row has an id of its own', LIST.taxi, { listType: 'taxi', id: 30 }, [0, 0, 9, 0]],
  ['a ride with the id of another ride’s row', LIST.taxi, { listType: 'taxi', id: 3 }, [0, 0, 0, 0]],
  ['a coach trip, which only its legs name', LIST.coach, { listType: 'coach', id: '40' }, [0, 0, 0, 9]],
])('a detail page reports on %s', (_case, business, change, states) => {
  const marks = [
    { id: 1 },
    { id: 2 },
    { id: 3, detail: { id: 30 } },
    { detail: { expressInfoList: [{ expressId: 40 }] } },
  ]
  const items = marks.map((mark) => ({ ...mark, status: 0 }) as OrderListItem)
  expect(withChange(business, items, { ...change, status: 9 } as RowChange)).toMatchObject(
    marks.map((mark, place) => ({ ...mark, status: states[place] })),
  )
})
