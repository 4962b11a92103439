import { inTime } from '@/common/use/inTime'
import { useOnward } from '@/common/use/useOnward'
import { useSending } from '@/common/use/useSending'
import { useStore } from '@/store'

/**
 * A button whose road depends on whether the operator requires a drop-off.
 * At the app's first start no configuration is stored, and a quick press waits for it.
 */
export function useDropOffRule(goOn: () => unknown) {
  const store = useStore()
  const onward = useOnward()

  const { isSending: isWaiting, send: wait } = useSending(async () => {
    // Nobody is kept from a taxi by a configuration that doesn't come.
    await inTime(() => store.getConfig(), { isQuiet: true }).catch(() => {})
    if (onward.isHere()) void goOn()
  })
  return { isWaiting, press: () => (store.config && !isWaiting.value ? goOn() : wait()) }
}
