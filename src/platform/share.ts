import { base64Of } from './files'
import { isInstalled, isPlayed, isWeb } from './host'
import type { MiniProgram } from './otherApps'
import { pluginFor, unavailable } from './unavailable'

export type Card = {
  /** `friends`, `moments` and `miniProgram` are WeChat's; `system` is the phone's own share menu. */
  target: 'friends' | 'moments' | 'miniProgram' | 'system'
  title: string
  summary?: string
  href: string
  imageUrl?: string
  miniProgram?: MiniProgram
}

/** A browser has one share menu for all targets, if any; WeChat is among its apps. It takes links only. */
function shareInBrowser({ title, summary, href }: Card): Promise<void> {
  if (!/^https?:/i.test(href)) unavailable('weixin')
  return navigator.share({ title, text: summary, url: href }).catch((failure: DOMException) => {
    // A page that shows the app in a frame may forbid sharing.
    if (failure.name === 'NotAllowedError') unavailable('sharing')
    throw failure
  })
}

/** Fails when the person cancels or the target is missing. Ask `has('sharing')` before. */
export async function share({ imageUrl, ...card }: Card): Promise<void> {
  if (isPlayed) return (await import('./stand-in/share')).shareCard({ imageUrl, ...card })
  if (isWeb) return shareInBrowser(card)
  if (isInstalled && card.target === 'system') {
    const { Share } = await import('@capacitor/share')
    await Share.share({ title: card.title, text: card.summary, url: card.href })
    return
  }
  const { QuvanoPhone } = await pluginFor('weixin')
  await QuvanoPhone.share({ ...card, picture: imageUrl && (await base64Of(imageUrl)) })
}
