import { computed, ref, shallowRef, watch } from 'vue'
import { inTime } from '@/common/loading/inTime'
import { useNewest } from '@/common/loading/useNewest'
import { rethrowBug } from '@/common/rethrowBug'
import { dateFormat } from '@/common/time/date'
import { useDelay } from '@/common/time/useDelay'
import { wheelsOf } from '@/components/qv-picker/choice'
import type { CarKind } from '@/features/travel/order/carKinds'
import { type BookingWindow, type Slots, offeredDays } from '@/features/travel/time/bookingTimes'
import { dayName, noTime, timePickerOf } from '@/features/travel/time/timeNames'
import { type TimeRow, acceptedTime, beginsBy, getPickerTime, timeRows } from '@/features/travel/time/timeWheels'
import { useStore } from '@/store'

export type AppointTimeProps = {
  show: boolean
  carKind: CarKind
  /** The time that the page shows, if it has one. */
  chosen: string
}

/** Milliseconds that wheels need to come to rest on their new rows. */
const TO_REST = 500

/**
 * The rules of the time picker. The bookable period is read at each opening, and the full times are loaded once a day
 * for each kind of car.
 */
export function useAppointTime(props: AppointTimeProps) {
  const store = useStore()
  const [newest, delay] = [useNewest(), useDelay()]
  const known = shallowRef<{ carKindId: number; day: string; limits: BookingWindow; slots: Slots }>()
  const loading = ref(false)
  /** The last choice that could be booked. */
  const timePicker = shallowRef(noTime())

  const rows = computed(() =>
    known.value ? timeRows(offeredDays(known.value.limits, known.value.slots), dayName) : [],
  )

  const isChosen = (row: TimeRow) => beginsBy(row, props.chosen)

  /** Checks the time at which the wheels stand, and tells whether it can be booked. */
  function timeConfirm(standing: TimeRow[]): boolean {
    const useTime = known.value && acceptedTime(standing, known.value.limits)
    if (useTime) timePicker.value = timePickerOf({ useTime })
    return Boolean(useTime)
  }

  async function openHandler() {
    const { carKindId } = props.carKind
    const day = dateFormat()
    if (known.value?.carKindId !== carKindId || known.value.day !== day) known.value = undefined
    const kept = known.value?.slots
    timePicker.value = noTime()
    loading.value = true
    const answers = await newest(
      inTime(() => Promise.all([store.getConfig(true), kept ?? getPickerTime(carKindId)])),
    ).catch(rethrowBug)
    if (answers) known.value = { carKindId, day, limits: answers[0] ?? {}, slots: answers[1] }
    const wheels = wheelsOf([rows.value], (rows) => rows.findLastIndex(isChosen), 'rows')
    timeConfirm(wheels.map(({ rows, index }) => rows[index]!))
    if (kept) await newest(delay(TO_REST))
    loading.value = false
  }

  watch(
    () => props.show,
    (isShown) => (isShown ? openHandler() : newest.drop()),
    { immediate: true },
  )
  return { rows, isChosen, loading, hasFailed: computed(() => !known.value), timePicker, timeConfirm, openHandler }
}
