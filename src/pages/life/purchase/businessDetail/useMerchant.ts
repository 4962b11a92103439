import { computed, ref, watch } from 'vue'
import type { Value } from '@/common/api/call'
import { couponPageForReceive } from '@/common/api/coupon'
import { groupSaleList, selectBusinessById } from '@/common/api/deals'
import { lifeMaterialSaleList } from '@/common/api/mall'
import type { Load } from '@/common/loading/loadState'
import { onShowOrChange } from '@/common/loading/onShowOrChange'
import { useExtra } from '@/common/loading/useExtra'
import { placeSoon } from '@/common/loading/useNearby'
import { usePagedList } from '@/common/loading/usePagedList'
import { useRecord } from '@/common/loading/useRecord'
import { useNearbyDeals } from '@/components/deal/useNearbyDeals'
import { onReachBottom } from '@/shell/lifecycle'

/** The tabs, by the keys of their texts. */
export type MerchantTab = 'shopSale' | 'groupSale' | 'businessLicense'

const ALL = 999

const totalOf = async (asking: Promise<{ total?: Value }>) => Number((await asking).total ?? 0)

/** A merchant, with a tab for each kind of content that it has. */
export function useMerchant(businessId: string, distributorId?: string) {
  const form = { businessId, distributorId }
  const place = placeSoon()

  const business = useRecord(async () => (await selectBusinessById(businessId)).data)
  const counts = useRecord(async () => {
    const query = { businessId, pageNum: 1, pageSize: 0 }
    const [shopSale, groupSale] = await Promise.all([
      totalOf(lifeMaterialSaleList(query)),
      totalOf(groupSaleList(query)),
    ])
    return { shopSale, groupSale }
  })
  const coupons = useExtra(
    async () => (await couponPageForReceive({ pageNum: 1, pageSize: ALL, businessId })).rows,
    ref(businessId !== ''),
  )
  const licences = computed(() => business.record.value?.license?.licenseFileUrl ?? [])
  const tabs = computed(() => {
    const all = { shopSale: 0, groupSale: 0, ...counts.record.value, businessLicense: licences.value.length }
    return (['shopSale', 'groupSale', 'businessLicense'] as const).filter((name) => all[name])
  })
  const tab = ref<MerchantTab>()

  const goods = usePagedList(async (page) => lifeMaterialSaleList({ ...page, ...form, ...(await place) }), {
    followsPage: false,
  })
  const deals = useNearbyDeals(() => ({ call: groupSaleList, form }), { followsPage: false })
  const list = () => tab.value && { shopSale: goods, groupSale: deals, businessLicense: undefined }[tab.value]

  function handleChangeTab(next: MerchantTab) {
    list()?.clear()
    tab.value = next
    void list()?.refresh()
  }

  // The mall's tab stands first, so passengers who come from the mall see it too.
  watch(
    () => counts.record.value && tabs.value[0],
    (first) => first && !tab.value && handleChangeTab(first),
  )
  const loading: Load = {
    state: computed(() => {
      if (!businessId) return 'empty'
      if (!counts.record.value) return counts.state.value
      // A merchant without goods and deals may still have its licences.
      if (tabs.value.length > 0) return 'here'
      return business.record.value ? 'empty' : business.state.value
    }),
    refusal: computed(() => counts.refusal.value || business.refusal.value),
    retry: () => (counts.retry(), business.retry()),
  }
  onShowOrChange(() => {
    if (!businessId) return
    if (!counts.record.value) void counts.load()
    void business.load()
  })
  onReachBottom(() => void list()?.loadMore())

  return {
    loading,
    business: business.record,
    coupons: coupons.record,
    licences,
    tabs,
    tab,
    goods,
    deals,
    handleChangeTab,
  }
}
