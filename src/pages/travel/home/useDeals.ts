import { groupSaleList } from '@/common/api/deals'
import { useNearbyDeals } from '@/components/deal/useNearbyDeals'
import { onShow, onTabItemTap } from '@/shell/lifecycle'

const FORM = { orderType: 2, boothSaleName: '', typeId: '', indexShowFlag: 1, longitude: '', latitude: '' } as const

/** The most popular deals near the passenger. */
export function useDeals() {
  const deals = useNearbyDeals(() => ({ call: groupSaleList, form: FORM }))
  // Loads the deals at a show if they haven't come yet, also after a failure.
  onShow(() => void (!deals.isLoaded.value && deals.status.value !== 'loading' && deals.reload()))
  onTabItemTap(() => void deals.refresh())
  return deals
}
