import { computed, reactive, ref, shallowRef, watch } from 'vue'
import { answerOf } from '@/common/answerOf'
import { type ExpressPriceConfig, getConfigList, orderSubmitExpress } from '@/common/api/coach'
import { PHONE_AREA_CODE_ARRAY } from '@/common/const/common'
import { useKeptAside } from '@/common/keeping/useKeptAside'
import { useKeptInAddress } from '@/common/keeping/useKeptInAddress'
import { signInUrl } from '@/common/opening/openPages'
import { rethrowBug } from '@/common/rethrowBug'
import { useIndicator } from '@/common/sending/useIndicator'
import { useOnward } from '@/common/sending/useOnward'
import { useSecondTap } from '@/common/sending/useSecondTap'
import { useSending } from '@/common/sending/useSending'
import { alert } from '@/common/showing/toast'
import { wait } from '@/common/time/wait'
import { storedUser } from '@/common/token'
import { useFreshProfile } from '@/features/account/profile'
import type { Booking } from '@/features/coach/journey'
import { logView } from '@/features/coach/logView'
import { ordersOf } from '@/features/placing/ordersOf'
import { openOrderTab } from '@/features/placing/orderTab'
import { t } from '@/locale'
import { onLoad, usePage } from '@/shell/lifecycle'
import { navigateTo, pageUrl, prepareScreen } from '@/shell/navigation'
import { useStore } from '@/store'
import { type Contact, arePriced, maximaOf, orderOf, passengersOf, refusalOf, totalsOf } from './order'
import { DETAIL, useLastOrder } from './useLastOrder'

const NEXT_PAGE = '/pages/HkMacao/toBePaid'
const USUAL_LIMIT = 8
const BEFORE_NEXT_PAGE = 300
const ORDERS = { type: 'HkMacao', businessCode: 'HK_MO_EXPRESS' }
const coachOrders = ordersOf('coach', ORDERS)

function storedContact(): Contact {
  const user = storedUser()
  return { phoneAreaCode: user?.phoneAreaCode || PHONE_AREA_CODE_ARRAY[0]!.value, phone: user?.phone ?? '' }
}

export function useForm(booking: Booking) {
  const store = useStore()
  const page = usePage()
  const withIndicator = useIndicator()
  const onward = useOnward()
  const isSecondTap = useSecondTap()
  const { place, wayOn } = coachOrders.usePlacing()
  const { lastId, isFurtherMeant } = useLastOrder()

  let owner = storedUser()?.id
  let ownContact = storedContact()
  const contact = reactive({ ...ownContact })
  const counts = reactive([0, 0, 0, 0])

  const isOwnContact = () => contact.phone === ownContact.phone && contact.phoneAreaCode === ownContact.phoneAreaCode
  const aside = useKeptAside(() => {
    const typed = isOwnContact() ? undefined : { ...contact }
    return counts.some(Boolean) || typed ? { counts: [...counts], contact: typed } : undefined
  })
  Object.assign(counts, aside.left?.counts)
  Object.assign(contact, aside.left?.contact)
  // The address gets the booking as it was checked, since a link's own `data` may name any fare.
  useKeptInAddress(() => ({ data: booking, lastId: lastId.value, ...aside.query() }))

  const isAgreed = ref(false)
  const prices = shallowRef<ExpressPriceConfig[]>()

  const limit = computed(() => Number(store.config?.expressPersonLimit) || USUAL_LIMIT)
  const maxList = computed(() => maximaOf(counts, limit.value))
  const passengers = computed(() => passengersOf(booking, prices.value ?? [], counts))
  /** Undefined until the discounts and all fares are known. */
  const totals = computed(() => (prices.value && arePriced(passengers.value) ? totalsOf(passengers.value) : undefined))

  const reachMax = () =>
    alert(t('HkMacao.submitOrder.tips.canSelect1') + limit.value + t('HkMacao.submitOrder.tips.canSelect2'))

  async function loadPrices() {
    prices.value ??= (await answerOf(getConfigList())).data ?? []
  }

  async function submit() {
    const order = orderOf(booking, passengers.value, contact)
    const { data } = await withIndicator(() => answerOf(orderSubmitExpress(order)), t('common.tip.submiting'))
    await wait(BEFORE_NEXT_PAGE)
    return { orderId: data?.orderId, expressId: data?.expressId }
  }

  async function order() {
    if (!(await isFurtherMeant())) return
    const placed = await place(submit)
    if (!placed) return
    lastId.value = placed.expressId
    await wayOn({
      // If the answer has lost the order's number, only the list of orders can show the order.
      here: () => (placed.expressId ? navigateTo(pageUrl(NEXT_PAGE, placed)) : openOrderTab(ORDERS)),
      away: () =>
        placed.expressId ? navigateTo(pageUrl(DETAIL, { orderId: placed.expressId })) : openOrderTab(ORDERS),
    })
  }

  const { isSending, send } = useSending(async () => {
    if (!store.isLogin) return onward.navigateTo(signInUrl(page.path))
    const refusal = refusalOf(counts, contact, isAgreed.value)
    if (refusal) return alert(t(refusal))
    if (totals.value) return order()
    if (prices.value) return alert(t('coach.noPrices'))
    // The passenger must see the total before ordering, so this tap only loads it.
    await withIndicator(loadPrices)
  })

  onLoad(() => {
    logView(`HKMACAO_SUBMITORDER_${booking.orderType}`)
    store.getConfig().catch(rethrowBug)
    loadPrices().catch(rethrowBug)
    prepareScreen(NEXT_PAGE)
  })
  useFreshProfile()
  // The number may have been changed on another phone, and another passenger may have signed in while this form was
  // covered. Only then is a number replaced that was typed here. A guest who signs in keeps it.
  watch(
    () => store.user,
    () => {
      const isStillTheirs = owner ? owner === storedUser()?.id : contact.phone !== ''
      const isTyped = isStillTheirs && !isOwnContact()
      owner = storedUser()?.id
      ownContact = storedContact()
      if (!isTyped) Object.assign(contact, ownContact)
    },
  )

  const press = () => isSecondTap() || send()
  return { counts, maxList, passengers, totals, contact, isAgreed, isSending, reachMax, submit: press }
}
