import { usePage } from '@/shell/lifecycle'
import { currentPage, navigateBack } from '@/shell/navigation'
import { useDelay } from '../time/useDelay'
import { useOnward } from './useOnward'

/**
 * Goes back at the end of a step that takes time. If the passenger has left the page by then, nothing happens.
 *
 *     const goBack = useBack()
 *     await saveAddress(address)
 *     await goBack()
 */
export function useBack() {
  const page = usePage()
  return async (delta = 1) => {
    if (currentPage() === page) await navigateBack(delta)
  }
}

/**
 * Goes back once a toast has been read. If another page has covered this one meanwhile, it closes when it shows again.
 */
export function useBackAfter(milliseconds = 1500) {
  const [page, delay, goBack, { untilUncovered }] = [usePage(), useDelay(), useBack(), useOnward()]
  return async () => {
    // On a closed page the delay would never end, nor would the step.
    if (page.isClosed) return
    await delay(milliseconds)
    await untilUncovered()
    await goBack()
  }
}
