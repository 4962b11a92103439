import { t } from '@/locale'
import { copyText } from '@/platform/clipboard'
import { type Card, share } from '@/platform/share'
import { showActionSheet } from '@/shell/actionSheet'
import { success } from './toast'

/** Friends in WeChat get the card of the `miniProgram`, if there is one. All others get `href`. */
export type ShareContent = Omit<Card, 'target'>
export type ShareTarget = 'weChatFriends' | 'weChatMoments' | 'copyLink'

const ways: Record<ShareTarget, (content: ShareContent) => Promise<void>> = {
  weChatFriends: (content) => share({ ...content, target: content.miniProgram ? 'miniProgram' : 'friends' }),
  weChatMoments: (content) => share({ ...content, miniProgram: undefined, target: 'moments' }),
  copyLink: async ({ href }) => {
    await copyText(href)
    success(t('common.tip.operationSuccessful'))
  },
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
  const items = targets.map((target) => t(`mine.inviteFriends.${target}`))
  const icons = targets.map((target) => ICONS[target])
  const chosen = targets[await showActionSheet({ items, icons, cancelText: t('mine.inviteFriends.cancel') })]
  if (!chosen) return false
  return ways[chosen](content).then(
    () => true,
    () => false,
  )
}
