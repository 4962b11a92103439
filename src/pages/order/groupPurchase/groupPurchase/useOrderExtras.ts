import { type Ref, computed, shallowRef, watch } from 'vue'
import type { Id } from '@/common/api/call'
import {
  type GoodsInfo,
  type LifeStore,
  type PurchaseOrder,
  getGoodsInfo,
  getStoreInfo,
  getUseTimeRange,
} from '@/common/api/purchase'
import { reloadQuietly } from '@/common/use/andReload'
import { isCode } from '@/common/util/codes'
import { throwFault } from '@/common/util/fault'
import { BOOKED, isBookedLater } from '@/features/deal/booking'
import { useCardTypes } from '@/features/deal/useCardTypes'
import { extentOf, hasFlag } from './offers'

const needsSlots = (order: PurchaseOrder) => isBookedLater(extentOf(order)) && hasFlag(order, 'canUse')
const needsCardTypes = (order: PurchaseOrder) =>
  !isCode(extentOf(order).isNeedBook, BOOKED.never) && hasFlag(order, 'contactsUser') && hasFlag(order, 'contactsCard')

/** What comes beside an order. Each is undefined until it has come, and stays as it was when a later request fails. */
export function useOrderExtras(orderId: Id, order: Ref<PurchaseOrder | undefined>) {
  const goodsInfo = shallowRef<GoodsInfo>()
  const storeList = shallowRef<LifeStore[]>()
  const timeList = shallowRef<string[]>()
  const cards = useCardTypes()

  const lacksCardTypes = computed(() => !!order.value && needsCardTypes(order.value) && !cards.isLoaded.value)
  const lacksSlots = computed(() => !!order.value && needsSlots(order.value) && !timeList.value)

  const loadGoods = ({ orderGoods }: PurchaseOrder) =>
    getGoodsInfo(orderGoods.goodsId).then(({ data }) => void (goodsInfo.value = data ?? goodsInfo.value), throwFault)
  const loadStores = () => getStoreInfo(orderId).then(({ data }) => void (storeList.value = data ?? []), throwFault)
  const loadSlots = () => getUseTimeRange(orderId).then(({ data }) => void (timeList.value = data ?? []), throwFault)

  const lacksGoods = computed(() => !!order.value?.orderGoods && !goodsInfo.value)

  const isComplete = computed(
    () => !!storeList.value && !lacksGoods.value && !lacksSlots.value && !lacksCardTypes.value,
  )
  const loadMissing = () =>
    Promise.all([
      lacksGoods.value && loadGoods(order.value!),
      !storeList.value && loadStores(),
      lacksSlots.value && loadSlots(),
      lacksCardTypes.value && cards.load().catch(throwFault),
    ])

  function follow(now?: PurchaseOrder) {
    if (goodsInfo.value && now?.orderGoods) void loadGoods(now)
    if (timeList.value) void loadSlots()
    void loadMissing()
  }

  watch(order, (now) => void reloadQuietly(() => follow(now)))

  return { goodsInfo, storeList, timeList, cardType: cards.cardTypeList, lacksCardTypes, isComplete, loadMissing }
}
