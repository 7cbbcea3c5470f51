import { onPhone } from './device'
import { told } from './told'

export interface Contact {
  name: string
  /** The person's first number, without spaces. Empty if there is none. */
  mobile: string
  /** The user has ticked this person. It is sent to the service. */
  checked?: boolean
}

const unopened = (reason: string) => new Error(`获取通讯录对象失败:${reason}`)

/** Everyone in the phone's address book. If it can't be read, this rejects with a message for the user. */
export async function readContacts(): Promise<Contact[]> {
  if (!onPhone) {
    const contacts = told()?.contacts
    if (!contacts) throw unopened('请在手机应用中使用')
    return contacts
  }
  const { Contacts } = await import('@capacitor-community/contacts')
  const allowed = await Contacts.requestPermissions().catch(({ message }: Error) => {
    throw unopened(message)
  })
  // after a first refusal Android says "prompt", not "denied"
  if (!['granted', 'limited'].includes(allowed.contacts)) throw unopened('没有访问通讯录的权限')
  const { contacts } = await Contacts.getContacts({ projection: { name: true, phones: true } }).catch((cause) => {
    throw new Error('获通讯录失败', { cause })
  })
  return contacts.map(({ name, phones }) => ({
    name: name?.display ?? '',
    mobile: phones?.[0]?.number?.replace(/\s/g, '') ?? '',
  }))
}
