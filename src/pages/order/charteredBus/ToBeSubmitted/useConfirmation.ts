import { computed, ref } from 'vue'
import { answerOf } from '@/common/answerOf'
import { calculatedAmount, charteredBus, submitaa } from '@/common/api/bus'
import type { Id, Value } from '@/common/api/call'
import type { UserInfo } from '@/common/api/passenger'
import { useKeptAside } from '@/common/keeping/useKeptAside'
import { useKeptInAddress } from '@/common/keeping/useKeptInAddress'
import { rethrowBug } from '@/common/rethrowBug'
import { unlessRefused } from '@/common/sending/unlessRefused'
import { useOnward } from '@/common/sending/useOnward'
import { useSecondTap } from '@/common/sending/useSecondTap'
import { useSending } from '@/common/sending/useSending'
import { success } from '@/common/showing/toast'
import { storedUser } from '@/common/token'
import { useFreshProfile } from '@/features/account/profile'
import { busOrderUrl } from '@/features/bus/links'
import { stateOf } from '@/features/bus/states'
import { isEndOwed, paymentOf } from '@/features/payment/useOrderMoney'
import { ordersOf } from '@/features/placing/ordersOf'
import { t } from '@/locale'
import { onLoad, usePage } from '@/shell/lifecycle'
import { navigateTo } from '@/shell/navigation'
import { useStore } from '@/store'
import { type CharterBusBooking, type Entries, priceRequest, submission } from './booking'

const busOrders = ordersOf('bus')

/** Whether an order was paid, or may have been, since the back end learns of a payment late. */
async function isPerhapsPaid(id: Id): Promise<boolean> {
  if (isEndOwed(paymentOf('BUS', id))) return true
  const order = (await unlessRefused(charteredBus({ id })))?.data
  return Boolean(order && stateOf(order).isPaid)
}

export function useConfirmation(booking: CharterBusBooking) {
  const store = useStore()
  const onward = useOnward()
  const { place, wayOn } = busOrders.usePlacing()
  const user = computed<Partial<UserInfo>>(() => store.user ?? storedUser() ?? {})
  const amount = ref<Value>()
  const entries = ref<Entries>({ isCallOther: false, editName: '', editPhone: '', passengerRemark: '' })
  /** The last order that was placed by this form. */
  const orderId = ref<Id | undefined>(usePage().query.orderId)

  const aside = useKeptAside(() => (Object.values(entries.value).some(Boolean) ? { ...entries.value } : undefined))
  if (aside.left) entries.value = aside.left
  useKeptInAddress(() => ({ orderId: orderId.value, ...aside.query() }))

  async function askPrice() {
    if (!user.value.phone) await store.getUser()
    const { data } = await answerOf(calculatedAmount(priceRequest(booking, user.value)))
    // A price that the passenger has seen doesn't change.
    if (data?.amount != null && data.amount !== '') amount.value ??= data.amount
  }

  const { isSending, send } = useSending(async () => {
    const last = orderId.value
    if (last && (await isPerhapsPaid(last))) return onward.navigateTo(busOrderUrl(last))
    // The passenger must see the price before ordering, so this tap only loads it.
    if (amount.value === undefined) return askPrice()
    const order = submission(priceRequest(booking, user.value), amount.value, entries.value)
    const id = await place(async () => (await answerOf(submitaa(order))).data?.charterBusId)
    if (!id) return
    orderId.value = id
    success(t('order.charteredBus_continuationOrders.appointmentOrderSubmitted'))
    const open = () => navigateTo(busOrderUrl(id))
    await wayOn({ here: open, away: open })
  })

  // The notice's button lies over the one that orders.
  const isSecondTap = useSecondTap()
  const submit = () => isSecondTap() || send()

  useFreshProfile()
  onLoad(() => askPrice().catch(rethrowBug))
  return { user, amount, entries, isSending, submit }
}
