import { usePage } from '@/shell/lifecycle'
import { currentPage, pages } from '@/shell/navigation'
import { useBack } from '../sending/useBack'

/**
 * For a page that was opened for a choice: hands the choice to the page below, which hears it by `onAnswer`, and goes
 * back. If the passenger has left the page, nothing happens. A page that a link has opened only goes back, since no
 * page has asked it.
 *
 *     const answer = useReply()
 *     await answer('selectAreaCode', { value })
 */
export function useReply() {
  const [page, goBack] = [usePage(), useBack()]
  return (name: string, answer: unknown) => {
    if (currentPage() === page && !page.isFromOutside) pages().at(-2)?.answers.set(name, answer)
    return goBack()
  }
}
