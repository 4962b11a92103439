import { getBaseUrl } from '@/common/env'
import type { ShareContent } from '@/common/phone/shareSheet'
import { miniProgram } from '@/features/share/card'
import { t } from '@/locale'
import { pageUrl } from '@/shell/navigation'

const SHARE_TYPES = { detail: 'goodDetails', boothList: 'boothDetails' }

type Shared = {
  /** The page that the card opens in the mini program. */
  page: keyof typeof SHARE_TYPES
  query: Record<string, string | number | undefined>
  flashId?: string
  title: string
  imageUrl: string
}

/**
 * The content for sharing a deal or a booth: a link to the operator's site, and a mini program's card for WeChat
 * friends.
 */
export function dealCard({ page, query, flashId, title, imageUrl }: Shared): ShareContent {
  const named = { ...query, shareType: SHARE_TYPES[page], flashId }
  const path = pageUrl(`/pagesPublic/pages/life/purchase/${page}`, named)
  return {
    title,
    summary: t('life.detail.share'),
    imageUrl,
    href: pageUrl(`${getBaseUrl('tolvik_doc_url')}/goodDetails`, named),
    miniProgram: miniProgram(path),
  }
}
