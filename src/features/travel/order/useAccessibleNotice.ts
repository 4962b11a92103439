import { computed, ref, shallowRef } from 'vue'
import { type BarrierFreeCarConfig, sysBarrierFreeCarConfig } from '@/common/api/notice'
import { getLanguageText } from '@/common/text/text'
import { TAB } from '@/features/ride/kinds'
import { decode } from '@/shell/address'
import { onLoad } from '@/shell/lifecycle'
import { ACCESSIBLE_KIND } from './carKinds'

/** The operator's notice for passengers who book an accessible car. Without an answer there is none. */
export function useAccessibleNotice(appointment: number) {
  const record = shallowRef<BarrierFreeCarConfig | null>(null)
  const isShown = ref(false)
  const content = computed(() =>
    decode(getLanguageText(record.value, 'zhHantContent', 'zhHansContent', 'enContent') || ''),
  )

  /** Opens the notice if there is one for this kind of car, and tells whether it did. */
  function showFor(carKindId: number): boolean {
    return (isShown.value = carKindId === ACCESSIBLE_KIND && Number(record.value?.remindFlag) === 1)
  }

  onLoad(async () => {
    if (appointment === TAB.booked) record.value = (await sysBarrierFreeCarConfig().catch(() => null))?.data ?? null
  })
  return { isShown, content, showFor }
}
