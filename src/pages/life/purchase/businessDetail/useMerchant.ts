import { computed, reactive, ref, shallowRef, watch } from 'vue'
import type { PageQuery, Value } from '@/common/api/call'
import { type Coupon, couponPageForReceive } from '@/common/api/coupon'
import { type LifeBusiness, groupSaleList, selectBusinessById } from '@/common/api/deals'
import { lifeMaterialSaleList } from '@/common/api/mall'
import type { Load } from '@/common/use/loadState'
import { reloadQuietly } from '@/common/use/reload'
import { placeSoon } from '@/common/use/useNearby'
import { useOwed } from '@/common/use/useOwed'
import { usePagedList } from '@/common/use/usePagedList'
import { useNearbyDeals } from '@/components/deal/useNearbyDeals'
import { onReachBottom, onShow } from '@/shell/lifecycle'
import { useStore } from '@/store'

/** The tabs, by the keys of their texts. */
export type MerchantTab = 'shopSale' | 'groupSale' | 'businessLicense'

const ALL = 999

/** A merchant, with a tab for each kind of content that it has. */
export function useMerchant(businessId: string, distributorId?: string) {
  const store = useStore()
  const form = { businessId, distributorId }
  const place = placeSoon()

  const business = shallowRef<LifeBusiness | null>()
  const coupons = shallowRef<Coupon[]>([])
  const counts = reactive<{ shopSale?: number; groupSale?: number }>({})
  const areCounted = computed(() => counts.shopSale !== undefined && counts.groupSale !== undefined)
  const licences = computed(() => business.value?.license?.licenseFileUrl ?? [])
  const tabs = computed(() => {
    const all = { ...counts, businessLicense: licences.value.length }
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

  const loadBusiness = async () => void (business.value = (await selectBusinessById(businessId)).data)
  const loadCoupons = async () =>
    void (coupons.value = (await couponPageForReceive({ pageNum: 1, pageSize: ALL, businessId })).rows ?? [])
  const count =
    (name: keyof typeof counts, ask: (query: PageQuery & { businessId: string }) => Promise<{ total?: Value }>) =>
    async () =>
      void (counts[name] = Number((await ask({ businessId, pageNum: 1, pageSize: 0 })).total ?? 0))

  // The mall's tab stands first, so passengers who come from the mall see it too.
  watch(
    () => areCounted.value && tabs.value[0],
    (first) => first && !tab.value && handleChangeTab(first),
  )
  const asking = useOwed(
    businessId ? [count('groupSale', groupSaleList), count('shopSale', lifeMaterialSaleList), loadBusiness] : [],
  )
  useOwed(businessId ? [loadCoupons] : [])
  const loading: Load = {
    ...asking,
    state: computed(() => {
      if (areCounted.value && tabs.value.length > 0) return 'here'
      return asking.state.value === 'here' ? 'empty' : asking.state.value
    }),
  }
  onShow(() => void (business.value && store.isLogin && reloadQuietly(loadBusiness)))
  onReachBottom(() => void list()?.loadMore())

  return { loading, business, coupons, licences, tabs, tab, goods, deals, handleChangeTab }
}
