import { expect, it, vi } from 'vitest'
import { shallowRef } from 'vue'
import type { OrderListItem } from '@/features/order/lists'
import { emitAppEvent } from '@/shell/events'
import { inPage } from '../../../../tests/in-page'
import { useMallOrders } from './useMallOrders'

vi.mock('@/common/api/customer', () => ({ pointsRulesInfo: async () => ({ data: null }) }))

it.each([
  ['its own order', { listType: 'shopping', id: '2' }, true, [0, 90]],
  ['an order that isn’t listed', { listType: 'shopping', id: 3 }, true, [0, 0]],
  ['another kind of list', { listType: 'deals', id: 2 }, true, [0, 0]],
  ['an id that another business’s row has too', { listType: 'shopping', id: 2 }, false, [0, 0]],
])('a detail page reports on %s', (_case, change, isListed, states) => {
  const items = shallowRef([1, 2].map((id) => ({ id, orderStatus: 0 }) as OrderListItem))
  const { close } = inPage(() => useMallOrders(items, () => isListed))
  emitAppEvent('refreshOrderData', { ...change, orderStatus: 90 })
  expect(items.value).toMatchObject(states.map((orderStatus) => ({ orderStatus })))
  close()
})
