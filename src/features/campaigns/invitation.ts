import type { Id } from '@/common/api/call'
import { membershipActivity, membershipShare } from '@/common/api/invitation'
import { getBaseUrl } from '@/common/env'
import { storedUser } from '@/common/token'
import { goWebview } from '@/common/util/openPages'
import { sendCard } from '@/features/share/card'
import { decode } from '@/shell/address'
import { currentPage, pageUrl } from '@/shell/navigation'

const INVITATION_PAGE = '/pagesPublic/pages/invitation/newBenefits/index'

/** The member service's page about an activity, with whom the passenger has invited. */
export const openInvitationHome = (id: Id) =>
  goWebview(pageUrl(`${getBaseUrl('member_url')}/pages/invitationHome/index`, { id }), true)

/** Invites friends to the activity that runs now, by a link of the passenger's own. */
export async function inviteFriends(onNoActivity?: () => void) {
  const page = currentPage()
  const { data: activity } = await membershipActivity()
  if (!activity) return onNoActivity?.()
  const { data: activityId } = await membershipShare(activity.id)
  // The menu must not come up over another page.
  if (currentPage() !== page || !activityId) return
  const userid = storedUser()?.id ?? ''
  const path = pageUrl(INVITATION_PAGE, { userid, activityId, taskId: activity.id })
  await sendCard(path, decode(activity.shareContent ?? ''), activity.shareLogUrl?.[0])
}
