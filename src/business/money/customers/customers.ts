import { orEmpty } from '@/util/empty'
import { checkRules } from '@/util/form'
import { isMobile } from '@/util/numbers'
import { ajaxawait, getRecord } from '@/util/request'
import { account } from '@/util/session/account'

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
/** The form has the boxes of the first contact only. If it has no name, there is none. */
export interface StoredCustomer extends Customer {
  Contacts: [Contact, ...Contact[]]
}
export type CustomerInput = Omit<StoredCustomer, 'id'>

const noContact = () => ({ Name: '', Mobile: '' })
export const newCustomer = (): CustomerInput => ({
  number: '',
  name: '',
  tel: '',
  belongerid: account.id,
  belongername: account.name,
  remarks: '',
  Contacts: [noContact()],
})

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
  const [first = noContact(), ...others] = await readContacts(customer.id)
  return { ...customer, Contacts: [first, ...others] }
}

/** The telephone numbers that the form shows. */
export const telephonesOf = ({ tel, Contacts: [{ Mobile }] }: CustomerInput) => [tel, Mobile]

/** The message of the first check that fails. The CRM module takes any telephone number, so a stored one may stay. */
export function customerFault(form: CustomerInput, [storedTel, storedMobile]: string[] = []) {
  const missing = checkRules(form, [
    ['number', 'notnull', '请填写单据编号'],
    ['name', 'notnull', '请选择客户名称'],
    ['tel', 'notnull', '请填写联系电话'],
    ['belongerid', 'pint', '请选择负责人'],
  ])
  if (missing) return missing
  if (form.tel !== storedTel && !isMobile(form.tel)) return '联系电话格式不正确'
  const [contact] = form.Contacts
  if (!contact.Name) return
  if (!contact.Mobile) return '请填写联系人手机'
  if (contact.Mobile !== storedMobile && !isMobile(contact.Mobile)) return '联系人手机号码格式不正确'
}

const named = ([first, ...others]: CustomerInput['Contacts']) => (first.Name ? [first, ...others] : others)
export const storedBody = (fields: CustomerInput) => ({ ...fields, Contacts: named(fields.Contacts) })
export const createBody = (fields: CustomerInput) => ({
  Number: fields.number,
  Name: fields.name,
  Tel: fields.tel,
  BelongerId: fields.belongerid,
  Remarks: fields.remarks,
  Contacts: named(fields.Contacts),
})
