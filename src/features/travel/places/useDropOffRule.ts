import { useDelay } from '@/common/use/useDelay'
import { useOnward } from '@/common/use/useOnward'
import { useSending } from '@/common/use/useSending'
import { useStore } from '@/store'

/** Milliseconds for which a press waits. Nobody is kept from a taxi by a configuration that doesn't come. */
const PATIENCE = 10_000

/**
 * A button whose road depends on whether the operator requires a drop-off.
 * At the app's first start no configuration is stored, and a quick press waits for it.
 */
export function useDropOffRule(goOn: () => unknown) {
  const store = useStore()
  const [delay, onward] = [useDelay(), useOnward()]

  const { isSending: isWaiting, send: wait } = useSending(async () => {
    await Promise.race([store.getConfig().catch(() => {}), delay(PATIENCE)])
    if (onward.isHere()) void goOn()
  })
  return { isWaiting, press: () => (store.config && !isWaiting.value ? goOn() : wait()) }
}
