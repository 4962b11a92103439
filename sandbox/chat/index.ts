/*
 * Gathers the chat's calls, buttons and switch, and lets drivers answer at the tick. The list it
 * adds shows the passengers' messages from the driver's side, which the app itself doesn't show.
 */
import type { Business, List } from '../business'
import { configSwitch } from '../config/settings'
import { conversationCalls, messageCalls } from './calls'
import { allTalks, isOpen } from './conversations'
import { driverButtons, letDriversAnswer } from './driver'
import { phraseCalls } from './phrases'
import { translatorCalls } from './translator'

/**
 * At 0 even a message sent this instant is refused, because its age must be less than the window.
 */
const recall = configSwitch('chat.recall', 'A message can be recalled', {
  'for two minutes': { 'order.message.withdraw.minute': '2' },
  never: { 'order.message.withdraw.minute': '0' },
})

const received: List = {
  name: 'chat.received',
  title: 'What drivers on the road have received, in three languages',
  // Only rides still open for writing are listed, so messages vanish from here when the ride ends.
  // A picture gets fixed words because its `messageTw` holds a file id.
  lines: () =>
    allTalks()
      .filter(isOpen)
      .flatMap(({ lines }) => lines.filter(({ writer }) => writer === 'passenger'))
      .map(({ content: { messageType, messageTw, messageCn, messageEn } }) => ({
        text: messageType === 0 ? `${messageTw} · ${messageCn} · ${messageEn}` : 'a picture',
      })),
}

export default {
  title: 'Chat with the driver',
  place: 2.5,
  calls: [conversationCalls, messageCalls, phraseCalls, translatorCalls],
  tick: letDriversAnswer,
  switches: [recall],
  buttons: driverButtons,
  lists: [received],
} satisfies Business
