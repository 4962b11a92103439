import { usePage } from '@/shell/lifecycle'
import { currentPage, navigateBack } from '@/shell/navigation'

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
