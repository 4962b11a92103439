import { computed, reactive, ref } from 'vue'
import { orderBook } from '@/common/api/purchase'
import { alert } from '@/common/util/toast'
import { usePage } from '@/shell/lifecycle'
import { useMessage, useStoreChoice } from '../handOver'
import { useOrderChange } from '../useOrderChange'
import { type ChosenTime, daysOf, reservationText, slotsOf, timeAmong } from './arrival'

export function useReservation() {
  const { orderId = '', orderNo = '', saleName = '' } = usePage().query
  const message = useMessage('saleGoodsExtent')
  const { store, selectStores } = useStoreChoice(() => orderId)
  const person = reactive({ name: '', phone: '', remark: '' })
  const tappedDay = ref<string>()
  const tappedTime = ref<ChosenTime>()

  const days = computed(() => daysOf(message.value?.data ?? {}))
  const bookDate = computed({
    get: () => tappedDay.value ?? days.value[0]?.date,
    set: (day) => (tappedDay.value = day),
  })
  const now = ref(Date.now())
  const slots = computed(() => slotsOf(message.value?.data ?? {}, bookDate.value, now.value))
  const chosenTime = computed({
    get: () => timeAmong(slots.value, tappedTime.value),
    set: (time) => (tappedTime.value = time),
  })

  const refuse = (key: string) => void alert(reservationText(key))

  function form() {
    if (!store.value) return refuse('selectStore')
    if (!person.name.trim()) return refuse('appointmentName')
    if (!person.phone.trim()) return refuse('appointmentPhone')
    if (!bookDate.value) return refuse('arrivalDate')
    const bookTime = chosenTime.value?.time ?? ''
    now.value = Date.now()
    if (bookTime !== (chosenTime.value?.time ?? '')) return refuse('timeIsOver')
    return { bookStore: store.value.id, bookDate: bookDate.value, bookTime, ...person, orderId, orderNo }
  }
  const { isSending, submit } = useOrderChange({
    form,
    send: orderBook,
    success: () => reservationText('appointmentSuccessful'),
  })

  return { message, saleName, days, slots, bookDate, chosenTime, store, selectStores, person, isSending, submit }
}
