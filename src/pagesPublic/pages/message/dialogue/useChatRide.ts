import { computed, shallowRef } from 'vue'
import { type LiveryOrder, liveryOrderByTelecallOrderNo } from '@/common/api/taxi'
import { useNewest } from '@/common/use/useNewest'
import { useOwed } from '@/common/use/useOwed'
import { throwFault } from '@/common/util/fault'
import { alert } from '@/common/util/toast'
import { isOnTheRoad } from '@/features/ride/states'
import { findSuccessor } from '@/features/ride/successor'
import { dial, dialable } from '@/platform/otherApps'
import { usePage } from '@/shell/lifecycle'

/** The ride that is talked about. Its state is the opener's until the order tells its own. */
export function useChatRide() {
  const { query, opener } = usePage()
  const newest = useNewest()
  const order = shallowRef<LiveryOrder>()
  const orderNo = computed(() => order.value?.telecallOrderNo || (query.orderNo ?? ''))

  async function load(number = orderNo.value): Promise<void> {
    const { data } = await newest(liveryOrderByTelecallOrderNo({ id: number }))
    if (!data) return
    const next = await newest(findSuccessor(data))
    if (next) return load(next.telecallOrderNo)
    order.value = data
  }
  if (orderNo.value) useOwed([() => load()])

  opener.on<LiveryOrder>('ride', (ride) => {
    newest.drop()
    order.value = ride
  })

  async function callDriver() {
    const phone = dialable(String(order.value?.liveryInfo.driverPhone ?? ''))
    if (phone) await dial(phone).catch(() => {})
    else alert('暫無司機聯繫方式')
  }

  return {
    /** A ride that is handed to another car goes on under another number, and with another driver. */
    orderNo,
    driverName: computed(() => order.value?.liveryInfo.driverName ?? ''),
    isChatToDriver: computed(
      () => orderNo.value !== '' && isOnTheRoad(Number(order.value?.status ?? query.orderStatus)),
    ),
    callDriver,
    /** Asks where the ride stands, after a refusal for example. */
    reload: () => load().catch(throwFault),
  }
}
