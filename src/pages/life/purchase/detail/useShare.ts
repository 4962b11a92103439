import { useNewest } from '@/common/use/useNewest'
import { openShareSheet } from '@/common/util/shareSheet'
import { saveImg } from '@/features/share/card'
import { dealCard } from '@/features/deal/share'
import { LOGO } from '@/features/share/card'
import { onTitleButtonTap, usePage } from '@/shell/lifecycle'

/** The title bar's share button. It does nothing before the deal has a name. */
export function useShare(nameOf: () => string | undefined) {
  const { id, marketType, flashId } = usePage().query
  const newest = useNewest()
  let imageUrl = LOGO

  async function takePicture(url?: string) {
    if (url) imageUrl = await newest(saveImg(url))
  }

  onTitleButtonTap(() => {
    const title = nameOf()
    const query = { id, marketType, flashId: flashId || undefined }
    if (title !== undefined) void openShareSheet(dealCard({ page: 'detail', query, title, imageUrl }))
  })
  return { takePicture }
}
