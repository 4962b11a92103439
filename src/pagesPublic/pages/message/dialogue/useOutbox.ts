import { ref } from 'vue'
import { type NewMessage, bizRideOrderMessageSend, bizRideOrderMessageWithdraw } from '@/common/api/chat'
import { useIndicator } from '@/common/use/useIndicator'
import { useSending } from '@/common/use/useSending'
import { throwFault } from '@/common/util/fault'
import { alert } from '@/common/util/toast'
import { uploadPicture } from '@/features/pictures/upload'
import { t } from '@/locale'
import type { ChatLine } from './messages'
import { inThreeLanguages } from './threeLanguages'
import type { useChatRide } from './useChatRide'
import type { Phrase } from './usePhrases'

type Ride = Pick<ReturnType<typeof useChatRide>, 'orderNo' | 'reload'>

/** What the passenger types, sends and takes back. `reload` fetches the history, and never fails. */
export function useOutbox(ride: Ride, reload: () => Promise<void>) {
  const withIndicator = useIndicator()
  const inputMessage = ref('')

  function deliver(compose: () => Promise<NewMessage>) {
    const before = inputMessage.value
    return withIndicator(async () => {
      const message = await compose()
      await bizRideOrderMessageSend({ telecallOrderNo: ride.orderNo.value, ...message }).catch((failure) => {
        // The ride may have ended, or have gone to another driver.
        if (failure?.code) void ride.reload()
        throw failure
      })
      // The keyboard stays up: what was typed meanwhile begins the next message.
      if (inputMessage.value.startsWith(before)) inputMessage.value = inputMessage.value.slice(before.length)
      await reload()
    })
  }

  /** Texts and phrases go one at a time; a picture doesn't wait for them. */
  const { send } = useSending(deliver)

  function sendText() {
    const typed = inputMessage.value
    if (!typed) return alert(t('message.message.inputPlaceholder'))
    return send(async () => ({ messageType: 0, ...(await inThreeLanguages(typed)) }))
  }

  const sendPhrase = ({ id, messageText }: Phrase) =>
    send(async () => ({ messageType: 0, messageTemplateId: id, originalMessage: messageText }))

  const sendPicture = (path: string) =>
    deliver(async () => ({ messageType: 1, messageTw: (await uploadPicture(path)).id })).catch(throwFault)

  const recalling = useSending(({ id }: ChatLine) => withIndicator(() => bizRideOrderMessageWithdraw(id).then(reload)))

  return { inputMessage, sendText, sendPhrase, sendPicture, recall: recalling.send }
}
