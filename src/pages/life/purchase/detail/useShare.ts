import { dealCard } from '@/features/deal/share'
import { useShareButton } from '@/features/share/useShareButton'
import { usePage } from '@/shell/lifecycle'

/** The title bar's share button. It does nothing until the deal's name has loaded. */
export function useShare(nameOf: () => string | undefined) {
  const { id, marketType, flashId } = usePage().query
  return useShareButton((imageUrl) => {
    const title = nameOf()
    if (title === undefined) return undefined
    return dealCard({ page: 'detail', query: { id, marketType }, flashId: flashId || undefined, title, imageUrl })
  })
}
