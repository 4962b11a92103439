import { expect, test } from 'vitest'
import { groupContacts } from './groups'

function listed(names: string): string {
  const contacts = names.split(',').map((displayName) => ({ displayName, phoneNumbers: [{ value: '1' }] }))
  const groups = groupContacts(contacts)
  return groups.map(({ label, rows }) => `${label}:${rows.map((row) => row.passengerName).join()}`).join(' ')
}

test.each([
  ['單雄信,曾小賢,李四,李二,amy,8號車行', 'A:amy L:李二,李四 S:單雄信 Z:曾小賢 #:8號車行'],
  ['单田芳,區志強,区楚良,樂嘉,解小東', 'O:区楚良,區志強 S:单田芳 X:解小東 Y:樂嘉'],
  // Only the first character is read as a family name.
  ['王曾,王明,王單', 'W:王曾,王單,王明'],
  ['梁一,李子,呂布,Leo', 'L:Leo,李子,梁一,呂布'],
  ['Ângela,😀,김민', 'A:Ângela #:😀,김민'],
])('%s', (names, groups) => expect(listed(names)).toBe(groups))

test('entries without a name or a number are left out', () => {
  const phoneNumbers = [{ value: '1' }]
  const contacts = [
    { displayName: 'a', phoneNumbers: null },
    { displayName: 'b', phoneNumbers: [] },
    { displayName: null, phoneNumbers },
    { displayName: ' ', phoneNumbers },
  ]
  expect(groupContacts(contacts)).toEqual([])
})
