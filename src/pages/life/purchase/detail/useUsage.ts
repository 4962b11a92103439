import { computed, shallowRef } from 'vue'
import type { Id } from '@/common/api/call'
import type { SaleStore } from '@/common/api/deals'
import type { GoodsInfo } from '@/common/api/purchase'
import { isDated } from '@/features/deal/booking'
import { isSlotClosed, openDay } from '@/features/deal/days'
import { useDateStock } from '@/features/deal/useDateStock'
import { type Sale, closedDatesOf, slotsOf, storeAmong, storeIdsOf } from './sale'

/** The choice that was confirmed in the sheet. `goodsId` is the package. */
type UseTimeParam = { goodsId?: Id; useStoreId?: Id; day?: string; useTime?: string }

/** The choices that are still missing, by the keys of their toasts. */
export type Lack = 'noGoods' | 'noStore' | 'useDay' | 'useTime'

/**
 * Store, day and time slot of a deal that is bought for a day. The sheet changes a draft, which counts only once it is
 * confirmed.
 */
export function useUsage(
  saleOf: () => Sale | undefined,
  infoOf: () => GoodsInfo | undefined,
  storesOf: () => readonly SaleStore[] | undefined,
) {
  const sale = computed(saleOf)
  const kept = shallowRef<UseTimeParam>({})
  const draft = shallowRef<UseTimeParam>()
  const choice = computed(() => draft.value ?? kept.value)
  const isOpen = computed(() => draft.value !== undefined)

  const storeIds = computed(() => (sale.value ? storeIdsOf(sale.value.detail) : []))
  const onlyStore = computed(() => (storeIds.value.length === 1 ? storeIds.value[0] : undefined))
  const wantedStore = computed(() => onlyStore.value ?? choice.value.useStoreId ?? storeIds.value[0])
  const store = computed(() => storeAmong(storesOf() ?? [], wantedStore.value))
  /** The days load without waiting for the stores. */
  const storeId = computed(() => (storesOf() ? store.value?.storeId : wantedStore.value))
  const slots = computed(() => (sale.value ? slotsOf(sale.value.detail.baseExtent) : []))
  const excludeDates = computed(() => (sale.value ? closedDatesOf(sale.value) : []))

  const stock = useDateStock(() => {
    const info = infoOf()
    if (!sale.value || !info || !isDated(sale.value.detail.baseExtent)) return undefined
    const { spec, detail } = sale.value
    return {
      spec,
      goodsId: spec.goodsId,
      storeId: storeId.value,
      extent: detail.baseExtent,
      saleBeginTime: detail.base.saleBeginTime,
      stockType: info.goods?.stockType,
      excludeDates: excludeDates.value,
      slots: slots.value,
    }
  })
  /** The chosen day, unless it has closed meanwhile. */
  const day = computed(() => openDay(stock.days.value, choice.value.day))
  const isClosed = (slot: string, date = day.value?.stockDate) => isSlotClosed(excludeDates.value, slot, date)
  const openSlot = (slot?: string, date?: string) => (slot && !isClosed(slot, date) ? slot : undefined)
  const useTime = computed(() => openSlot(choice.value.useTime))

  const lack = computed<Lack | undefined>(() => {
    if (isOpen.value && sale.value!.detail.goods.length > 1 && !choice.value.goodsId) return 'noGoods'
    // A deal's only store needs no choice, so nobody has to wait until its name has come.
    const isOnlyNameMissing = !storesOf() && onlyStore.value !== undefined
    if (!store.value && !isOnlyNameMissing) return 'noStore'
    if (!day.value) return 'useDay'
    return slots.value.length > 0 && !useTime.value ? 'useTime' : undefined
  })

  function change(fields: UseTimeParam) {
    ;(isOpen.value ? draft : kept).value = { ...choice.value, ...fields }
  }

  const forgetDay = () => void (kept.value = { ...kept.value, day: undefined, goodsId: undefined })

  function open() {
    forgetDay()
    draft.value = kept.value
  }

  const close = () => void (draft.value = undefined)

  function confirm() {
    kept.value = choice.value
    close()
  }

  const selectDate = (date: string) => change({ day: date, useTime: openSlot(choice.value.useTime, date) })

  return {
    stock,
    choice,
    isOpen,
    store,
    storeId,
    slots,
    day,
    useTime,
    lack,
    isClosed,
    open,
    close,
    confirm,
    forgetDay,
    selectDate,
    selectTime: (slot: string) => change({ useTime: slot }),
    selectStore: (useStoreId?: Id) => change({ useStoreId, day: undefined, useTime: undefined }),
    selectGoods: (goodsId: Id) => change({ goodsId, day: undefined, useTime: undefined }),
  }
}
