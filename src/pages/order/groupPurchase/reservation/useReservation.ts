import { computed, reactive, ref, watch } from 'vue'
import { orderBook } from '@/common/api/purchase'
import { alert } from '@/common/showing/toast'
import { useToday } from '@/common/time/useToday'
import { t } from '@/locale'
import { usePage } from '@/shell/lifecycle'
import { useMessage, useStoreChoice } from '../handOver'
import { useOrderChange } from '../useOrderChange'
import { type ChosenTime, daysOf, reservationText, slotsOf, timeAmong } from './arrival'

export function useReservation() {
  const { orderId = '', orderNo = '', saleName = '' } = usePage().query
  const message = useMessage('saleGoodsExtent')
  const { store, selectStores } = useStoreChoice(() => orderId)
  const person = reactive({ name: '', phone: '', remark: '' })
  const wantedDay = ref<string>()
  const tappedTime = ref<ChosenTime>()

  const extent = computed(() => message.value?.data ?? {})
  /** The moment for which days and times are offered. */
  const now = ref(Date.now())
  const look = () => void (now.value = Date.now())
  const days = computed(() => daysOf(extent.value, now.value))
  /** Once the chosen day is over, none is chosen. Otherwise a second tap would book another evening. */
  const bookDate = computed({
    get: () => days.value.find(({ date }) => date === wantedDay.value)?.date,
    set: (day) => (wantedDay.value = day),
  })
  const slots = computed(() => (bookDate.value ? slotsOf(extent.value, bookDate.value, now.value) : []))
  const chosenTime = computed({
    get: () => timeAmong(slots.value, tappedTime.value),
    set: (time) => (tappedTime.value = time),
  })

  watch(extent, () => (wantedDay.value = days.value[0]?.date), { immediate: true })
  watch(useToday(), look)

  const refuse = (key: string) => void alert(reservationText(key))

  function form() {
    if (!store.value) return refuse('selectStore')
    if (!person.name.trim()) return refuse('appointmentName')
    if (!person.phone.trim()) return refuse('appointmentPhone')
    if (!bookDate.value) return refuse('arrivalDate')
    const bookTime = chosenTime.value?.time ?? ''
    look()
    if (!bookDate.value || bookTime !== (chosenTime.value?.time ?? '')) return void alert(t('vouchers.timeIsOver'))
    return { bookStore: store.value.id, bookDate: bookDate.value, bookTime, ...person, orderId, orderNo }
  }
  const { isSending, submit } = useOrderChange({
    form,
    send: orderBook,
    success: () => reservationText('appointmentSuccessful'),
  })

  return { message, saleName, days, slots, bookDate, chosenTime, store, selectStores, person, isSending, submit }
}
