import { ref, shallowRef } from 'vue'
import { calculatedAmount, submitaa } from '@/common/api/bus'
import type { Value } from '@/common/api/call'
import type { UserInfo } from '@/common/api/customer'
import { storedUser } from '@/common/token'
import { useSecondTap } from '@/common/use/useSecondTap'
import { useSending } from '@/common/use/useSending'
import { answerOf } from '@/common/util/answerOf'
import { throwFault } from '@/common/util/fault'
import { success } from '@/common/util/toast'
import { busOrderUrl } from '@/features/bus/links'
import { ordersOf } from '@/features/order/ordersOf'
import { t } from '@/locale'
import { onLoad } from '@/shell/lifecycle'
import { navigateTo } from '@/shell/navigation'
import { useStore } from '@/store'
import { type CharterBusBooking, type Entries, priceRequest, submission } from './booking'

const busOrders = ordersOf('bus')

export function useConfirmation(booking: CharterBusBooking) {
  const store = useStore()
  const { place, wayOn } = busOrders.usePlacing()
  const user = shallowRef<Partial<UserInfo>>(storedUser() ?? {})
  const amount = ref<Value>()
  const entries = ref<Entries>({ isCallOther: false, editName: '', editPhone: '', passengerRemark: '' })

  async function askPrice() {
    if (!user.value.phone) user.value = await store.getUser()
    const { data } = await answerOf(calculatedAmount(priceRequest(booking, user.value)))
    // A price that the passenger has read stays.
    if (data?.amount != null && data.amount !== '') amount.value ??= data.amount
  }

  const { isSending, send } = useSending(async () => {
    // Nobody orders at a price that they haven't seen.
    if (amount.value === undefined) return askPrice()
    const order = submission(priceRequest(booking, user.value), amount.value, entries.value)
    const id = await place(async () => (await answerOf(submitaa(order))).data?.charterBusId)
    if (!id) return
    success(t('order.charteredBus_continuationOrders.appointmentOrderSubmitted'))
    const open = () => navigateTo(busOrderUrl(id))
    await wayOn({ here: open, away: open })
  })

  // The notice's button lies over the one that orders.
  const isSecondTap = useSecondTap()
  const submit = () => isSecondTap() || send()

  onLoad(() => askPrice().catch(throwFault))
  return { user, amount, entries, isSending, submit }
}
