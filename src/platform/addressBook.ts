import { onPhone } from './device'
import { told } from './told'

export interface Contact {
  name: string
  /** The first number, without spaces; empty when there is none. */
  mobile: string
}

/** Everyone in the phone's address book. Rejects with the reason when it can't be read. */
export async function readContacts(): Promise<Contact[]> {
  if (!onPhone) {
    const contacts = told()?.contacts
    if (!contacts) throw new Error('请在手机应用中使用')
    return contacts
  }
  const { Contacts } = await import('@capacitor-community/contacts')
  if ((await Contacts.requestPermissions()).contacts === 'denied') throw new Error('没有访问通讯录的权限')
  const { contacts } = await Contacts.getContacts({ projection: { name: true, phones: true } })
  return contacts.map(({ name, phones }) => ({
    name: name?.display ?? '',
    mobile: phones?.[0]?.number?.replace(/\s/g, '') ?? '',
  }))
}
