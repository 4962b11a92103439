import { type Ref, computed, ref, watch } from 'vue'
import { queryBenefitPackageSwitch } from '@/common/api/benefit'
import type { MaterialSaleOrder } from '@/common/api/mall'
import { MALL_STATUS } from '@/common/const/mallStatus'
import { useRecord } from '@/common/loading/useRecord'
import { reloadQuietly } from '@/common/reloadQuietly'
import { isUnPay } from '@/features/mall/states'
import { useStore } from '@/store'
import { daysAfter, payDeadline } from './deadlines'
import { isReceivable, shownStatus } from './state'

const useSetting = (key: string) => useRecord(async () => (await queryBenefitPackageSwitch(key)).msg)

/**
 * The moments until which the order can be paid, confirmed and claimed. After each load of the order, the setting for
 * its state is loaded.
 */
export function useDeadlines(order: Ref<MaterialSaleOrder | undefined>) {
  const store = useStore()
  const config = useRecord(() => store.getConfig())
  const receiptDays = useSetting('shop.autofinish.day')
  const afterSaleDays = useSetting('shop.after.prohibit')
  const isAppleAfterSale = ref(true)

  const payBy = computed(() => (order.value ? payDeadline(order.value, config.record.value) : NaN))
  const receivedAt = computed(() => daysAfter(order.value?.expressTime, receiptDays.record.value))

  function follow(now: MaterialSaleOrder) {
    if (isUnPay(now)) void config.load()
    else if (isReceivable(now)) void receiptDays.load()
    else if (shownStatus(now) === MALL_STATUS.received) void afterSaleDays.load()
  }

  watch(order, (now) => now && void reloadQuietly(() => follow(now)))

  watch([order, afterSaleDays.record], ([now, days]) => {
    if (!now || shownStatus(now) !== MALL_STATUS.received) return
    const end = daysAfter(now.finishTime, days)
    isAppleAfterSale.value = Number.isNaN(end) || end > Date.now()
  })

  return { payBy, receivedAt, isAppleAfterSale }
}
