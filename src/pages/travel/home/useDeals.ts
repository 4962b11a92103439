import { ref } from 'vue'
import type { Value } from '@/common/api/call'
import { groupSaleList } from '@/common/api/deals'
import { configKey } from '@/common/api/pay'
import { useDelay } from '@/common/use/useDelay'
import { usePagedList } from '@/common/use/usePagedList'
import { type UserLocation, getUserLocation } from '@/common/util/device'
import { onShow, onTabItemTap } from '@/shell/lifecycle'
import { type SaleRow, prepareSaleRows, withoutCountdown } from '@/components/deal/saleRows'
import { useOwed } from './useOwed'

/** The most popular deals of the home tab. */
const FORM = { orderType: 2, boothSaleName: '', typeId: '', indexShowFlag: 1 } as const
/** Milliseconds; a slow position holds the list up no longer. */
const PATIENCE = 2000

const placeOf = (location: UserLocation | void) => ({
  longitude: location?.longitude ?? '',
  latitude: location?.latitude ?? '',
})

/** Deals near the passenger. */
export function useDeals() {
  const delay = useDelay()
  const { rows, isLoaded, status, refresh, loadMore } = usePagedList<SaleRow>(load)
  /** The operator's way to show how many were sold. */
  const saleNumType = ref<Value>('')

  async function load(page: { pageNum: number; pageSize: number }) {
    const location = getUserLocation()
    const inTime = await Promise.race([location, delay(PATIENCE)])
    const answer = await prepareSaleRows(await groupSaleList({ ...FORM, ...page, ...placeOf(inTime) }))
    if (!inTime) void location.then((late) => addDistances(page, late))
    return answer
  }

  async function addDistances(page: { pageNum: number; pageSize: number }, location: UserLocation) {
    if (location.code !== 1) return
    const answer = await groupSaleList({ ...FORM, ...page, ...placeOf(location) }).catch(() => null)
    const distances = new Map(answer?.rows.map(({ id, distance }) => [id, distance]))
    rows.value = rows.value.map((row) => (distances.has(row.id) ? { ...row, distance: distances.get(row.id) } : row))
  }

  function handleFinish(kind: 'start' | 'end', row: SaleRow) {
    rows.value = withoutCountdown(rows.value, kind, row)
  }

  useOwed([async () => void (saleNumType.value = (await configKey({ id: 'life.sold.show.config' })).msg ?? '')])
  // Also when the first try failed.
  onShow(() => void (!isLoaded.value && status.value !== 'loading' && refresh()))
  onTabItemTap(() => void refresh())

  return { list: rows, status, saleNumType, loadMore, handleFinish }
}
