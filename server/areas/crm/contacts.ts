/*
 * Describes a customer's contacts to the shared records and adds their routes. A contact has no
 * team of its own: it borrows its customer's, and its customer's name is looked up whenever it is
 * shown. Most routes are those of the records; only the list differs when it is asked for one
 * customer.
 */
import type { Contact } from '../../data/customers'
import { isAsked, isKnown, refuseIf } from '../../frame/checks'
import type { Ask } from '../../frame/company'
import { isNamedInDeals } from './customers'
import { cityName, isInCity, texts } from './fields'
import { needView, records, type Records } from './records'
import type { Tables } from './tables'

export function makeContacts(crm: Tables) {
  const customerOf = ({ customerid }: Contact) => crm.customers.get(customerid)
  return records<Contact>(crm, {
    moduleid: 2,
    table: crm.contacts,
    team: customerOf,
    read(ask, old) {
      // An edit keeps the customer the contact already has, whatever CustomerId is sent; only a
      // new contact takes it from the request.
      const customerid = old?.customerid ?? ask.int('CustomerId')
      refuseIf([!isKnown(crm.customers, customerid), '请选择客户'], [!ask.text('Mobile'), '请填写手机'])
      return {
        ...{ customerid, cityid: ask.int('CityId') },
        ...texts(ask, 'name', 'position', 'mobile', 'tel', 'qq', 'email', 'remarks', 'department', 'fax'),
        ...texts(ask, 'sex', 'birthdate', 'postalcode', 'weixin', 'weibo', 'wangwang', 'address'),
      }
    },
    // The same mobile may occur under two customers, but counts as a rival within one.
    rivals: (one, other) => one.customerid === other.customerid && one.mobile === other.mobile,
    inUse: ({ id }) => isNamedInDeals(crm, id),
    more: (row) => ({ customername: customerOf(row).name, cityname: cityName(row.cityid) }),
    logged: {
      ...{ name: '姓名', position: '职位', mobile: '手机', tel: '座机', qq: 'QQ号', email: 'E-mail' },
      ...{ department: '部门', sex: '性别', birthdate: '生日', cityname: '所属地区', address: '地址', remarks: '备注' },
    },
    search: ({ mobile }) => [mobile],
    where: (row, ask) => isAsked(ask, 'CustomerId', row.customerid) && isInCity(ask, row.cityid),
  })
}

export const contactRoutes = (crm: Tables, contacts: Records<Contact>) => ({
  /** Who may see a customer may see its contacts, in the order in which they came. */
  'POST crm/Contacts/List': (ask: Ask) => {
    if (!ask.int('CustomerId')) return contacts.list(ask)
    // Has to come before the next line, which hands the whole table to page.
    needView(crm, ask, 1)
    return contacts.page(ask, contacts.table.rows)
  },
  'GET crm/contacts': contacts.view,
  'POST crm/Contacts/create': contacts.create,
  'POST crm/Contacts/edit': contacts.edit,
  'GET crm/contacts/delete': contacts.delete,
})
