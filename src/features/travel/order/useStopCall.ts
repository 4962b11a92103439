import { computed } from 'vue'
import { stopSpan } from '@/common/showing/serviceStop'
import { useServiceStop } from '@/common/showing/useServiceStop'
import { useWithin } from '@/common/showing/useWithin'

/** The operator's stop of immediate calls. */
export function useStopCall() {
  const { record, ask, news } = useServiceStop({ type: 1, businessType: 'CALL_IMMEDIATELY' })
  return {
    isStopCall: useWithin(() => stopSpan(record.value)),
    /** The message for passengers during the stop. */
    stopRealService: computed(() => record.value?.promptContent ?? ''),
    ask,
    news,
  }
}
