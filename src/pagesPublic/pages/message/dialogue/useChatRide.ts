import { computed, ref, shallowRef } from 'vue'
import { type LiveryOrder, liveryOrderByTelecallOrderNo } from '@/common/api/taxi'
import { useOwed } from '@/common/use/useOwed'
import { alert } from '@/common/util/toast'
import { isOnTheRoad } from '@/features/ride/states'
import { dial, dialable } from '@/platform/otherApps'

/** The ride that is talked about. Its state is the opener's until the order tells its own. */
export function useChatRide(orderNo: string, statusOfOpener?: string) {
  const driver = shallowRef<LiveryOrder['liveryInfo']>()
  const orderStatus = ref(Number(statusOfOpener))

  async function getOrderInfo() {
    const { data } = await liveryOrderByTelecallOrderNo({ id: orderNo })
    if (!data) return
    driver.value = data.liveryInfo
    orderStatus.value = Number(data.status)
  }
  if (orderNo) useOwed([getOrderInfo])

  async function callDriver() {
    const phone = dialable(String(driver.value?.driverPhone ?? ''))
    if (phone) await dial(phone).catch(() => {})
    else alert('暫無司機聯繫方式')
  }

  return {
    driverName: computed(() => driver.value?.driverName ?? ''),
    isChatToDriver: computed(() => orderNo !== '' && isOnTheRoad(orderStatus.value)),
    callDriver,
  }
}
