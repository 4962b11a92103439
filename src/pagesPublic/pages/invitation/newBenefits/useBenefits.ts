import { computed, ref, shallowRef } from 'vue'
import {
  type MembershipShareLink,
  membershipActivity,
  membershipDesc,
  membershipInvited,
} from '@/common/api/invitation'
import { reloadQuietly } from '@/common/reloadQuietly'
import { orDone } from '@/common/sending/orDone'
import { orReload } from '@/common/sending/reload'
import { useOnward } from '@/common/sending/useOnward'
import { useSending } from '@/common/sending/useSending'
import { success } from '@/common/showing/toast'
import { isCode } from '@/common/text/codes'
import { dateFormat, strToDate } from '@/common/time/date'
import { useCampaign } from '@/features/campaigns/useCampaign'
import { usePage } from '@/shell/lifecycle'
import { pageUrl } from '@/shell/navigation'
import { useStore } from '@/store'

const [NOT_ELIGIBLE, ENDED] = [1, 2]

/** A friend's invitation, and the claim of its gifts. */
export function useBenefits() {
  const { userid, activityId, taskId } = usePage().query
  const store = useStore()
  const onward = useOnward()
  const link = shallowRef<MembershipShareLink>()
  /** The gifts were claimed. This stays true even if the invitation can't be loaded again. */
  const hasClaimed = ref(false)
  let isAsked = false

  async function expire(type: number) {
    await onward.untilUncovered()
    await onward.redirectTo(
      pageUrl('/pagesPublic/pages/invitation/expiredBenefits/index', { type, activityId, taskId }),
    )
  }

  async function getShareData() {
    isAsked = true
    if (!activityId) return expire(ENDED)
    const { data } = await membershipDesc(activityId)
    if (!data?.activityShare) return expire(NOT_ELIGIBLE)
    const invitationTime = dateFormat(data.shareTime, 'yyyy-MM-DD HH:mm:ss')
    store.updateInvitationInfo({ invitationUserId: userid, invitationTime })
    const { activityEndTime } = data.activityShare
    if (activityEndTime && Date.now() > strToDate(activityEndTime).getTime()) return expire(ENDED)
    link.value = data
  }

  const campaign = useCampaign(getShareData, () => !isAsked)

  async function isClaimed() {
    await getShareData()
    return isCode(link.value?.isReceived, 1)
  }

  async function claim() {
    await membershipActivity()
    await orDone(() => membershipInvited(activityId!), isClaimed)
  }

  const claiming = useSending(async () => {
    await orReload(claim(), getShareData)
    hasClaimed.value = true
    success('領取成功')
    void reloadQuietly(campaign.load)
  })

  const activity = computed(() => link.value?.activityShare)
  const isReceived = computed(() => hasClaimed.value || isCode(link.value?.isReceived, 1))
  const isFirstOrderReceived = computed(() => isCode(link.value?.isFirstOrderReceived, 1))
  const showTime = computed(
    () =>
      isCode(link.value?.isReceived, 1) &&
      !isFirstOrderReceived.value &&
      isCode(activity.value?.invitationCondition, 2),
  )
  return { campaign, link, activity, isReceived, isFirstOrderReceived, showTime, claimReward: () => claiming.send() }
}
