/*
 * Keeps the feedback of all passengers in one list and plays the office that answers it. A thread
 * is an entry without a parent together with the entries that name it as theirs. `receive` stores
 * an entry with a due time, and `answerWhatIsDue` later writes the reply and sends a notice. A
 * passenger's first look through `threadsOf` also fills in some past threads. All times come from
 * the world's clock.
 */
import type { Feedback } from '../../src/common/api/customer'
import { DAY, HOUR, SECOND, now, timeText } from '../clock'
import { registerFile } from '../files/files'
import { PLATFORM, notify } from '../messages/notices'
import type { Customer } from '../passengers'
import { picture } from '../picture'
import { slice } from '../world'

export type Written = Pick<Feedback, 'content' | 'fileIds' | 'feedbackType' | 'feedbackBizType'> & { parentId?: number }

/** Times are moments of the world's clock. */
export type Entry = Written & {
  id: number
  customerId: number
  at: number
  /** The time at which the office will answer. */
  dueAt?: number
  /**
   * Missing until the office has answered. On a thread's first entry it also opens the thread to
   * follow-ups.
   */
  reply?: { at: number; content: string; fileIds: string }
  /** The office takes no more follow-ups in this thread. */
  isClosed?: boolean
}

const REPLY_AFTER = 10 * SECOND
/**
 * By `feedbackType`. A new type needs a text here, or its answer would have no content.
 */
const REPLIES: Record<number, string> = {
  1: '很抱歉為您帶來不便。技術同事正在跟進，修復後會再通知您。',
  2: '多謝您的建議，我們已轉交產品部門研究。',
  9: '已收到您的意見，客服同事會盡快跟進。',
}
const FURTHER_REPLY = '多謝您的補充，我們已一併記錄並繼續跟進。'

/**
 * `seeded` holds the ids of the passengers who already have their past threads.
 */
const desk = slice('feedback', () => ({ entries: [] as Entry[], seeded: [] as number[] }))
export const allEntries = () => desk().entries

function add({ id: customerId }: Customer, written: Written, at: number): Entry {
  // Ids follow from the length of the list, so entries must not be removed: the next id could then
  // be one in use.
  const entry = { ...written, id: allEntries().length + 1, customerId, at }
  allEntries().push(entry)
  return entry
}

function answer(entry: Entry, at: number, content: string, { fileIds = '', isRead = false } = {}) {
  // Clearing `dueAt` along with the reply keeps the next tick from answering again.
  Object.assign(entry, { reply: { at, content, fileIds }, dueAt: undefined })
  // The notice leads to the thread, so for a follow-up the id and type come from the first entry.
  // An entry without a parent is its own thread.
  const thread = allEntries().find(({ id }) => id === entry.parentId) ?? entry
  const about = { subType: `${PLATFORM}0${thread.feedbackType}`, subhead: entry.content, bizId: thread.id }
  notify(entry.customerId, { type: PLATFORM, title: '您的反饋已有回覆', content, ...about }, { at, isRead })
}

function seed(passenger: Customer) {
  desk().seeded.push(passenger.id)
  // Registers the pictures and joins their ids as an upload would send them, for example
  // "7002,7003".
  const filed = (...names: string[]) => names.map((name) => registerFile(picture(name)).id).join(',')
  const write = (days: number, feedbackType: number, content: string, more: Partial<Written> = {}) =>
    add(passenger, { content, feedbackType, feedbackBizType: 1, fileIds: '', ...more }, now() - days * DAY)

  // The past is written from oldest to newest, because the lists are put in order by reversing,
  // not by sorting.
  const closed = write(20, 9, '團購的葡撻很好吃，想表揚店員。', { feedbackBizType: 6, fileIds: filed('deal/tart') })
  answer(closed, closed.at + 3 * HOUR, '多謝您的讚賞，我們已轉告商戶。', { isRead: true })
  // It has a reply, yet being closed it takes no follow-up.
  closed.isClosed = true

  const wish = write(9, 2, '希望可以預先選擇司機會說的語言。')
  answer(wish, wish.at + 5 * HOUR, REPLIES[2]!, { isRead: true })

  const fault = write(4, 1, '在關閘叫車時，上車點總是定位到馬路對面。')
  answer(fault, fault.at + 2 * HOUR, '很抱歉。請問您當時是在地下巴士總站，還是在廣場上？', { isRead: true })
  const more = write(3, 2, '在地下巴士總站的出口。', { parentId: fault.id })
  const fileIds = filed('coach/station', 'popup/taxi')
  // Three days less 30 hours is 42 hours ago, so this reply comes before the passenger's last
  // entry of one day ago. Its notice is the only one here left unread.
  answer(more, more.at + 30 * HOUR, '地下的定位訊號較弱，我們已在出口加設推薦上車點，請看附圖。', { fileIds })
  write(1, 2, '今天試過了，位置準確，多謝！', { parentId: fault.id })
}

/** The passenger's threads, newest first. */
export function threadsOf(passenger: Customer): Entry[] {
  // Submitting passes through here before `receive`, so the past threads are in the list before a
  // passenger's first new entry.
  if (!desk().seeded.includes(passenger.id)) seed(passenger)
  return allEntries()
    .filter(({ customerId, parentId }) => customerId === passenger.id && !parentId)
    .reverse()
}

export function receive(passenger: Customer, written: Written) {
  // An entry of 12:00:00 is due at 12:00:10.
  add(passenger, written, now()).dueAt = now() + REPLY_AFTER
}

/**
 * The reply bears the time at which it was due, not that of the tick, so a late tick still shows
 * ten seconds between entry and reply.
 */
export function answerWhatIsDue() {
  for (const entry of allEntries())
    if (entry.dueAt && entry.dueAt <= now())
      answer(entry, entry.dueAt, entry.parentId ? FURTHER_REPLY : REPLIES[Number(entry.feedbackType)]!)
}

function shownEntry({ id, parentId, content, feedbackType, feedbackBizType, fileIds, at, reply }: Entry): Feedback {
  // Without a reply this is undefined, and spreading it adds no fields.
  const answered = reply && { replyContent: reply.content, replyFileIds: reply.fileIds, replyTime: timeText(reply.at) }
  return { id, parentId, content, feedbackType, feedbackBizType, fileIds, createTime: timeText(at), ...answered }
}

/**
 * Looks only at the entry it is given. For a thread that is the first one, so a follow-up still
 * waiting for its answer does not block another.
 */
export const mayFollowUp = ({ reply, isClosed }: Entry) => Boolean(reply) && !isClosed

/** A thread as the app reads it. The newest entry comes first. */
export const shownThread = (thread: Entry): Feedback => ({
  ...shownEntry(thread),
  replyStatus: mayFollowUp(thread) ? 1 : 0,
  childList: allEntries()
    .filter(({ parentId }) => parentId === thread.id)
    .map(shownEntry)
    .reverse(),
})
