import { computed, ref } from 'vue'
import { saleOrderUpdatePickupInfo } from '@/common/api/mall'
import type { LifeStore } from '@/common/api/purchase'
import { useKeptForm } from '@/common/keeping/useKeptForm'
import { useReply } from '@/common/keeping/useReply'
import { useNearby, withDistances } from '@/common/loading/useNearby'
import { useRecord } from '@/common/loading/useRecord'
import { useSending } from '@/common/sending/useSending'
import { alert } from '@/common/showing/toast'
import type { PickUpData, StoreChoice } from '@/features/mall/addressPages'
import { getStoreList } from '@/features/mall/pickupStores'
import { t } from '@/locale'
import { readOwnRecord } from '@/shell/address'
import { usePage } from '@/shell/lifecycle'
import { STORE_TIPS, faultOfConsignee } from '../checks'
import { useFormPage } from '../useFormPage'
import { filledIn, storeConsignee } from './pickUp'

/** The choice of store and consignee for a new order, or their change for an unpaid one. */
export function useStoreChoice() {
  const page = usePage()
  const { query, opener } = page
  const { businessId = '' } = query
  const isOfOrder = query.pType === 'update'
  const answer = useReply()
  const { finish } = useFormPage(
    t(isOfOrder ? 'mall.address.pageStoreEditOrderTitle' : 'mall.address.pageStorePickupTitle'),
  )

  const given = readOwnRecord<PickUpData>(page, 'pickUpData')
  /** Only the order's page can tell which order's pick-up it is. */
  const isLost = isOfOrder && !given
  const storeId = ref(query.storeId)
  const { form: pickUpData, change } = useKeptForm(
    () => filledIn(given),
    () => ({ storeId: storeId.value }),
  )
  const nearby = useNearby()
  const stores = useRecord(() => {
    nearby.seek()
    return nearby.ask(
      (place) => getStoreList(businessId, place),
      (late) => (stores.record.value = withDistances(stores.record.value ?? [], late)),
    )
  })
  const selectStore = computed(() => stores.record.value?.find(({ id }) => String(id) === storeId.value))

  function handleStoreUpdate(store: LifeStore) {
    const { id = '', userName: spUserName, phoneAreaCode: spAreaCode, phone: spPhone } = pickUpData.value
    const body = { id, selfPickupStoreId: store.id, spUserName, spAreaCode, spPhone }
    const tellOrder = () => opener.emit('productStoreUpdate', body)
    return finish('edit', () => saleOrderUpdatePickupInfo(body), tellOrder)
  }

  const { isSending, send: handleStoreSave } = useSending(async () => {
    const storeData = selectStore.value
    if (!storeData) return
    const fault = faultOfConsignee(pickUpData.value, STORE_TIPS)
    if (fault) return alert(t(fault))
    storeConsignee(pickUpData.value)
    if (isOfOrder) return handleStoreUpdate(storeData)
    const choice: StoreChoice = { businessId, storeData, pickUpData: pickUpData.value }
    await answer('productStoreUpdate', choice)
  })

  if (!isLost) void stores.load()
  return { isLost, isOfOrder, pickUpData, change, stores, storeId, selectStore, isSending, handleStoreSave }
}
