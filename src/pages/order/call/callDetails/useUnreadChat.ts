import { computed, shallowRef, watch } from 'vue'
import { bizRideOrderMessageUnreadInfo } from '@/common/api/chat'
import { usePolling } from '@/common/loading/usePolling'
import { summaryOf } from '@/features/messages/chat'
import { type ChatData, isChatOn } from '@/features/ride/contact'
import { isOnTheRoad } from '@/features/ride/states'
import { useRideHere } from '@/features/ride/useRide'
import { onShow } from '@/shell/lifecycle'

/** The driver's unread messages. A friend who follows the trip doesn't see the chat. */
export function useUnreadChat() {
  const { info, appConfig } = useRideHere()
  const chatData = shallowRef<ChatData>()
  const conversation = computed(() => {
    const ride = info.value
    return ride && !ride.isShare && isOnTheRoad(ride.status) && isChatOn(appConfig.value) ? ride.telecallOrderNo : ''
  })

  const poll = usePolling(
    async (ask) => {
      const { data } = await ask(() => bizRideOrderMessageUnreadInfo(conversation.value))
      const messageText = summaryOf(data?.lastUnReadMessage)
      chatData.value = { unReadCount: Number(data?.unReadCount) || 0, lastUnReadMessage: { messageText } }
    },
    { interval: 5000, whileHidden: true },
  )

  const askNow = () => (conversation.value ? poll.start() : poll.stop())
  // On the return from the chat its messages are read.
  onShow(askNow)
  watch(conversation, () => {
    chatData.value = undefined
    askNow()
  })

  return chatData
}
