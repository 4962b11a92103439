import { computed, reactive, ref, shallowRef } from 'vue'
import { type CarKindRow, carKindOf, carKindRow, isAnyTaxi } from '@/features/travel/carKinds'
import type { Booking } from '@/features/travel/records'
import { t } from '@/locale'

const noTime = () => ({ useTimeName: '', useTime: '', selectIndex: [0, 0, 0] })

/** The kind of car, and for a booked ride its time. */
export function useChoices({ tabIndex: appointment, addressDetails }: Booking, carKindId?: string) {
  const kind = shallowRef(carKindRow(appointment, carKindId))
  const isCarModalShow = ref(false)
  const timePicker = reactive({ ...noTime(), ...addressDetails.timePicker })

  /** Each kind has free times of its own. */
  function handleChangeCarType(row: CarKindRow) {
    kind.value = row
    Object.assign(timePicker, noTime())
  }

  return {
    carKind: computed(() => ({ ...carKindOf(kind.value), name: t(kind.value.detailI18n) })),
    hasPreference: computed(() => !isAnyTaxi(appointment, kind.value.value)),
    isCarModalShow,
    timePicker,
    handleChangeCarType,
  }
}
