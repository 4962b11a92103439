import { computed, reactive, ref, shallowRef } from 'vue'
import { type PurchaseOrder, changeTicketUseTime } from '@/common/api/purchase'
import { alert } from '@/common/showing/toast'
import { isSlotClosed } from '@/features/deal/days'
import { type Contacts, travelerText } from '@/features/deal/traveler'
import { unSelectedTickets } from '../groupPurchase/offers'
import { type TicketMessage, useStoreChoice } from '../handOver'
import { orderText } from '../orderText'
import { useOrderChange } from '../useOrderChange'
import { bodyOf, isBookedAs, missingIn, slotOn } from './booking'

/**
 * The form for booking a day. `checkTravelers` gives the travellers' data, or false after a toast about what is wrong.
 */
export function useBooking(message: TicketMessage, checkTravelers: () => Partial<Contacts> | false) {
  const { store, selectStores } = useStoreChoice(() => message.orderId)
  const params = reactive({ useDate: '', useTime: message.timeList[0] ?? '', bookNum: 1 })
  const showUseTime = ref(false)
  const ticketList = shallowRef(message.ticketList)
  /** A change of date needs no number of vouchers, since it moves all of them. */
  const asksQuantity = message.ticketList.length > 0
  const isNoneLeft = computed(() => asksQuantity && ticketList.value.length === 0)

  function selectDate() {
    if (store.value) showUseTime.value = true
    else alert(travelerText('selectStoreFirst'))
  }

  function handleUseDaySelect(date: string) {
    params.useDate = date
    params.useTime = slotOn(date, params.useTime, message)
  }

  const isClosed = (slot: string) => isSlotClosed(message.excludeDates, slot, params.useDate)

  /** Takes over the order after a refusal, since vouchers may have been used, booked or returned meanwhile. */
  function learn(order: PurchaseOrder) {
    if (!asksQuantity) return
    ticketList.value = unSelectedTickets(order)
    params.bookNum = Math.min(params.bookNum, ticketList.value.length)
  }

  function form() {
    // The time slot may have ended while the passenger filled in the form.
    if (isClosed(params.useTime)) params.useTime = ''
    const choice = { ...params, useStoreId: store.value?.id }
    const missing = missingIn(choice, message)
    if (missing) return void alert(travelerText('pleaseSelect') + travelerText(missing))
    const contacts = checkTravelers()
    return contacts ? { ...bodyOf(choice, { ...message, ticketList: ticketList.value }), ...contacts } : undefined
  }
  const { isSending, submit } = useOrderChange({
    form,
    send: changeTicketUseTime,
    isDone: isBookedAs,
    learn,
    success: () => orderText('selectionSuccessful'),
  })

  return {
    store,
    selectStores,
    params,
    ticketList,
    asksQuantity,
    isNoneLeft,
    showUseTime,
    selectDate,
    handleUseDaySelect,
    isClosed,
    isSending,
    submit,
  }
}
