import { computed, ref, shallowRef } from 'vue'
import { inTime } from '@/common/loading/inTime'
import { useNewest } from '@/common/loading/useNewest'
import { rethrowBug } from '@/common/rethrowBug'
import { alert } from '@/common/showing/toast'
import { dateFormat } from '@/common/time/date'
import type { Choice } from '@/components/qv-picker/choice'
import { type BookingWindow, offeredDays } from '@/features/travel/time/bookingTimes'
import { type TimeRow, acceptedTime, getPickerTime, timeRows } from '@/features/travel/time/timeWheels'
import { t } from '@/locale'
import { useStore } from '@/store'

const dayText = (dates: string) => dateFormat(dates, 'MM月DD日dddd')

/** Milliseconds in which the bookable period moves on by a row. Older wheels are built anew. */
const KEPT_FOR = 5 * 60_000

/**
 * The choice of a time on this page. Unlike elsewhere, the picker opens only when its wheels are built, keeps them for
 * some minutes or until another kind of car is chosen, and checks the time only at the end.
 */
export function useBookingTime(carKindId: () => number, chosen = '') {
  const store = useStore()
  const newest = useNewest()
  const isShown = ref(false)
  const isLoading = ref(false)
  const rows = shallowRef<TimeRow[]>([])
  const useTime = ref(chosen)
  let limits: BookingWindow = {}
  let builtAt = 0

  async function buildRows() {
    isLoading.value = true
    const answers = await newest(inTime(() => Promise.all([store.getConfig(true), getPickerTime(carKindId())]))).catch(
      rethrowBug,
    )
    isLoading.value = false
    if (!answers) return
    limits = answers[0]
    builtAt = Date.now()
    rows.value = timeRows(offeredDays(...answers), dayText)
    if (rows.value.length === 0) alert(t('booking.time.none'))
  }

  async function timePickerShow() {
    if (isLoading.value) return
    if (Date.now() - builtAt >= KEPT_FOR) rows.value = []
    if (rows.value.length === 0) await buildRows()
    isShown.value = rows.value.length > 0
  }

  function timeConfirm(choice: Choice<TimeRow>) {
    const time = acceptedTime(choice.value, limits)
    if (!time) return
    useTime.value = time
    isShown.value = false
  }

  /** Drops the times, since each kind of car has its own. */
  function clear() {
    newest.drop()
    isShown.value = isLoading.value = false
    rows.value = []
    useTime.value = ''
  }

  const useTimeName = computed(() => useTime.value && dateFormat(useTime.value, 'MM月DD日 HH:mm'))
  return { isShown, isLoading, rows, useTime, useTimeName, timePickerShow, timeConfirm, clear }
}
