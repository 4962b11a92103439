/*
 * Decides whether a visit and its visitors are acceptable for a deal. `partyOf` first picks the
 * visitors out of a request body, and `refusalOfParty` then checks them against the same extent;
 * `refusalOfVisit` checks store, day and slot on its own. The checks stop at the first failure and
 * return its message.
 */
import dayjs from 'dayjs'
import type { SaleGoodsExtent, TravelerContact } from '../../src/common/api/purchase'
import { now, timeText } from '../clock'
import { lacking } from '../reply'
import { type Deal, type Package, dayText, isClosed } from './catalogue'
import type { Booking, Party } from './orders'

/** The reason for a refusal. Nothing if all is well. */
export type Refusal = string | undefined

export const NO_SUCH_STORE = '該門店不適用'

export const listOf = (text: unknown) => (text ? String(text).split(',') : [])
export const hasStore = ({ stores }: Deal, storeId: unknown) => stores.some(({ id }) => id === Number(storeId))
export const slotsOf = ({ extent }: Deal) => (extent.canUse === 1 ? listOf(extent.canUseTimes) : [])

/** Checks a day, whether it is chosen when buying or booked later. */
export function refusalOfVisit({ deal, pack }: { deal: Deal; pack: Package }, booking: Booking): Refusal {
  const { useStoreId, useDate = '', useTime } = booking
  const { earliestDay, lastDay, deferTime, deferDay, weekUse } = deal.extent
  // From `deferTime` on, the first day moves. With `earliestDay` 1, `deferTime` 18:00 and
  // `deferDay` 2, tomorrow can be had until 17:59 and from 18:00 only the day after. Zero-padded
  // times compare correctly as text.
  const first = deferTime && timeText(now(), 'HH:mm') >= deferTime ? deferDay : earliestDay
  // Dates in this form also sort as text, and a missing date, being empty, sorts before the first
  // day and is refused.
  const isOffered = useDate >= dayText(Number(first)) && useDate <= dayText(Number(lastDay))
  if (!hasStore(deal, useStoreId)) return NO_SUCH_STORE
  // Sunday is 0 and Saturday 6, so the remainder is 0 for just these two; Friday stays open.
  if (!isOffered || (weekUse === 0 && dayjs(useDate).day() % 6 === 0)) return '該日期不可預訂'
  if (slotsOf(deal).length > 0 && !slotsOf(deal).includes(useTime ?? '')) return '請選擇使用時段'
  if (isClosed(pack, useDate, useTime)) return '該時段不可預訂'
}

const TRAVELLER_FIELD = /^(card|contact(Name|FirstName|LastName|Birthday|Guardian))/

/** The visitors that the body of an order or a booking names. */
export function partyOf(extent: SaleGoodsExtent, body: Record<string, unknown>): Party {
  // A party without `travellers` tells `refusalOfParty` that there is nothing to check.
  if (extent.contactsUser !== 1) return {}
  const own = Object.fromEntries(Object.entries(body).filter(([field]) => TRAVELLER_FIELD.test(field)))
  const travellers = ((extent.multiContactsFlag === 1 ? body.contactList : [own]) ?? []) as TravelerContact[]
  return { travellers, contactPhone: body.contactPhone as string, contactEmail: body.contactEmail as string }
}

function neededOf({ contactBirthday }: TravelerContact, extent: SaleGoodsExtent): string[] {
  // Whole years are counted, so the day before the 18th birthday still gives 17. Without a
  // birthday nobody counts as an adult, and a guardian is needed if the deal asks for one.
  const isAdult = contactBirthday && dayjs(dayText()).diff(contactBirthday, 'year') >= 18
  const guardian = ['contactGuardian', 'contactGuardianFirstName', 'contactGuardianLastName']
  return [
    ...['contactName', 'contactFirstName', 'contactLastName'],
    ...(extent.contactsCard === 1 ? ['cardType', 'cardNo'] : []),
    ...(extent.contactsBirthdayFlag === 1 ? ['contactBirthday'] : []),
    ...(extent.contactsGuardianFlag === 1 && !isAdult ? guardian : []),
  ]
}

export function refusalOfParty(extent: SaleGoodsExtent, party: Party, pieces: number): Refusal {
  const { travellers, contactPhone = '', contactEmail = '' } = party
  if (!travellers) return undefined
  // With `multiContactsFlag` three pieces need exactly three travellers; otherwise exactly one,
  // however many pieces.
  const isWhole = travellers.length === (extent.multiContactsFlag === 1 ? pieces : 1)
  if (!isWhole || travellers.some((one) => lacking(one, neededOf(one, extent)))) return '出行人信息不完整'
  // Takes the prefixes 00852 and 00853 with eight digits, or 0086 with eleven digits beginning
  // with 1.
  if (!/^(0085[23]\d{8}|00861\d{10})$/.test(contactPhone)) return '手機號碼格式不正確'
  if (extent.contactsEmail === 1 && !/^[^\s@]+@[^\s@]+\.\w+$/.test(contactEmail)) return '郵箱格式不正確'
}
