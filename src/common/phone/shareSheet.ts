import { t } from '@/locale'
import { copyText } from '@/platform/clipboard'
import { type Card, share } from '@/platform/share'
import { has } from '@/platform/unavailable'
import { showActionSheet } from '@/shell/actionSheet'
import { alert, success } from '../showing/toast'

/** Friends in WeChat get the card of the `miniProgram`, if there is one. All others get `href`. */
export type ShareContent = Omit<Card, 'target'>
export type ShareTarget = 'weChatFriends' | 'weChatMoments' | 'copyLink'

async function copyLink({ href }: ShareContent): Promise<void> {
  await copyText(href).catch((failure) => {
    alert(t('kit.notCopied'))
    throw failure
  })
  success(t('common.tip.operationSuccessful'))
}

/** A browser without a share menu copies the link, for the passenger to send it in another way. */
export const shareOrCopy = (card: Card): Promise<void> => (has('sharing') ? share(card) : copyLink(card))

const ways: Record<ShareTarget, (content: ShareContent) => Promise<void>> = {
  weChatFriends: (content) => shareOrCopy({ ...content, target: content.miniProgram ? 'miniProgram' : 'friends' }),
  weChatMoments: (content) => shareOrCopy({ ...content, miniProgram: undefined, target: 'moments' }),
  copyLink,
}

const ICONS: Record<ShareTarget, string> = {
  weChatFriends: '/static/images/person/WeChat.png',
  weChatMoments: '/static/images/person/pengyouquan.png',
  copyLink: '/static/images/person/fuzhilianjie.png',
}

/** Opens the sheet with the ways to share. Resolves with whether something was shared. */
export async function openShareSheet(
  content: ShareContent,
  targets: ShareTarget[] = ['weChatFriends', 'weChatMoments', 'copyLink'],
): Promise<boolean> {
  if (!has('sharing')) targets = ['copyLink']
  const items = targets.map((target) => t(`mine.inviteFriends.${target}`))
  const icons = targets.map((target) => ICONS[target])
  const chosen = targets[await showActionSheet({ items, icons, cancelText: t('mine.inviteFriends.cancel') })]
  if (!chosen) return false
  return ways[chosen](content).then(
    () => true,
    () => false,
  )
}
