import { useSending } from '@/common/sending/useSending'
import { alert } from '@/common/showing/toast'
import { inviteFriends } from '@/features/campaigns/invitation'

/** The button that shares the passenger's own invitation. Its step ends in another app, which may never answer. */
export function useInviting() {
  const { send, handOver } = useSending((): Promise<void> => handOver(inviteFriends(() => alert('當前暫無分享活動'))))
  return () => send()
}
