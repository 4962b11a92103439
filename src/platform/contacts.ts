import { isPlayed } from './host'
import { requestPermission } from './permissions'
import { pluginFor } from './unavailable'

/** An entry may lack its name or its numbers. */
export type Contact = { displayName?: string | null; phoneNumbers?: { value: string }[] | null }
export type AddressBook = { find(): Promise<Contact[]> }

async function phoneBook(): Promise<AddressBook> {
  const { QuvanoPhone } = await pluginFor('contacts')
  return { find: async () => (await QuvanoPhone.findContacts()).contacts }
}

/** Fails when the person refuses; `find` fails when the entries can't be read. */
export async function openAddressBook(): Promise<AddressBook> {
  const book = isPlayed ? await import('./stand-in/contacts') : await phoneBook()
  if ((await requestPermission('contacts')) === 'denied') throw new Error('No permission for the address book')
  return book
}
