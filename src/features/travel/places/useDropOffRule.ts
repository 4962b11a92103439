import { inTime } from '@/common/loading/inTime'
import { useOnward } from '@/common/sending/useOnward'
import { useSending } from '@/common/sending/useSending'
import { useStore } from '@/store'

/**
 * A button whose next page depends on whether the operator requires a drop-off. When the app starts for the first time
 * there is no stored configuration, and a quick press waits for it.
 */
export function useDropOffRule(goOn: () => unknown) {
  const store = useStore()
  const onward = useOnward()

  const { isSending: isWaiting, send: wait } = useSending(async () => {
    // If the configuration doesn't come, the passenger can still call a taxi.
    await inTime(() => store.getConfig(), { isQuiet: true }).catch(() => {})
    if (onward.isHere()) void goOn()
  })
  return { isWaiting, press: () => (store.config && !isWaiting.value ? goOn() : wait()) }
}
