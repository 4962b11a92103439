import { computed } from 'vue'
import { type LiveryOrder, liveryOrderByTelecallOrderNo } from '@/common/api/taxi'
import { useExtra } from '@/common/loading/useExtra'
import { useNewest } from '@/common/loading/useNewest'
import { rethrowBug } from '@/common/rethrowBug'
import { alert } from '@/common/showing/toast'
import { isOnTheRoad } from '@/features/ride/states'
import { findSuccessor } from '@/features/ride/successor'
import { dial, dialable } from '@/platform/otherApps'
import { usePage } from '@/shell/lifecycle'

/** The order, or the one that has taken its place. */
async function newestOrder(id: string): Promise<LiveryOrder | null> {
  const { data } = await liveryOrderByTelecallOrderNo({ id })
  const next = data && (await findSuccessor(data))
  return next?.telecallOrderNo ? newestOrder(next.telecallOrderNo) : data
}

/** The ride of the chat. Until its order has loaded, its state is the one from the opener. */
export function useChatRide() {
  const { query, opener } = usePage()
  const newest = useNewest()
  const { record: order } = useExtra(async () => (query.orderNo ? newestOrder(query.orderNo) : null))
  const orderNo = computed(() => order.value?.telecallOrderNo || (query.orderNo ?? ''))
  const status = computed(() => order.value?.status ?? (query.orderStatus || undefined))

  async function load() {
    order.value = (await newest(newestOrder(orderNo.value))) ?? order.value
  }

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
      () => orderNo.value !== '' && status.value !== undefined && isOnTheRoad(Number(status.value)),
    ),
    callDriver,
    /** Loads the ride's state, for example after a refusal. */
    reload: () => load().catch(rethrowBug),
  }
}
