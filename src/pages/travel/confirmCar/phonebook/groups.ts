import type { Contact } from '@/platform/contacts'
import readings from './readings.json'

export type Entry = { passengerName: string; passengerPhone: string[] }
export type Group = { label: string; rows: Entry[] }

const OTHERS = '#'
const LABELS = [...'ABCDEFGHIJKLMNOPQRSTUVWXYZ', OTHERS]
const surnames: Partial<Record<string, string>> = readings.surnames
const { compare } = new Intl.Collator('en')

/** The pinyin of a character, without tones. Other characters stay as they are. */
function pinyinOf(character: string): string {
  const place = 2 * (character.codePointAt(0)! - readings.first)
  const digits = place < 0 ? '' : readings.places.slice(place, place + 2)
  return readings.syllables[parseInt(digits, 36)] || character
}

function keysOf(name: string) {
  const [first = '', ...rest] = name.trim()
  const surname = (surnames[first] ?? pinyinOf(first)).toUpperCase()
  // Drops accents, so that Ângela stands under A.
  const initial = surname.normalize('NFD').charAt(0)
  return {
    surname,
    givenName: rest.map(pinyinOf).join('').toUpperCase(),
    label: LABELS.includes(initial) ? initial : OTHERS,
  }
}

/** The contacts with a phone number, grouped by the first letter of their surname's pinyin. */
export function groupContacts(contacts: readonly Contact[]): Group[] {
  const sorted = contacts
    .map(({ displayName, phoneNumbers }) => ({
      passengerName: displayName ?? '',
      passengerPhone: (phoneNumbers ?? []).map(({ value }) => value).filter(Boolean),
    }))
    .filter(({ passengerName, passengerPhone }) => passengerName.trim() && passengerPhone.length > 0)
    .map((entry) => ({ entry, ...keysOf(entry.passengerName) }))
    .sort((one, other) => compare(one.surname, other.surname) || compare(one.givenName, other.givenName))
  return LABELS.map((label) => ({
    label,
    rows: sorted.filter((contact) => contact.label === label).map(({ entry }) => entry),
  })).filter(({ rows }) => rows.length > 0)
}
