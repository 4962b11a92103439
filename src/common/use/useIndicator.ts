import { hideLoading, showLoading } from '@/common/util/toast'
import { usePage } from '@/shell/lifecycle'

/**
 * Shows the loading indicator until the last of a page's steps is over. A page that has gone leaves the next one's alone.
 *
 *     const withIndicator = useIndicator()
 *     await withIndicator(() => deletePhrase(id))
 */
export function useIndicator() {
  const page = usePage()
  let running = 0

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
