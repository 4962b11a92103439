import { computed, ref, shallowRef, watch } from 'vue'
import type { Id } from '@/common/api/call'
import type { MaterialBusinessConfig } from '@/common/api/mall'
import { useKeptAside } from '@/common/keeping/useKeptAside'
import { useKeptInAddress } from '@/common/keeping/useKeptInAddress'
import { type Load, useLoadState } from '@/common/loading/loadState'
import { rethrowBug } from '@/common/sending/rethrowBug'
import { useIndicator } from '@/common/sending/useIndicator'
import { useSending } from '@/common/sending/useSending'
import { STORE_CHOICE, type StoreChoice } from '@/features/mall/addressPages'
import { NOBODY } from '@/features/mall/consignee'
import { readOwnRecord } from '@/shell/address'
import { onAnswer, onLoad, usePage } from '@/shell/lifecycle'
import { navigateTo, pageUrl } from '@/shell/navigation'
import { type Ways, consigneesOf, waysOf, withChoices } from './choices'
import { loadGoods, readWish } from './goods'
import { type Group, isSameId } from './groups'
import { type AppliedCoupon, type PricedGroup, priceOrder, refusalOf } from './pricing'
import { useOrderAddress } from './useOrderAddress'
import { usePrices } from './usePrices'
import { useSubmission } from './useSubmission'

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

  const order = computed(() =>
    priceOrder({
      kind: wish.kind,
      groups: groups.value,
      businessConfigs: businessConfigs.value,
      address: address.addressInfo.value,
      coupon: coupon.value,
    }),
  )
  const prices = usePrices({ wish, groups, businessConfigs, coupon, chosenCouponId, order })
  const isCalculating = computed(() => !prices.isSettled.value || address.isInDoubt.value)
  const refusal = computed(() => refusalOf(order.value, isCalculating.value))
  const submission = useSubmission(order, refusal, () => Promise.all([prices.renew(), address.check()]))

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
        ways: waysOf(groups.value),
        couponId: chosenCouponId.value,
      },
      ...aside.query(),
    }
  }
  useKeptInAddress(choices)

  async function load() {
    const [goods] = await Promise.all([loadGoods(wish), address.load()])
    if (page.isClosed) return
    groups.value = withChoices(goods.groups, kept?.ways, aside.left)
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

  const failed = computed(() =>
    [{ ...opening, retry: open }, prices, address].filter(({ state }) => state.value === 'failed'),
  )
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

  /** After a reload the goods have to load first, since they bring their stores. */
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
    prices,
    submission,
    handleChangeSwitch,
    handleGoStorePage,
  }
}
