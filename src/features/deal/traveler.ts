import type { Value } from '@/common/api/call'
import type { PurchaseTicket, SaleGoodsExtent, TravelerContact } from '@/common/api/purchase'
import { PHONE_AREA_CODE } from '@/common/const/common'
import { clickPhoneNumber } from '@/common/phone/otherApps'
import { isOn } from '@/common/text/codes'
import { dateFormat } from '@/common/time/date'
import { t } from '@/locale'

/** All fields of a traveller's form, whether the deal asks for them or not. */
export type TravelerDraft = Required<TravelerContact>
export type TravelerField = keyof TravelerDraft
export type ContactsDraft = { travelers: TravelerDraft[]; areaCode: string; contactPhone: string; contactEmail: string }

/** The fields about travellers in an order or in a booking of vouchers. */
export type Contacts = Partial<TravelerContact> & {
  contactList?: TravelerContact[]
  contactPhone: string
  contactEmail?: string
}

/** The first fault in the forms. `place` is the index of the traveller's form. */
export type Problem = { message: string; field: TravelerField | 'contactPhone' | 'contactEmail'; place?: number }

export type CardType = { labelValue: Value; label: string }

const ADULT_AGE = 18
const CARD_NO = { shortest: 8, longest: 20 }
export const FIRST_CARD_TYPE = '1'

const NAMES = ['contactName', 'contactFirstName', 'contactLastName'] as const
const CARD = ['cardType', 'cardNo'] as const
const GUARDIAN = ['contactGuardian', 'contactGuardianFirstName', 'contactGuardianLastName'] as const

export const travelerText = (key: string) => t(`order.groupPurchase_selectUsageDate.${key}`)
export const isLatinName = (field: TravelerField) => /(First|Last)Name$/.test(field)
export const isPicked = (field: TravelerField) => field === 'cardType' || field === 'contactBirthday'

export const asksForEach = (extent: SaleGoodsExtent) => isOn(extent.multiContactsFlag)
export const asksForEmail = (extent: SaleGoodsExtent) => isOn(extent.contactsEmail)

export const blankTraveler = (): TravelerDraft => ({
  contactName: '',
  contactFirstName: '',
  contactLastName: '',
  cardType: FIRST_CARD_TYPE,
  cardNo: '',
  contactBirthday: '',
  contactGuardian: '',
  contactGuardianFirstName: '',
  contactGuardianLastName: '',
})

function travelerOf(voucher: Partial<TravelerContact>): TravelerDraft {
  const traveler = blankTraveler()
  for (const field of Object.keys(traveler) as TravelerField[]) traveler[field] = voucher[field] || traveler[field]
  return traveler
}

/** The forms as they begin: with the traveller of a voucher that is being changed, or blank. */
export function firstDraft(voucher: Partial<PurchaseTicket> = {}): ContactsDraft {
  const phone = voucher.contactPhone ?? ''
  const areaCode = Object.values(PHONE_AREA_CODE).find((code) => phone.startsWith(code))
  return {
    travelers: [travelerOf(voucher)],
    areaCode: areaCode ?? PHONE_AREA_CODE.macao,
    contactPhone: phone.slice(areaCode?.length),
    contactEmail: voucher.contactEmail ?? '',
  }
}

/** The name of a kind of identity card, once the kinds have loaded. */
export const cardTypeName = (types: CardType[][] | undefined, cardType: unknown) =>
  types?.[0]?.find(({ labelValue }) => String(labelValue) === String(cardType))?.label

/** A person is an adult from the first moment of the 18th birthday. */
const isAdult = (birthday: string) =>
  birthday !== '' && birthday.replace(/^\d+/, (year) => String(Number(year) + ADULT_AGE)) <= dateFormat()

/** The fields that the deal asks for, in the order of the rows, the checks and the request's body. */
export function askedFields({ contactBirthday }: TravelerDraft, extent: SaleGoodsExtent): TravelerField[] {
  const asksBirthday = isOn(extent.contactsBirthdayFlag)
  const needsGuardian = isOn(extent.contactsGuardianFlag) && !(asksBirthday && isAdult(contactBirthday))
  return [
    ...NAMES,
    ...(isOn(extent.contactsCard) ? CARD : []),
    ...(asksBirthday ? (['contactBirthday'] as const) : []),
    ...(needsGuardian ? GUARDIAN : []),
  ]
}

/** The message for a wrong field. `who` is "Traveler2" if there are several, otherwise empty. */
function objectionTo(field: TravelerField, text: string, who: string): string | undefined {
  if (text.trim() === '')
    return travelerText(isPicked(field) ? 'pleaseSelect' : 'pleaseEnter') + who + travelerText(field)
  if (isLatinName(field) && /[^A-Za-z\s]/.test(text)) return who + travelerText(field) + travelerText('onlyLetters')
  if (field === 'cardNo' && (text.length < CARD_NO.shortest || text.length > CARD_NO.longest))
    return who + travelerText('incorrectCardNo')
}

/** The first fault, from the top of the forms to the e-mail. */
export function problemOf(draft: ContactsDraft, extent: SaleGoodsExtent): Problem | undefined {
  for (const [place, traveler] of draft.travelers.entries()) {
    const who = asksForEach(extent) ? travelerText('traveler') + (place + 1) : ''
    for (const field of askedFields(traveler, extent)) {
      const message = objectionTo(field, traveler[field], who)
      if (message) return { message, field, place }
    }
  }
  const phone = clickPhoneNumber(draft.contactPhone, draft.areaCode, true)
  if (!phone.status) return { message: t(phone.msg), field: 'contactPhone' }
  if (asksForEmail(extent) && draft.contactEmail.trim() === '')
    return { message: travelerText('pleaseEnter') + travelerText('contactEmail'), field: 'contactEmail' }
}

function contactOf(traveler: TravelerDraft, extent: SaleGoodsExtent): TravelerContact {
  const sent = (field: TravelerField) =>
    isLatinName(field) ? traveler[field].trim().replace(/\s+/g, ' ').toUpperCase() : traveler[field]
  return Object.fromEntries(askedFields(traveler, extent).map((field) => [field, sent(field)])) as TravelerContact
}

/** The request's fields for a draft without a fault. */
export function contactsOf(draft: ContactsDraft, extent: SaleGoodsExtent): Contacts {
  const contactList = draft.travelers.map((traveler) => contactOf(traveler, extent))
  return {
    ...(asksForEach(extent) ? { contactList } : contactList[0]),
    contactPhone: draft.areaCode + draft.contactPhone,
    ...(asksForEmail(extent) && { contactEmail: draft.contactEmail }),
  }
}
