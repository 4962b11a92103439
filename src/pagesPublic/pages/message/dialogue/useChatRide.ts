import { computed, ref, shallowRef } from 'vue'
import { type LiveryOrder, liveryOrderByTelecallOrderNo } from '@/common/api/taxi'
import { throwFault } from '@/common/util/fault'
import { alert } from '@/common/util/toast'
import { isOnTheRoad } from '@/features/ride/states'
import { dial, dialable } from '@/platform/otherApps'
import { onLoad } from '@/shell/lifecycle'

/** The ride that is talked about. Its state is the opener's until the order tells its own. */
export function useChatRide(orderNo: string, statusOfOpener?: string) {
  const driver = shallowRef<LiveryOrder['liveryInfo']>()
  const orderStatus = ref(Number(statusOfOpener))

  onLoad(async () => {
    const answer = orderNo ? await liveryOrderByTelecallOrderNo({ id: orderNo }).catch(throwFault) : undefined
    if (!answer?.data) return
    driver.value = answer.data.liveryInfo
    orderStatus.value = Number(answer.data.status)
  })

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
