/*
 * Reads what the form for an opportunity needs before it is shown, and turns the service's
 * lowercase fields into the form's own. newOpportunity starts from what the page was given,
 * storedOpportunity from a stored record; both give an OpportunityStart, so the form needn't know
 * which of them it came from. Reads that don't depend on each other run together, and if one of
 * them fails, the whole start fails.
 */
import { uri } from '@/platform/uri'
import { today } from '@/util/date'
import { rmoney } from '@/util/numbers'
import { enumeration } from '@/util/options'
import { getRecord } from '@/util/request'
import type { GoodsLine } from '@/business/goods/lines'
import { readLines } from '../goods/lines'
import { opportunityKind } from '../kinds'
import { readContacts, readRows, type ContactRow } from '../reads'
import type { FollowedRecord } from '../record/useCrmRecord'

export interface Opportunity extends FollowedRecord {
  customerid: number
  customername: string
  contactsid: number
  contactsname: string
  salesvolume: number
  estimatedtime: string
  sourceid: number
  sourcename: string
  stageid: number
  stagename: string
  contractid: number
  ispc?: boolean
}
/** A contact in a stored opportunity. The role is stored by its name. */
export interface ContactLink {
  id: number
  contactsid: number
  name: string
  mobile: string
  roleid: string
}
/** The same in a form. */
export interface ContactRole {
  /**
   * The id of the stored ContactLink. A contact that is preset in a new form has none.
   */
  id?: number
  contactsid: number
  contactsname: string
  role: string
}

export const readOpportunity = (id: number | string) => getRecord<Opportunity>(opportunityKind.view(String(id)))
export const readLinks = (id: number | string) =>
  readRows<ContactLink>(uri`/api/crm/OpportunityContacts/List?opportunityId=${id}`, 'post')
export const contactRoles = enumeration('ContactsRole')
/**
 * Keeps only the names, because a contact's role is stored by name and not by id.
 */
const readRoles = async () => (await readRows<{ name: string }>(contactRoles, 'post')).map(({ name }) => name)

/** Everything that is read before the form is shown. */
export interface OpportunityStart {
  form: {
    Id?: number
    Name: string
    /**
     * A new form takes this from the page's query as text, a stored one from the record as a
     * number.
     */
    CustomerId: number | string
    BelongerId: number | string
    SalesVolume: number | string
    EstimatedTime: string
    SourceId: number
    StageId: number
    Remarks: string
    ContactsList: ContactRole[]
    goodsList: GoodsLine[]
  }
  roles: string[]
  /** The customer's contacts. Empty if no customer is chosen. */
  contacts: ContactRow[]
  customername: string
  record?: Opportunity
}

/**
 * Here `id` and `name` are those of the customer, not of an opportunity. Without an `id` no
 * contacts are read, and CustomerId is 0.
 */
export async function newOpportunity(query: {
  id?: string
  name?: string
  contactid?: string
}): Promise<OpportunityStart> {
  const [roles, contacts] = await Promise.all([readRoles(), query.id ? readContacts(query.id) : []])
  // The query holds text, so "7" becomes 7 before it is compared. Without a contactid, Number
  // gives NaN, which equals no id, so nothing is preset.
  const preset = contacts.filter(({ id }) => id === Number(query.contactid))
  const form = {
    Name: '',
    CustomerId: query.id || 0,
    BelongerId: 0,
    SalesVolume: '',
    EstimatedTime: today(),
    SourceId: 0,
    StageId: 0,
    Remarks: '',
    ContactsList: preset.map(({ id, name }) => ({ contactsid: id, contactsname: name, role: roles[0] ?? '' })),
    goodsList: [],
  }
  return { form, roles, contacts, customername: query.name ?? '' }
}

async function formOf(record: Opportunity): Promise<OpportunityStart['form']> {
  // The record holds neither its contacts nor its goods, so both are read by its id.
  const [links, goodsList] = await Promise.all([readLinks(record.id), readLines(opportunityKind, record.id)])
  return {
    Id: record.id,
    Name: record.name ?? '',
    CustomerId: record.customerid,
    BelongerId: record.belongerid,
    SalesVolume: rmoney(record.salesvolume),
    EstimatedTime: record.estimatedtime ?? '',
    SourceId: record.sourceid,
    StageId: record.stageid,
    Remarks: record.remarks ?? '',
    ContactsList: links.map(({ id, contactsid, name, roleid }) => ({
      id,
      contactsid,
      contactsname: name,
      role: roleid,
    })),
    goodsList,
  }
}
/**
 * Gives the form alone, without the roles and contacts to choose from.
 */
export const storedForm = async (id: number | string) => formOf(await readOpportunity(id))

export async function storedOpportunity(id: string): Promise<OpportunityStart> {
  // This read can't join the others: the contacts are found by the record's customerid, and formOf
  // needs the whole record.
  const record = await readOpportunity(id)
  const [form, roles, contacts] = await Promise.all([formOf(record), readRoles(), readContacts(record.customerid)])
  return { form, roles, contacts, customername: record.customername, record }
}
