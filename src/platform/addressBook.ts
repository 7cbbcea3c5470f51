import { told } from './told'

export interface Contact {
  name: string
  /** The first number, without spaces; empty when there is none. */
  mobile: string
}

/** Everyone in the phone's address book. Rejects with the reason when it can't be read. */
export async function readContacts(): Promise<Contact[]> {
  const contacts = told()?.contacts
  if (!contacts) throw new Error('请在手机应用中使用')
  return contacts
}
