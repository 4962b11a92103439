import { hideLoading, showLoading } from '@/common/showing/toast'
import { onShow } from '@/shell/lifecycle'
import { useOnward } from './useOnward'

/**
 * Shows the loading indicator until the last of a page's steps is over. Another page takes the indicator down, and may
 * show its own. When the passenger comes back while a step still runs, the indicator shows again.
 *
 *     const withIndicator = useIndicator()
 *     await withIndicator(() => deletePhrase(id))
 */
export function useIndicator() {
  const { isHere } = useOnward()
  let running = 0
  let newestTitle: string | undefined

  const show = () => void (running > 0 && isHere() && showLoading(newestTitle))
  onShow(show)

  return async function withIndicator<Result>(step: () => Promise<Result>, title?: string): Promise<Result> {
    running++
    newestTitle = title
    show()
    try {
      return await step()
    } finally {
      if (--running === 0 && isHere()) hideLoading()
    }
  }
}
