import type { Contact } from '../contacts'
import { standIn } from '../standIn'

/** Invented entries, as untidy as in a real address book. */
const ENTRIES: [name: string, ...numbers: string[]][] = [
  ['媽媽', '6688 2046'],
  ['單雄信', '+853 6612 3456'],
  ['曾小賢', '6233 8107', '+852 9123 4567', '+86 138 0013 8000'],
  ['李四', '6355 0192'],
  ['李二', '6677-4410'],
  ['amy', '6299 3058'],
  ['8號車行', '2800 0808'],
  ['陳美玲', '6681 7723', '2800 1934'],
  ['陳家豪', '6320 5586'],
  ['區志強', '6650 9317'],
  ['黃婉儀', '6218 4405'],
  ['何伯', '6644 0271'],
  ['梁嘉欣', '6593 1168'],
  ['吳醫生', '2800 5520'],
  ['João Ferreira', '6362 7794'],
  ['Grace Santos', '6287 6039'],
  ['沒有號碼的鄰居'],
  ['', '6600 0000'],
]

export async function find(): Promise<Contact[]> {
  if (standIn().permissions.contacts === 'config error') throw new Error("The address book can't be read")
  return ENTRIES.map(([displayName, ...numbers]) => ({
    displayName,
    phoneNumbers: numbers.map((value) => ({ value })),
  }))
}
