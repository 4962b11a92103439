/*
 * Holds the ready-made chat messages for the driver's side and the phrases offered to passengers.
 * Two small builders fill both tables once, when the module loads, and set the message type: 0 for
 * a text in three versions, 1 for a picture.
 */
import type { MessageText, RideOrderMessage } from '../../src/common/api/chat'
import { picture } from '../picture'

/** The text or the picture of a message, whoever sends it. */
export type Content = Partial<MessageText> & Pick<RideOrderMessage, 'messageType' | 'thumbnailUrl' | 'messageFileUrl'>

/**
 * The Traditional Chinese text also becomes `originalMessage`, so it is passed first. Without `as
 * const`, the type of 0 would widen to number.
 */
const words = (messageTw: string, messageCn: string, messageEn: string) => ({
  messageType: 0 as const,
  messageTw,
  messageCn,
  messageEn,
  originalMessage: messageTw,
})

/**
 * Thumbnail and full file share one url, so both show the same picture.
 */
export const photo = (url: string): Content => ({ messageType: 1, thumbnailUrl: url, messageFileUrl: url })

/**
 * These objects are shared by all importers, so copy an entry before changing it.
 */
export const DRIVER = {
  coming: words('收到，我馬上到。', '收到，我马上到。', "Got it, I'll be right there."),
  traffic: words('前面有點塞車，請稍等。', '前面有点堵车，请稍等。', 'A little traffic ahead, please wait.'),
  arrived: words(
    '我到了，在對面的巴士站等您。',
    '我到了，在对面的巴士站等您。',
    "I'm here, at the bus stop across the street.",
  ),
  corner: photo(picture('chat/corner')),
  seen: words('看到您了。', '看到您了。', 'I can see you.'),
  umbrella: words('您的雨傘留在車上了。', '您的雨伞留在车上了。', 'You left your umbrella in the car.'),
  office: words('我把它交到公司失物處。', '我把它交到公司失物处。', "I'll hand it in at our lost property office."),
  thanks: words('多謝，慢行。', '多谢，慢走。', 'Thank you, take care.'),
}

/** The phrases that the system offers to every passenger. */
export const PHRASES = {
  here: words('我已到達上車點。', '我已到达上车点。', "I'm at the pick-up point."),
  wait: words('請稍等，我馬上到。', '请稍等，我马上到。', "Please wait, I'll be right there."),
  exact: words(
    '我的定位準確，請按導航來接我。',
    '我的定位准确，请按导航来接我。',
    'My pin is right, please follow it.',
  ),
  luggage: words(
    '我有大件行李，請打開車尾箱。',
    '我有大件行李，请打开后备箱。',
    'I have luggage, please open the boot.',
  ),
  where: words('請問您到哪裡了？', '请问您到哪里了？', 'Where are you now?'),
}
