import { computed, shallowRef } from 'vue'
import { type LiveryOrder, liveryOrderByTelecallOrderNo } from '@/common/api/taxi'
import { useNewest } from '@/common/use/useNewest'
import { useOwed } from '@/common/use/useOwed'
import { rethrowBug } from '@/common/util/rethrowBug'
import { alert } from '@/common/util/toast'
import { isOnTheRoad } from '@/features/ride/states'
import { findSuccessor } from '@/features/ride/successor'
import { dial, dialable } from '@/platform/otherApps'
import { usePage } from '@/shell/lifecycle'

/** The ride of the chat. Until its order has loaded, its state is the one from the opener. */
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
    /** The order's number. It changes when the ride is handed to another car with another driver. */
    orderNo,
    driverName: computed(() => order.value?.liveryInfo.driverName ?? ''),
    isChatToDriver: computed(
      () => orderNo.value !== '' && isOnTheRoad(Number(order.value?.status ?? query.orderStatus)),
    ),
    callDriver,
    /** Loads the ride's state, for example after a refusal. */
    reload: () => load().catch(rethrowBug),
  }
}
