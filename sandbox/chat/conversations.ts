/*
 * Stores the conversations of all passengers and shapes them for the app. `talksOf` is the way in
 * for a passenger: it adds sample conversations at the first access, and `talkOf` builds on it to
 * open one for a real ride. New messages enter through `say`. Driver and status are not stored but
 * looked up by `orderOf`, so they follow the ride.
 */
import type { Conversation, RideOrderMessage } from '../../src/common/api/chat'
import type { LiveryOrder } from '../../src/common/api/taxi'
import { DAY, HOUR, MINUTE, now, timeText } from '../clock'
import type { Customer } from '../passengers'
import { picture } from '../picture'
import { driverInTurn } from '../ride/car'
import { recordOf } from '../ride/record'
import { STATUS, liveryIdIn, rideByDispatchNumber } from '../ride/rides'
import { slice } from '../world'
import { type Content, DRIVER, PHRASES, photo } from './words'

export type Writer = 'driver' | 'passenger'
/**
 * `isRead` concerns the other side: on a driver's line it tells whether the passenger has read it,
 * and the reverse.
 */
export type Line = { id: number; at: number; writer: Writer; content: Content; isRead: boolean }

export type Talk = {
  customerId: number
  /** The ride's number at the dispatch. */
  batchNo: string
  /**
   * In the order in which they were added; the last one counts as the newest.
   */
  lines: Line[]
  /** The passenger has removed the conversation from the list. The next message brings it back. */
  isDeleted?: boolean
  /** The time at which the driver will answer. */
  answerAt?: number
}

/**
 * `lastId` is shared by all conversations, so a message id is unique across them. `seeded` lists
 * the passengers who already have their samples.
 */
const chat = slice('conversations', () => ({ lastId: 0, talks: [] as Talk[], seeded: [] as number[] }))

export const allTalks = () => chat().talks

/**
 * `at` may lie in the past, for samples and for answers written by a late tick. Lines aren't
 * sorted by it, so callers add them in order of time.
 */
export function say(talk: Talk, writer: Writer, content: Content, { at = now(), isRead = false } = {}) {
  talk.lines.push({ id: ++chat().lastId, at, writer, content, isRead })
  talk.isDeleted = false
}

/**
 * A turn without the third item counts as read.
 */
type Told = [Writer, Content, 'unread'?][]

const expired: Content = { ...photo(picture('chat/corner')), messageFileUrl: '' }
// prettier-ignore
const EARLIER: Told[] = [
  [['passenger', PHRASES.here], ['driver', DRIVER.seen], ['driver', DRIVER.umbrella, 'unread'], ['driver', DRIVER.office, 'unread']],
  [['passenger', PHRASES.luggage], ['driver', DRIVER.coming], ['driver', DRIVER.thanks, 'unread']],
  [['passenger', PHRASES.where], ['driver', expired], ['driver', { messageType: 2 }], ['passenger', PHRASES.wait], ['driver', DRIVER.corner]],
  ...Array.from({ length: 9 }, (_, index): Told => index % 2
    ? [['driver', DRIVER.arrived], ['passenger', PHRASES.wait]]
    : [['passenger', PHRASES.exact], ['driver', DRIVER.traffic]]),
]
/** The first number of earlier rides. They aren't in the book of orders, whose numbers are higher. */
const FIRST_EARLIER = 2001

function seed({ id: customerId }: Customer) {
  chat().seeded.push(customerId)
  EARLIER.forEach((told, index) => {
    // Passengers get the same numbers, D2001 onwards. They don't clash because a conversation is
    // looked up among one passenger's own.
    const talk: Talk = { customerId, batchNo: `D${FIRST_EARLIER + index}`, lines: [] }
    // Conversations lie 51 hours apart: the first began 2 hours ago, the second 53, the third 104.
    const begin = now() - index * (2 * DAY + 3 * HOUR) - 2 * HOUR
    // Squaring the turn widens the gaps: messages come 0, 1, 4 and 9 minutes after the beginning.
    told.forEach(([writer, content, unread], turn) =>
      say(talk, writer, content, { at: begin + turn * turn * MINUTE, isRead: !unread }),
    )
    allTalks().push(talk)
  })
}

