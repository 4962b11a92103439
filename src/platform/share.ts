import { base64Of } from './files'
import { isInstalled } from './host'
import type { MiniProgram } from './otherApps'

export type Card = {
  /** `friends`, `moments` and `miniProgram` are WeChat's; `system` is the phone's own share menu. */
  target: 'friends' | 'moments' | 'miniProgram' | 'system'
  title: string
  summary?: string
  href: string
  imageUrl?: string
  miniProgram?: MiniProgram
}

/** Fails when the person cancels or the target is missing. */
export async function share({ imageUrl, ...card }: Card): Promise<void> {
  if (!isInstalled) return (await import('./stand-in/share')).shareCard({ imageUrl, ...card })
  if (card.target === 'system') {
    const { Share } = await import('@capacitor/share')
    await Share.share({ title: card.title, text: card.summary, url: card.href })
    return
  }
  const { QuvanoPhone } = await import('./native')
  await QuvanoPhone.share({ ...card, picture: imageUrl && (await base64Of(imageUrl)) })
}
