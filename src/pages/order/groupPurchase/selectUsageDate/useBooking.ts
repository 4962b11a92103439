import { reactive, ref } from 'vue'
import { changeTicketUseTime } from '@/common/api/purchase'
import { alert } from '@/common/util/toast'
import { isSlotClosed } from '@/features/deal/days'
import { type Contacts, travelerText } from '@/features/deal/traveler'
import { type TicketMessage, useStoreChoice } from '../handOver'
import { orderText } from '../orderText'
import { useOrderChange } from '../useOrderChange'
import { bodyOf, isBookedAs, missingIn, slotOn } from './booking'

/** `checkTravelers` gives their fields for the request, or false after its own toast. */
export function useBooking(message: TicketMessage, checkTravelers: () => Partial<Contacts> | false) {
  const { store, selectStores } = useStoreChoice(() => message.orderId)
  const params = reactive({ useDate: '', useTime: message.timeList[0] ?? '', bookNum: 1 })
  const showUseTime = ref(false)

  function selectDate() {
    if (store.value) showUseTime.value = true
    else alert(travelerText('selectStoreFirst'))
  }

  function handleUseDaySelect(date: string) {
    params.useDate = date
    params.useTime = slotOn(date, params.useTime, message)
  }

  const isClosed = (slot: string) => isSlotClosed(message.excludeDates, slot, params.useDate)

  function form() {
    // It may have ended while the form was filled in.
    if (isClosed(params.useTime)) params.useTime = ''
    const choice = { ...params, useStoreId: store.value?.id }
    const missing = missingIn(choice, message)
    if (missing) return void alert(travelerText('pleaseSelect') + travelerText(missing))
    const contacts = checkTravelers()
    return contacts ? { ...bodyOf(choice, message), ...contacts } : undefined
  }
  const { isSending, submit } = useOrderChange({
    form,
    send: changeTicketUseTime,
    isDone: isBookedAs,
    success: () => orderText('selectionSuccessful'),
  })

  return { store, selectStores, params, showUseTime, selectDate, handleUseDaySelect, isClosed, isSending, submit }
}
