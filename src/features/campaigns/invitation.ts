import type { Id } from '@/common/api/call'
import { membershipActivity, membershipShare } from '@/common/api/invitation'
import { getBaseUrl } from '@/common/env'
import { goWebview } from '@/common/opening/openPages'
import { storedUser } from '@/common/token'
import { sendCard } from '@/features/share/card'
import { decode } from '@/shell/address'
import { currentPage, pageUrl } from '@/shell/navigation'

const INVITATION_PAGE = '/pagesPublic/pages/invitation/newBenefits/index'

/** Opens the member service's page about an activity, which lists the passenger's invited friends. */
export const openInvitationHome = (id: Id) =>
  goWebview(pageUrl(`${getBaseUrl('member_url')}/pages/invitationHome/index`, { id }), true)

/** Invites friends to the current activity, by the passenger's own link. */
export async function inviteFriends(onNoActivity?: () => void) {
  const page = currentPage()
  const { data: activity } = await membershipActivity()
  if (!activity) return onNoActivity?.()
  const { data: activityId } = await membershipShare(activity.id)
  // If another page has opened meanwhile, the share menu must not come up over it.
  if (currentPage() !== page || !activityId) return
  const userid = storedUser()?.id ?? ''
  const path = pageUrl(INVITATION_PAGE, { userid, activityId, taskId: activity.id })
  await sendCard(path, decode(activity.shareContent ?? ''), activity.shareLogUrl?.[0])
}
