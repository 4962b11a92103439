import { computed, ref, shallowRef, watch } from 'vue'
import type { Id } from '@/common/api/call'
import type { MaterialBusinessConfig } from '@/common/api/mall'
import { useKeptAside } from '@/common/keeping/useKeptAside'
import { useKeptInAddress } from '@/common/keeping/useKeptInAddress'
import { type Load, useLoadState } from '@/common/loading/loadState'
import { useRecord } from '@/common/loading/useRecord'
import { reloadQuietly } from '@/common/reloadQuietly'
import { rethrowBug } from '@/common/rethrowBug'
import { useIndicator } from '@/common/sending/useIndicator'
import { useSending } from '@/common/sending/useSending'
import { wait } from '@/common/time/wait'
import { STORE_CHOICE, type StoreChoice } from '@/features/mall/addressPages'
import { NOBODY } from '@/features/mall/consignee'
import { isMailed } from '@/features/mall/order'
import { readOwnRecord } from '@/shell/address'
import { onAnswer, onLoad, usePage } from '@/shell/lifecycle'
import { navigateTo, pageUrl } from '@/shell/navigation'
import { type Ways, consigneesOf, waysOf, withChoices } from './choices'
import { defaultStores, loadGoods, readWish } from './goods'
import { type Group, isSameId, lacksStore, withStores } from './groups'
import { type AppliedCoupon, type PricedGroup, priceOrder, refusalOf } from './pricing'
import { useOrderAddress } from './useOrderAddress'
import { usePrices } from './usePrices'
import { useSubmission } from './useSubmission'

/** Milliseconds that the goods wait for the stores and the addresses. Those may come later. */
const PATIENCE = 10_000

export function useConfirmation() {
  const page = usePage()
  const withIndicator = useIndicator()
  const wish = readWish(page.query)
  const kept = readOwnRecord<{ addressId: Id; ways: Ways; couponId?: Id }>(page, 'choices')
  const groups = shallowRef<Group[]>([])
  const businessConfigs = shallowRef<MaterialBusinessConfig[]>([])
  const coupon = shallowRef<AppliedCoupon>()
  const chosenCouponId = ref(kept?.couponId)
  const opening = useLoadState(() => groups.value.length > 0)
  const address = useOrderAddress(kept?.addressId)
  const stores = useRecord(() => defaultStores(wish))
  /** The passenger's choices, and stores where none was chosen. */
  const placed = computed(() => withStores(groups.value, stores.record.value))

  const order = computed(() =>
    priceOrder({
      kind: wish.kind,
      groups: placed.value,
      businessConfigs: businessConfigs.value,
      address: address.addressInfo.value,
      coupon: coupon.value,
    }),
  )
  const prices = usePrices({ wish, groups, businessConfigs, coupon, chosenCouponId, order })
  const isCalculating = computed(
    () => !prices.isSettled.value || (address.isInDoubt.value && !order.value.isTotalPickUp),
  )
  const refusal = computed(() => refusalOf(order.value, isCalculating.value))
  const submission = useSubmission(order, refusal, {
    hasMoved: async () => !order.value.isTotalPickUp && address.hasMoved(),
    onRefused: () => Promise.all([prices.renew(), address.check()]),
  })

  const aside = useKeptAside(() => consigneesOf(groups.value))

  /** The choices to keep in the address. Without goods they are those from before the reload. */
  function choices() {
    if (groups.value.length === 0) return { choices: kept, ...aside.query() }
    const lines = groups.value.flatMap((group) => group.lines)
    return {
      ...(wish.kind === 'buyNow' && { productInfo: { ...wish.product, quantity: lines[0]!.quantity } }),
      ...(wish.kind === 'cart' && { productIds: lines.map(({ id }) => id).join() }),
      choices: {
        addressId: address.chosenId.value,
        ways: waysOf(placed.value),
        couponId: chosenCouponId.value,
      },
      ...aside.query(),
    }
  }
  useKeptInAddress(choices)

  /** Waits a while for the stores if goods are picked up, and for the addresses if goods are mailed. */
  async function load() {
    const [storesEnd, addressesEnd] = [reloadQuietly(stores.retry), reloadQuietly(address.retry)]
    const tooLate = wait(PATIENCE)
    const goods = await loadGoods(wish)
    const wanted = withChoices(goods.groups, kept?.ways, aside.left)
    if (wanted.some(lacksStore)) await Promise.race([storesEnd, tooLate])
    if (withStores(wanted, stores.record.value).some(isMailed)) await Promise.race([addressesEnd, tooLate])
    if (page.isClosed) return
    groups.value = wanted
    businessConfigs.value = goods.businessConfigs
    await prices.start()
  }

  const { isSending: isOpening, send: open } = useSending(async () => {
    opening.begin()
    try {
      await withIndicator(load)
    } catch (failure) {
      opening.endFailed(failure)
      rethrowBug(failure)
    }
  })
  const isLocked = computed(() => isOpening.value || submission.isLocked.value)

  const failed = computed(() => [{ ...opening, retry: open }, prices].filter(({ state }) => state.value === 'failed'))
  const loading: Load = {
    state: computed(() => {
      if (failed.value.length > 0) return 'failed'
      return order.value.totalNum === 0 && !isCalculating.value ? 'empty' : 'here'
    }),
    refusal: computed(() => failed.value[0]?.refusal.value ?? ''),
    retry: () => failed.value.forEach(({ retry }) => void retry()),
  }

  function changeGroup(id: Id, fields: Partial<Group>) {
    groups.value = groups.value.map((group) => (isSameId(group.businessId, id) ? { ...group, ...fields } : group))
  }

  /** After a reload the goods have to load first, since the chosen store belongs to them. */
  const goodsAreHere = new Promise((resolve) => watch(groups, resolve, { once: true }))

  const takeStore = ({ businessId, storeData, pickUpData }: StoreChoice) =>
    changeGroup(businessId, {
      selfPickupStoreId: storeData.id,
      spStoreName: storeData.storeName,
      spUserName: pickUpData.userName,
      spAreaCode: pickUpData.phoneAreaCode,
      spPhone: pickUpData.phone,
    })

  function handleGoStorePage({ businessId, selfPickupStoreId: storeId, spUserName, spAreaCode, spPhone }: PricedGroup) {
    const pickUpData = { userName: spUserName, phoneAreaCode: spAreaCode || NOBODY.phoneAreaCode, phone: spPhone }
    return navigateTo(pageUrl(STORE_CHOICE, { pType: 'select', businessId, storeId, pickUpData }))
  }

  const handleChangeSwitch = ({ businessId }: PricedGroup, expressType: number) =>
    changeGroup(businessId, { expressType })

  onAnswer<StoreChoice>('productStoreUpdate', async (choice) => {
    await goodsAreHere
    takeStore(choice)
  })
  onLoad(() => void open())
  return {
    loading,
    order,
    isCalculating,
    isLocked,
    refusal,
    address,
    stores,
    prices,
    submission,
    handleChangeSwitch,
    handleGoStorePage,
  }
}