export function talksOf(passenger: Customer): Talk[] {
  if (!chat().seeded.includes(passenger.id)) seed(passenger)
  return allTalks().filter(({ customerId }) => customerId === passenger.id)
}

/** The conversation of one of the passenger's rides. It exists even if nobody has written yet. */
export function talkOf(passenger: Customer, batchNo = ''): Talk | undefined {
  const known = talksOf(passenger).find((talk) => talk.batchNo === batchNo)
  // For a number without a ride, or with somebody else's ride, `known` is undefined and that is
  // the result. Callers can't tell the two apart.
  if (known || rideByDispatchNumber(batchNo)?.customerId !== passenger.id) return known
  // Stored at once, so later calls find the same object. It stays out of the list of conversations
  // until it has a line.
  const talk = { customerId: passenger.id, batchNo, lines: [] }
  allTalks().push(talk)
  return talk
}

/** The part of a ride that a conversation needs. */
type Order = Pick<LiveryOrder, 'telecallOrderNo' | 'status'> & { liveryInfo: Partial<LiveryOrder['liveryInfo']> }

/**
 * Sample conversations have no ride in the book. They count as paid, which closes them for
 * writing, and their driver is derived from the number, so it stays the same from call to call.
 */
export function orderOf({ batchNo }: Talk): Order {
  const ride = rideByDispatchNumber(batchNo)
  if (ride) return recordOf(ride, liveryIdIn(batchNo))
  const { name: driverName, avatar: driverAvatar } = driverInTurn(liveryIdIn(batchNo))
  return { telecallOrderNo: batchNo, status: STATUS.paid, liveryInfo: { driverName, driverAvatar } }
}

/**
 * Asked afresh each time: a conversation closes by itself when its ride leaves these three
 * statuses.
 */
export const isOpen = (talk: Talk) => [STATUS.assigned, STATUS.coming, STATUS.riding].includes(orderOf(talk).status)

export const unreadOf = ({ lines }: Talk) => lines.filter(({ writer, isRead }) => writer === 'driver' && !isRead)

/**
 * `of` is the writer of the lines, not the reader: when the passenger opens a conversation, the
 * driver's lines are marked. A line that has been read is never set back.
 */
export function markRead({ lines }: Talk, of: Writer) {
  for (const line of lines) line.isRead ||= line.writer === of
}

const listOf = (address?: string) => (address ? [address] : [])

/**
 * The order of the spread matters. Empty texts come first so that a picture still has all four
 * fields, then the content, then the values that content must not replace. The number goes out
 * under two names.
 */
export const messageOf = (talk: Talk, { id, at, writer, content, isRead }: Line, { avatar }: Customer) =>
  ({
    messageTw: '',
    messageCn: '',
    messageEn: '',
    originalMessage: '',
    ...content,
    id,
    batchNo: talk.batchNo,
    telecallOrderNo: talk.batchNo,
    receiverType: writer === 'driver' ? 1 : 2,
    isRead: isRead ? 1 : 0,
    createTime: timeText(at),
    driverHeadFileUrl: listOf(orderOf(talk).liveryInfo.driverAvatar),
    passengerHeadFileUrl: listOf(avatar),
  }) satisfies RideOrderMessage

/** The passenger's conversations, the one with the newest message first. */
export const conversationsOf = (passenger: Customer): Conversation[] =>
  talksOf(passenger)
    .filter(({ lines, isDeleted }) => lines.length > 0 && !isDeleted)
    .sort((one, other) => other.lines.at(-1)!.at - one.lines.at(-1)!.at)
    .map((talk) => ({
      ...messageOf(talk, talk.lines.at(-1)!, passenger),
      driverName: orderOf(talk).liveryInfo.driverName,
      orderStatus: orderOf(talk).status,
      unreadCount: unreadOf(talk).length,
    }))
