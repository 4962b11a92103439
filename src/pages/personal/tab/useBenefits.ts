import { type Ref, computed, watch } from 'vue'
import { queryBenefitPackageList, queryUserBenefitPackage } from '@/common/api/benefit'
import { onShowOrChange } from '@/common/loading/onShowOrChange'
import { useRecord } from '@/common/loading/useRecord'
import type { UpperParts } from '@/common/loading/useUpperParts'
import { useStore } from '@/store'

/** The most coupons and packages that the tab shows. */
export const SHOWN = { coupons: 3, packages: 5 }

/** The tab loads a list at every show, so one that is known to be empty stays so when such a load fails. */
const stayingEmpty = <Row>(list: ReturnType<typeof useRecord<Row[]>>) => ({
  ...list,
  state: computed(() => (list.record.value?.length === 0 ? 'empty' : list.state.value)),
})

/** The passenger's coupons and the packages on sale, while the operator offers packages. */
export function useBenefits(areOffered: Readonly<Ref<boolean | undefined>>, upper: UpperParts) {
  const store = useStore()
  const coupons = useRecord(
    async () =>
      (await queryUserBenefitPackage({ pageNum: 1, pageSize: SHOWN.coupons, statusType: 1, isPackage: 1 })).rows ?? [],
  )
  const packages = useRecord(
    async () => (await queryBenefitPackageList({ pageNum: 1, pageSize: SHOWN.packages })).rows ?? [],
  )
  const lists = [coupons, packages]

  for (const { state, retry } of lists)
    upper.awaits({ state: computed(() => (areOffered.value ? state.value : 'empty')), retry })

  function load() {
    if (store.isLogin && areOffered.value) lists.forEach((list) => void list.load())
  }

  watch(areOffered, load)
  onShowOrChange(load)
  watch(
    () => store.isLogin,
    (isLogin) => isLogin || lists.forEach((list) => list.clear()),
    { flush: 'sync' },
  )
  return { coupons: stayingEmpty(coupons), packages: stayingEmpty(packages) }
}

export type Benefits = ReturnType<typeof useBenefits>
