import { useNewest } from '@/common/use/useNewest'
import { type ShareContent, openShareSheet } from '@/common/util/shareSheet'
import { onTitleButtonTap } from '@/shell/lifecycle'
import { LOGO, saveImg } from './card'

/** The title bar's share button. It does nothing while there is no card; the logo stands in until a picture is taken. */
export function useShareButton(cardOf: (imageUrl: string) => ShareContent | undefined) {
  const newest = useNewest()
  let imageUrl = LOGO

  async function takePicture(url?: string) {
    if (url) imageUrl = await newest(saveImg(url))
  }

  onTitleButtonTap(() => {
    const card = cardOf(imageUrl)
    if (card) void openShareSheet(card)
  })
  return { takePicture }
}
