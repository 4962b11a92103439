import { useNewest } from '@/common/loading/useNewest'
import { type ShareContent, openShareSheet } from '@/common/phone/shareSheet'
import { onTitleButtonTap } from '@/shell/lifecycle'
import { LOGO, saveImg } from './card'

/**
 * The share button of the title bar. Without a card it does nothing. Until the card's picture is ready, the logo is
 * used.
 */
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
