import { type Ref, shallowRef } from 'vue'
import type { Id } from '@/common/api/call'
import { type IntegralConfig, pointsRulesInfo } from '@/common/api/customer'
import { throwFault } from '@/common/util/fault'
import type { OrderListItem } from '@/features/order/lists'
import { onAppEvent } from '@/shell/events'
import { onShow } from '@/shell/lifecycle'

type RowChange = { listType: string; id: Id }

/** What the mall's rows need: the rules of points, and the states that their detail pages have learnt. */
export function useMallOrders(items: Ref<OrderListItem[]>, isListed: () => boolean) {
  const integralConfig = shallowRef<Partial<IntegralConfig>>()
  onShow(() => {
    if (!integralConfig.value) pointsRulesInfo().then(({ data }) => (integralConfig.value = data ?? {}), throwFault)
  })

  onAppEvent<RowChange>('refreshOrderData', (change) => {
    // Another business's order may have the same id.
    if (change.listType !== 'shopping' || !isListed()) return
    const isMeant = (item: OrderListItem) => 'id' in item && String(item.id) === String(change.id)
    items.value = items.value.map((item) => (isMeant(item) ? { ...item, ...change } : item))
  })

  return { integralConfig }
}
