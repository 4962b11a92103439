import { ref, watch } from 'vue'
import { type NewMessage, bizRideOrderMessageSend, bizRideOrderMessageWithdraw } from '@/common/api/chat'
import { inTime } from '@/common/loading/inTime'
import { reloadQuietly } from '@/common/reloadQuietly'
import { isUnanswered } from '@/common/request'
import { rethrowBug } from '@/common/rethrowBug'
import { orDone } from '@/common/sending/orDone'
import { andReload } from '@/common/sending/reload'
import { useIndicator } from '@/common/sending/useIndicator'
import { useSending } from '@/common/sending/useSending'
import { alert } from '@/common/showing/toast'
import { uploadPicture } from '@/features/pictures/upload'
import { t } from '@/locale'
import type { ChatLine } from './messages'
import { isSame, stillOut } from './outgoing'
import { inThreeLanguages } from './threeLanguages'
import type { useChatRide } from './useChatRide'
import type { Messages } from './useMessages'
import type { Phrase } from './usePhrases'

type Ride = Pick<ReturnType<typeof useChatRide>, 'orderNo' | 'reload'>

type Sent = {
  message: NewMessage
  /** The message's text in the input line. */
  typed: string
  /** It isn't known whether the driver has got the message. */
  isDoubtful?: boolean
}

/**
 * The messages that the passenger types, sends and recalls. The driver gets each one once, even if answers are lost.
 */
export function useOutbox(ride: Ride, { messages, reload, drop }: Pick<Messages, 'messages' | 'reload' | 'drop'>) {
  const withIndicator = useIndicator()
  const inputMessage = ref('')
  /** The sent messages that the history doesn't show yet. */
  let out: Sent[] = []

  /**
   * Removes a sent text from the input line. The keyboard stays open, and a text that was typed meanwhile begins the
   * next message.
   */
  function clearInput(sent: Sent) {
    if (inputMessage.value.startsWith(sent.typed)) inputMessage.value = inputMessage.value.slice(sent.typed.length)
    sent.typed = ''
  }

  function account(after: Messages['messages']['value'], before: Messages['messages']['value']) {
    const left = stillOut(out, before, after)
    out.filter((sent) => !left.includes(sent)).forEach(clearInput)
    out = left
  }
  watch(messages, account, { flush: 'sync' })

  async function hasArrived(sent: Sent): Promise<boolean> {
    if (out.includes(sent)) await reload()
    return !out.includes(sent)
  }

  async function post(sent: Sent) {
    const { message } = sent
    const earlier = out.find((one) => one.isDoubtful && isSame(one.message, message))
    if (earlier && (await inTime(() => hasArrived(earlier), { isQuiet: true }).catch(rethrowBug))) return
    out = [...out.filter((one) => one !== earlier), sent]
    try {
      await orDone(
        () => bizRideOrderMessageSend({ telecallOrderNo: ride.orderNo.value, ...message }),
        async (failure) => isUnanswered(failure) && hasArrived(sent),
      )
    } catch (failure) {
      if (isUnanswered(failure)) sent.isDoubtful = true
      else {
        out = out.filter((one) => one !== sent)
        // The ride may have ended, or have gone to another driver.
        void reloadQuietly(ride.reload)
      }
      throw failure
    }
  }

  function deliver(compose: () => Promise<NewMessage>) {
    const typed = inputMessage.value
    const delivering = withIndicator(async () => {
      const sent: Sent = { message: await compose(), typed }
      await post(sent)
      clearInput(sent)
    })
    return andReload(delivering, reload)
  }

  /** Sends texts and phrases one at a time. A picture doesn't wait for them. */
  const { send } = useSending(deliver)

  function sendText() {
    const typed = inputMessage.value
    if (!typed) return alert(t('message.message.inputPlaceholder'))
    return send(async () => ({ messageType: 0, ...(await inThreeLanguages(typed)) }))
  }

  const sendPhrase = ({ id, messageText }: Phrase) =>
    send(async () => ({ messageType: 0, messageTemplateId: id, originalMessage: messageText }))

  const sendPicture = (path: string) =>
    deliver(async () => ({ messageType: 1, messageTw: (await uploadPicture(path)).id })).catch(rethrowBug)

  const { send: recall } = useSending(({ id }: ChatLine) => {
    async function isGone() {
      await reload()
      return !messages.value?.some((message) => message.id === id)
    }
    const recalling = withIndicator(() => orDone(() => bizRideOrderMessageWithdraw(id), isGone))
    return andReload(
      recalling.then(() => drop(id)),
      reload,
    )
  })

  return { inputMessage, sendText, sendPhrase, sendPicture, recall }
}
