/*
 * Serves the list of conversations and the messages within them. Calls that name a conversation go
 * through `about`, which finds it among the passenger's own or refuses. The app polls for
 * messages, and `holdsAll` spares it the full list when nothing has changed. Sending stores the
 * message and only sets a time for the driver's answer, which a later tick writes.
 */
import type { Context } from 'hono'
import type { MessageText } from '../../src/common/api/chat'
import type { Calls } from '../business'
import { MINUTE, now } from '../clock'
import { keyedSetting } from '../config/settings'
import { fileOf } from '../files/files'
import { NO_SUCH_ORDER } from '../order/book'
import { type Customer, forPassenger } from '../passengers'
import { bodyOf, lacking, ok, pageOf, refuse, rows } from '../reply'
import {
  type Talk,
  conversationsOf,
  isOpen,
  markRead,
  messageOf,
  orderOf,
  say,
  talkOf,
  talksOf,
  unreadOf,
} from './conversations'
import { awaitAnswer } from './driver'
import { TEXT_FIELDS, phrasesOf, textOf } from './phrases'
import { type Content, photo } from './words'

const PATH = '/prod-api/app/passenger/bizRideOrderMessage'

/** Answers a call about the passenger's own conversation that the path names. */
const about = (answer: (context: Context, talk: Talk, passenger: Customer) => Response) =>
  forPassenger((context, passenger) => {
    const talk = talkOf(passenger, context.req.param('batchNo'))
    return talk ? answer(context, talk, passenger) : refuse(context, NO_SUCH_ORDER)
  })

/** Whether the app that polls has everything already. */
function holdsAll({ newestId = '', messageCount, isRead = '' }: Record<string, string>, { lines }: Talk) {
  // Three values are enough to notice a change: a new message changes the newest id, a withdrawn
  // older one the count, and the driver's reading the last flag. With message 41 as the newest of
  // six, "41,6,0" no longer matches once the driver has read it.
  const newest = lines.at(-1)
  const actual = newest ? [newest.id, lines.length, Number(newest.isRead)] : ['', 0, '']
  return [newestId, messageCount, isRead].join() === actual.join()
}

type Sent = MessageText & { telecallOrderNo: string; messageType: number; messageTemplateId: number }

/** The content of a message, or the reason why it is refused. */
function contentOf(body: Partial<Sent>, passenger: Customer): Content | string {
  // For a picture, `messageTw` carries the id of an uploaded file instead of text. The address is
  // taken from the file found for this passenger, never from the body.
  if (body.messageType === 1) {
    const file = fileOf(body.messageTw, passenger)
    return file ? { ...photo(file.fileUrl), messageTw: String(file.id) } : '圖片不存在'
  }
  if (body.messageType !== 0) return '消息類型有誤'
  // With a phrase, only the original wording comes from the body; the three translations are those
  // stored with the phrase, whatever the body says.
  if (body.messageTemplateId !== undefined) {
    const phrase = phrasesOf(passenger).find(({ id }) => id === body.messageTemplateId)
    return phrase && body.originalMessage
      ? textOf({ ...phrase, originalMessage: body.originalMessage })
      : '常用語不存在'
  }
  // Free text must bring all four fields, as nothing is translated here. `textOf` drops the rest
  // of the body.
  return lacking(body, TEXT_FIELDS) ? '消息內容不完整' : textOf(body)
}

export const conversationCalls: Calls = (api) => {
  api.get(
    `${PATH}/list`,
    forPassenger((context, passenger) => {
      // The total is the length of the whole list, not of the page.
      const all = conversationsOf(passenger)
      return rows(context, pageOf(context, all), all.length)
    }),
  )
  api.delete(
    `${PATH}/:batchNo`,
    about((context, talk) => {
      // Unread messages of a removed conversation would still be counted by `getUnReadCount`,
      // which doesn't look at `isDeleted`.
      markRead(talk, 'driver')
      talk.isDeleted = true
      return ok(context)
    }),
  )

  api.get(
    `${PATH}/getUnReadCount`,
    forPassenger((context, passenger) => ok(context, talksOf(passenger).flatMap(unreadOf).length)),
  )
  api.get(
    `${PATH}/unreadInfo/:batchNo`,
    about((context, talk, passenger) => {
      // Looking at the unread messages here doesn't mark them as read; fetching the conversation
      // does.
      const unread = unreadOf(talk).map((line) => messageOf(talk, line, passenger))
      return ok(context, { unReadCount: unread.length, lastUnReadMessage: unread.at(-1) ?? null })
    }),
  )
  api.delete(
    `${PATH}/clearUnRead`,
    forPassenger((context, passenger) => {
      for (const talk of talksOf(passenger)) markRead(talk, 'driver')
      return ok(context)
    }),
  )
}

export const messageCalls: Calls = (api) => {
  api.get(
    '/prod-api/app/livery/orderByTelecallOrderNo/:batchNo',
    about((context, talk) => ok(context, orderOf(talk))),
  )
  api.get(
    `${PATH}/getOrderMessage/:batchNo`,
    about((context, talk, passenger) => {
      // This check comes before marking as read and answers without data, so the app keeps the
      // list it has.
      if (holdsAll(context.req.query(), talk)) return context.json({ code: 200, msg: '操作成功' })
      // Marking comes before the messages are built, so they go out as read. The app's next poll
      // then matches; otherwise it would fetch the same list twice.
      markRead(talk, 'driver')
      return ok(
        context,
        talk.lines.map((line) => messageOf(talk, line, passenger)),
      )
    }),
  )
  api.post(
    `${PATH}/send`,
    forPassenger(async (context, passenger) => {
      const body = await bodyOf<Sent>(context)
      const talk = talkOf(passenger, body.telecallOrderNo)
      if (!talk) return refuse(context, NO_SUCH_ORDER)
      if (!isOpen(talk)) return refuse(context, '行程已結束，無法繼續發消息')
      const content = contentOf(body, passenger)
      // A string is the reason for a refusal, an object the content. Up to this point nothing has
      // been stored.
      if (typeof content === 'string') return refuse(context, content)
      say(talk, 'passenger', content)
      awaitAnswer(talk)
      return ok(context)
    }),
  )
  api.delete(
    `${PATH}/withdraw/:id`,
    forPassenger((context, passenger) => {
      const id = Number(context.req.param('id'))
      // The path has no conversation, so all of the passenger's are searched. This works because
      // message ids come from one counter and don't repeat between conversations.
      const talk = talksOf(passenger).find(({ lines }) => lines.some((line) => line.id === id))
      const line = talk?.lines.find((one) => one.id === id)
      // A driver's message gets the same answer as one that doesn't exist.
      if (!talk || line?.writer !== 'passenger') return refuse(context, '消息不存在')
      const window = Number(keyedSetting('order.message.withdraw.minute')) * MINUTE
      // With two minutes, an age of 119 s passes and 120 s doesn't. The negated form also refuses
      // when the setting is not a number, where `>=` would let the message go.
      if (!(now() - line.at < window)) return refuse(context, '消息已超過可撤回時間')
      // If this was the only message, the conversation leaves the list, which skips empty ones.
      talk.lines = talk.lines.filter((other) => other !== line)
      return ok(context)
    }),
  )
}
