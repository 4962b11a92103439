import { currentPage } from '@/shell/navigation'
import type { Page } from '@/shell/page'

/**
 * Wraps a call that changes something, but is made only after an `await`, such as a last look at the order. If the
 * passenger has left `page` by then, the call begins on the page in sight, and so wouldn't tell that page of the change.
 *
 *     const cancelOrder = changeFrom(usePage(), cancelCarOrder)
 *     if (!(await findsCar())) await cancelOrder({ searchId })
 */
export function changeFrom<Input extends unknown[], Answer>(page: Page, change: (...input: Input) => Promise<Answer>) {
  return async (...input: Input): Promise<Answer> => {
    const isLeft = currentPage() !== page
    try {
      return await change(...input)
    } finally {
      if (isLeft) currentPage().run('change')
    }
  }
}
