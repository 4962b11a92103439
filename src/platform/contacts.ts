import { isInstalled } from './host'
import { requestPermission } from './permissions'

/** An entry may lack its name or its numbers. */
export type Contact = { displayName?: string | null; phoneNumbers?: { value: string }[] | null }
export type AddressBook = { find(): Promise<Contact[]> }

/** Fails when the person refuses; `find` fails when the entries can't be read. */
export async function openAddressBook(): Promise<AddressBook> {
  if ((await requestPermission('contacts')) === 'denied') throw new Error('getAddressBook:fail auth deny')
  if (!isInstalled) return import('./stand-in/contacts')
  const { QuvanoPhone } = await import('./native')
  return { find: async () => (await QuvanoPhone.findContacts()).contacts }
}
