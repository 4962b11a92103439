import { getBaseUrl } from '@/common/env'
import type { ShareContent } from '@/common/util/shareSheet'
import { miniProgram } from '@/features/share/card'
import { t } from '@/locale'
import { pageUrl } from '@/shell/navigation'

const SHARE_TYPES = { detail: 'goodDetails', boothList: 'boothDetails' }

type Shared = {
  /** The mini program's page that the card opens. */
  page: keyof typeof SHARE_TYPES
  query: Record<string, string | number | undefined>
  flashId?: string
  title: string
  imageUrl: string
}

/** What is shared of a deal or a booth: a link to the operator's site, and for WeChat friends a mini program's card. */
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
