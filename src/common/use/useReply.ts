import { usePage } from '@/shell/lifecycle'
import { currentPage, pages } from '@/shell/navigation'
import { useBack } from './useBack'

/**
 * How a page that was opened for a choice hands it to the page below, which hears it by `onAnswer`, and goes back.
 * It does neither when the passenger has left it. One that a link has opened only goes back: nobody asked it.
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
