import { type Ref, computed, watch } from 'vue'
import type { Id } from '@/common/api/call'
import { type GoodsInfo, type PurchaseOrder, getGoodsInfo, getStoreInfo, getUseTimeRange } from '@/common/api/purchase'
import { reloadQuietly } from '@/common/use/andReload'
import { inTime } from '@/common/use/inTime'
import { useRecord } from '@/common/use/useRecord'
import { isCode } from '@/common/util/codes'
import { joined } from '@/common/util/joined'
import { unlessRefused } from '@/common/util/unlessRefused'
import { BOOKED, isBookedLater } from '@/features/deal/booking'
import { useCardTypes } from '@/features/deal/useCardTypes'
import { extentOf, hasFlag } from './offers'

const needsSlots = (order: PurchaseOrder) => isBookedLater(extentOf(order)) && hasFlag(order, 'canUse')
const needsCardTypes = (order: PurchaseOrder) =>
  !isCode(extentOf(order).isNeedBook, BOOKED.never) && hasFlag(order, 'contactsUser') && hasFlag(order, 'contactsCard')

/** A package that is no longer told, because it was withdrawn, has nothing to show. */
const contentsOf = async (goodsId: Id): Promise<Partial<GoodsInfo> | null> =>
  (await unlessRefused(inTime(() => getGoodsInfo(goodsId))))?.data ?? null

/** An answer that stays when a later request fails. Who asks while it is on its way waits for it. */
function useExtra<Data>(ask: () => Promise<Data>) {
  const extra = useRecord(ask)
  return { ...extra, isKnown: computed(() => extra.record.value !== undefined), load: joined(extra.load) }
}

type Extra<Data> = ReturnType<typeof useExtra<Data>>

/** What comes beside an order. */
export function useOrderExtras(orderId: Id, order: Ref<PurchaseOrder | undefined>) {
  const goods: Extra<Partial<GoodsInfo>> = useExtra(
    async () => (await contentsOf(order.value!.orderGoods.goodsId)) ?? goods.record.value ?? {},
  )
  const stores = useExtra(async () => (await inTime(() => getStoreInfo(orderId))).data ?? [])
  const slots = useExtra(async () => (await inTime(() => getUseTimeRange(orderId))).data ?? [])
  const cards = useCardTypes()
  /** Undefined until they have come; none where the deal asks for no card. */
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
