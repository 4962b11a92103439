import { hideLoading, showLoading } from '@/common/util/toast'
import { onUnload, usePage } from '@/shell/lifecycle'

/**
 * Shows the loading indicator until the last of a page's steps is over. A page that has gone leaves the next one's alone.
 *
 *     const withIndicator = useIndicator()
 *     await withIndicator(() => deletePhrase(id))
 */
export function useIndicator() {
  const page = usePage()
  let running = 0

  // A page may be closed in the middle of a step, for example by an expired sign-in.
  onUnload(() => running > 0 && hideLoading())

  return async function withIndicator<Result>(step: () => Promise<Result>, title?: string): Promise<Result> {
    running++
    if (!page.isClosed) showLoading(title)
    try {
      return await step()
    } finally {
      if (--running === 0 && !page.isClosed) hideLoading()
    }
  }
}
