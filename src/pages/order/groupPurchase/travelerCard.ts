import type { PurchaseTicket } from '@/common/api/purchase'
import { hideCrad } from '@/common/text/text'
import { cardTypeName } from '@/features/deal/traveler'
import type { CardTypes } from './handOver'

type Name = string | null | undefined

function nameOf(name: Name, surname: Name, givenName: Name) {
  const latin = [surname, givenName].filter(Boolean).join(' ')
  return (name ?? '') + (latin && `（${latin}）`)
}

/** The rows of a traveller's card, each with the key of its label and its value. The kinds of card may load later. */
export function travelerRows(data: PurchaseTicket, cardTypeList?: CardTypes) {
  const name = nameOf(data.contactName, data.contactFirstName, data.contactLastName)
  const guardian = nameOf(data.contactGuardian, data.contactGuardianFirstName, data.contactGuardianLastName)
  const showsCard = cardTypeList?.length !== 0
  const rows: [label: string, isShown: unknown, value: Name][] = [
    ['contactName', name, name],
    ['cardType', showsCard && data.cardType, cardTypeName(cardTypeList, data.cardType)],
    ['cardNo', showsCard && data.cardNo, hideCrad(data.cardNo)],
    ['contactBirthday', data.contactBirthday, data.contactBirthday],
    ['contactGuardian', guardian, guardian],
  ]
  return rows.filter(([, isShown]) => isShown).map(([label, , value]) => ({ label, value: value ?? '' }))
}
