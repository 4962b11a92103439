import { type Ref, computed, watch } from 'vue'
import type { Id } from '@/common/api/call'
import { type GoodsInfo, type PurchaseOrder, getGoodsInfo, getStoreInfo, getUseTimeRange } from '@/common/api/purchase'
import { inTime } from '@/common/loading/inTime'
import { onceAtATime } from '@/common/loading/onceAtATime'
import { useRecord } from '@/common/loading/useRecord'
import { reloadQuietly } from '@/common/reloadQuietly'
import { unlessRefused } from '@/common/sending/unlessRefused'
import { isCode } from '@/common/text/codes'
import { BOOKED, isBookedLater } from '@/features/deal/booking'
import { useCardTypes } from '@/features/deal/useCardTypes'
import { extentOf, hasFlag } from './offers'

const needsSlots = (order: PurchaseOrder) => isBookedLater(extentOf(order)) && hasFlag(order, 'canUse')
const needsCardTypes = (order: PurchaseOrder) =>
  !isCode(extentOf(order).isNeedBook, BOOKED.never) && hasFlag(order, 'contactsUser') && hasFlag(order, 'contactsCard')

/** The contents of a package. If it was withdrawn, the back end refuses to show it, and there are none. */
const contentsOf = async (goodsId: Id): Promise<Partial<GoodsInfo> | null> =>
  (await unlessRefused(inTime(() => getGoodsInfo(goodsId))))?.data ?? null

/** Data that stay when a later request fails. Callers that come during a request wait for the same answer. */
function useExtra<Data>(ask: () => Promise<Data>) {
  const extra = useRecord(ask)
  return { ...extra, isKnown: computed(() => extra.record.value !== undefined), load: onceAtATime(extra.load) }
}

type Extra<Data> = ReturnType<typeof useExtra<Data>>

/** The data that an order's page shows besides the order. */
export function useOrderExtras(orderId: Id, order: Ref<PurchaseOrder | undefined>) {
  const goods: Extra<Partial<GoodsInfo>> = useExtra(
    async () => (await contentsOf(order.value!.orderGoods.goodsId)) ?? goods.record.value ?? {},
  )
  const stores = useExtra(async () => (await inTime(() => getStoreInfo(orderId))).data ?? [])
  const slots = useExtra(async () => (await inTime(() => getUseTimeRange(orderId))).data ?? [])
  const cards = useCardTypes()
  /** Undefined until the kinds of card have loaded. Empty if the deal asks for none. */
  const cardType = computed(() => (order.value && needsCardTypes(order.value) ? cards.cardTypeList.value : []))

  const missing = computed(() => {
    const now = order.value
    if (!now) return []
    return [
      now.orderGoods && !goods.isKnown.value && goods.load,
      !stores.isKnown.value && stores.load,
      needsSlots(now) && !slots.isKnown.value && slots.load,
      !cardType.value && cards.load,
    ].filter((load) => !!load)
  })
  const loadMissing = () => Promise.all(missing.value.map((load) => load()))

  function follow(now?: PurchaseOrder) {
    if (goods.isKnown.value && now?.orderGoods) void goods.load()
    if (slots.isKnown.value) void slots.load()
    void loadMissing()
  }

  watch(order, (now) => void reloadQuietly(() => follow(now)))

  return {
    goods,
    stores,
    slots,
    cardType,
    isComplete: computed(() => missing.value.length === 0),
    refusal: computed(() => stores.refusal.value || slots.refusal.value),
    loadMissing,
  }
}
