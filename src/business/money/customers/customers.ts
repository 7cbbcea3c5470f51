import { orEmpty } from '@/util/empty'
import { checkRules } from '@/util/form'
import { ajaxawait, getRecord } from '@/util/request'
import { withChanges } from '@/util/wholeRecord'

/**
 * The fields of a customer that these pages show. They are for enterprises without the CRM module. The record has more
 * fields, which are sent back unchanged.
 */
export interface Customer {
  id: number
  number: string
  name: string
  tel: string
  belongerid: number
  belongername: string
  remarks: string
}
export interface Contact {
  Name: string
  Mobile: string
}
export interface CustomerInput {
  Number: string
  Name: string
  Tel: string
  BelongerId: number
  Remarks: string
  /** The first contact. If it has no name, there is none. */
  contact: Contact
}
export interface StoredCustomer {
  customer: Customer
  contacts: Contact[]
}

export const readCustomer = async (Id: number | string) =>
  orEmpty(await getRecord<Customer>('/api/crm/customer/view', { Id }), { tel: '', remarks: '' })

export async function readContacts(CustomerId: number | string): Promise<Contact[]> {
  const answer = await ajaxawait<{ rows: { name: string | null; mobile: string | null }[] | null } | null>({
    url: '/api/crm/Contacts/List',
    data: { CustomerId, PageSize: 1000 },
    quiet: true,
  })
  return answer?.rows?.map(({ name, mobile }) => ({ Name: name ?? '', Mobile: mobile ?? '' })) ?? []
}

/**
 * Reads a customer and all contacts. It fails if one of them can't be read: without its contacts, a saved customer
 * would lose them.
 */
export async function readStored(id: number | string): Promise<StoredCustomer> {
  const customer = await readCustomer(id)
  return { customer, contacts: await readContacts(customer.id) }
}

/** These pages refuse numbers that begin with 16. */
const isMobile = (text: string) => /^1[345789]\d{9}$/.test(text)

/** The message of the first check that fails. */
export function customerFault(form: CustomerInput) {
  const missing = checkRules(form, [
    ['Number', 'notnull', '请填写单据编号'],
    ['Name', 'notnull', '请选择客户名称'],
    ['Tel', 'notnull', '请填写联系电话'],
    ['BelongerId', 'pint', '请选择负责人'],
  ])
  if (missing) return missing
  if (!isMobile(form.Tel)) return '联系电话格式不正确'
  if (!form.contact.Name) return
  if (!form.contact.Mobile) return '请填写联系人手机'
  if (!isMobile(form.contact.Mobile)) return '联系人手机号码格式不正确'
}

export const newCustomerBody = ({ contact, ...form }: CustomerInput) => ({
  ...form,
  Contacts: contact.Name ? [{ ...contact }] : [],
})

const whole = ({ customer, contacts }: StoredCustomer) => ({ ...customer, Contacts: contacts })
/**
 * The body for a stored customer: the record as it is `now`, with the user's changes. The form has only the first
 * contact, so the others are added.
 */
export function customerBody({ contact, ...form }: CustomerInput, stored: StoredCustomer, now: StoredCustomer) {
  const Contacts = [...(contact.Name ? [{ ...contact }] : []), ...stored.contacts.slice(1)]
  const edited = { ...stored.customer, name: form.Name, tel: form.Tel, remarks: form.Remarks, Contacts }
  return withChanges(whole(now), whole(stored), edited)
}
