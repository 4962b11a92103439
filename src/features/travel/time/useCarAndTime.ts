import { computed, ref, shallowRef } from 'vue'
import { TAB } from '@/features/ride/kinds'
import { t } from '@/locale'
import { type CarKindRow, carKindOf, carKindRow, isAnyTaxi } from '../order/carKinds'
import { useAccessibleNotice } from '../order/useAccessibleNotice'
import type { TimePicker } from '../records'
import { noTime, timePickerOf } from './timeNames'

/** The choices of an earlier page. */
type Chosen = { carKindId?: string; timePicker?: Partial<TimePicker> }

/** The kind of car and, for a booked ride, its time. `CarAndTimeWindows` draws the windows for choosing them. */
export function useCarAndTime(appointment: number, chosen: Chosen = {}) {
  const kind = shallowRef(carKindRow(appointment, chosen.carKindId))
  const timePicker = shallowRef(timePickerOf(chosen.timePicker ?? {}))
  const isCarModalShow = ref(false)
  const isTimePickerShow = ref(false)
  const notice = useAccessibleNotice(appointment)

  /** Changes the kind of car. Each kind has free times of its own. */
  function handleChangeCarType(row: CarKindRow) {
    kind.value = row
    timePicker.value = noTime()
    if (appointment === TAB.booked && !notice.showFor(row.value)) isTimePickerShow.value = true
  }

  function onModalHide() {
    notice.isShown.value = false
    isTimePickerShow.value = true
  }

  function timeConfirm(time: TimePicker) {
    timePicker.value = time
    isTimePickerShow.value = false
  }

  return {
    appointment,
    carKind: computed(() => ({ ...carKindOf(kind.value), name: t(kind.value.detailI18n) })),
    hasPreference: computed(() => !isAnyTaxi(appointment, kind.value.value)),
    timePicker,
    isCarModalShow,
    isTimePickerShow,
    notice,
    handleChangeCarType,
    onModalHide,
    timeConfirm,
  }
}

export type CarAndTime = ReturnType<typeof useCarAndTime>
