/*
 * Keeps the phrases that a passenger can send with one tap. Each passenger has a stored list of
 * their own; the system's phrases are built at loading and appended when the list is read. Sending
 * uses the same combined list to look up a phrase by id, and `textOf` to reduce a body to its
 * text.
 */
import type { MessageTemplate, MessageText } from '../../src/common/api/chat'
import type { Calls } from '../business'
import { type Customer, forPassenger, newId } from '../passengers'
import { bodyOf, lacking, ok, pageOf, refuse, refuseLacking, rows } from '../reply'
import { slice } from '../world'
import { PHRASES } from './words'

/**
 * Also the fields that a message without a phrase must bring, so a change here affects sending
 * too.
 */
export const TEXT_FIELDS = ['messageTw', 'messageCn', 'messageEn', 'originalMessage']
const LONGEST = 30
const PATH = '/prod-api/app/passenger/bizMessageTemplate'

/**
 * Ids follow the order of `PHRASES`, from 1. A phrase inserted in the middle would shift those
 * after it.
 */
const SYSTEM = Object.values(PHRASES).map((text, index): MessageTemplate => ({ ...text, id: index + 1, isCommon: 1 }))

const kept = slice<Record<number, MessageTemplate[]>>('phrases', () => ({}))
/**
 * The empty list is stored at first use, so adding and removing act on the kept list and not on a
 * passing one.
 */
const ownOf = ({ id }: Customer) => (kept()[id] ??= [])

/** The passenger's own phrases, newest first, then those of the system. */
export const phrasesOf = (passenger: Customer) => [...ownOf(passenger), ...SYSTEM]

/** The fields of a complete text, without any others. */
export const textOf = ({ messageTw, messageCn, messageEn, originalMessage }: Partial<MessageText>) =>
  ({ messageType: 0, messageTw, messageCn, messageEn, originalMessage }) as MessageText & { messageType: 0 }

export const phraseCalls: Calls = (api) => {
  api.get(
    `${PATH}/list`,
    forPassenger((context, passenger) => {
      const all = phrasesOf(passenger)
      return rows(context, pageOf(context, all), all.length)
    }),
  )
  api.post(
    `${PATH}/add`,
    forPassenger(async (context, passenger) => {
      const body = await bodyOf<MessageText>(context)
      const missing = lacking(body, ['isCommon', 'messageType', ...TEXT_FIELDS])
      if (missing) return refuseLacking(context, missing)
      // Spreading counts characters by code point: an emoji that has a `length` of 2 counts as
      // one. 30 characters pass, 31 don't.
      if ([...body.originalMessage!].length > LONGEST) return refuse(context, `常用語不能超過${LONGEST}個字`)
      // `isCommon` must be in the body but is always stored as 0, which sets a passenger's phrase
      // apart from the system's 1.
      ownOf(passenger).unshift({ ...textOf(body), id: newId(), isCommon: 0 })
      return ok(context)
    }),
  )
  api.delete(
    `${PATH}/:id`,
    forPassenger((context, passenger) => {
      const own = ownOf(passenger)
      // Only the passenger's own list is searched, so the id of a system phrase ends in the
      // refusal.
      const index = own.findIndex(({ id }) => String(id) === context.req.param('id'))
      if (index < 0) return refuse(context, '常用語不存在')
      own.splice(index, 1)
      return ok(context)
    }),
  )
}
