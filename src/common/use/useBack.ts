import { usePage } from '@/shell/lifecycle'
import { currentPage, navigateBack } from '@/shell/navigation'
import { useDelay } from './useDelay'
import { useOnward } from './useOnward'

/**
 * The way back at the end of a step that takes time. It leads nowhere when the passenger has left the page by then.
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

/** The way back once a toast has been read. A page that was covered meanwhile goes when it shows again. */
export function useBackAfter(milliseconds = 1500) {
  const [delay, goBack, { untilUncovered }] = [useDelay(), useBack(), useOnward()]
  return async () => {
    await delay(milliseconds)
    await untilUncovered()
    await goBack()
  }
}
