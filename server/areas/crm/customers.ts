/*
 * Keeps the customers with their contacts and serves them to three modules, which share one table.
 * The full forms of this area and the short ones of bookkeeping and trade write the same rows, but
 * treat contacts differently: the first add what is sent, the second match it against what is
 * there. Deleting takes the contacts along, while merging moves everything that hangs on a
 * customer to another one before the row goes.
 */
import { blankContact, blankCustomer, type Customer } from '../../data/customers'
import { askedIds, isAsked, refuseIf } from '../../frame/checks'
import { asking, type Ask } from '../../frame/company'
import { nameIn } from '../../frame/lookups'
import { isWithin, newestFirst, sum } from '../../frame/records'
import { areAsked, cityName, ints, isInCity, listIn, texts } from './fields'
import { customerSources, customerStates, industries, levels, staffSizes } from './lookups'
import { records, staffWith, teamFrom, type Records } from './records'
import { followedUp, isOf, type Tables } from './tables'

/**
 * These keys serve three purposes: fields of the form, filters of the list, and what setAll lets a
 * batch change. A key added here takes part in each of them.
 */
const choices = ['levelid', 'followstatusid', 'sourceid', 'industryid', 'staffsizeid'] as const
const details = ['address', 'email', 'fax', 'postalcode', 'ratepaynumber', 'website'] as const

/**
 * Wraps each sent contact as a request of the same person, so that texts can read it like a body
 * of its own.
 */
const contactsSent = (ask: Ask, company: Tables['company']) =>
  listIn(ask, 'Contacts').map((sent) => asking(company, ask.me, sent))

const hasDocuments = ({ company }: Tables, { id }: Customer) => company.isUsed('customers', id)
const hasDeals = ({ opportunities, contracts }: Tables, { id }: Customer) =>
  [...opportunities.rows, ...contracts.rows].some(({ customerid }) => customerid === id)
/** Has an opportunity or a contract named that contact? */
export const isNamedInDeals = ({ opportunities, contracts }: Tables, id: number) =>
  [...opportunities.rows.flatMap(({ links }) => links), ...contracts.rows].some(({ contactsid }) => contactsid === id)

export function makeCustomers(crm: Tables) {
  const { company, contacts, contracts } = crm
  return records<Customer>(crm, {
    moduleid: 1,
    table: crm.customers,
    team: (row) => row,
    read(ask, old) {
      const fields = {
        ...texts(ask, 'number', 'name', 'tel', 'remarks', ...details),
        ...ints(ask, ...choices, 'cityid'),
      }
      refuseIf(
        [!fields.number, '请填写客户编号'],
        [!fields.tel, '请填写联系电话'],
        [crm.customers.rows.some((row) => row !== old && row.number === fields.number), '该客户编号已存在'],
      )
      // The order matters: blanks first, then the old row, then what was sent, then the team. A
      // new customer has no old row and starts from the blanks, while an edit keeps fields that
      // the form doesn't carry, such as the pool's.
      return { ...blankCustomer(), ...old, ...fields, ...teamFrom(company, ask, old) }
    },
    // Adds each sent contact without looking for one that is already there. They take over the
    // creator and time of the customer's row, not those of the request.
    afterSave({ id: customerid, createpersonid, createddatetime }, ask) {
      for (const sent of contactsSent(ask, company))
        contacts.add({
          ...{ ...blankContact(), customerid, createpersonid, createddatetime },
          ...texts(sent, 'name', 'mobile', 'position', 'tel', 'qq', 'email'),
        })
    },
    // Documents of other areas, opportunities and contracts each keep a customer in use. A merge
    // looks at the documents alone, because it can move the deals.
    inUse: (row) => hasDocuments(crm, row) || hasDeals(crm, row),
    // The sales volume is added up from the contracts' amounts on each reading, whatever their
    // state, so nothing has to be updated when a contract changes.
    more: (row) => ({
      levelname: nameIn(levels, row.levelid),
      followstatusname: nameIn(customerStates, row.followstatusid),
      sourcename: nameIn(customerSources, row.sourceid),
      industryname: nameIn(industries, row.industryid),
      staffsizename: nameIn(staffSizes, row.staffsizeid),
      cityname: cityName(row.cityid),
      salesvolume: sum(contracts.rows.filter(({ customerid }) => customerid === row.id).map(({ amount }) => amount)),
      isreceive: !!row.receivetime,
      ...followedUp(crm, 1, row.id),
    }),
    logged: {
      ...{ name: '客户名称', tel: '联系电话', levelname: '客户级别', followstatusname: '跟进状态' },
      ...{ sourcename: '客户来源', industryname: '所属行业', staffsizename: '人员规模', cityname: '所属地区' },
      ...{ address: '联系地址', email: 'E-mail', fax: '传真', website: '网址', remarks: '备注' },
    },
    search: ({ number, tel }) => [number, tel],
    // Two keys of the request filter by the same field, the pool that the customer belongs to.
    where: (row, ask) =>
      areAsked(ask, row, ...choices) &&
      isInCity(ask, row.cityid) &&
      isAsked(ask, 'SeaManagementId', row.seaid) &&
      isAsked(ask, 'SeaCustomerCategoryid', row.seaid) &&
      isWithin(ask, 'FollowLastTime', followedUp(crm, 1, row.id).followlasttime),
  })
}

export function customerRoutes(crm: Tables, customers: Records<Customer>) {
  const { company, contacts } = crm
  const { table, change } = customers
  const contactsOf = (id: number) => contacts.rows.filter(({ customerid }) => customerid === id)

  /** Choosers in every module's forms read it: no right is needed. What lies in the pool is nobody's customer. */
  const list = (ask: Ask) => customers.page(ask, newestFirst(table.rows.filter(({ belongerid }) => belongerid)))
  // The customers go first: if that is refused with an error, the contacts are left as they were.
  const withContacts = (remove: (ask: Ask) => void) => (ask: Ask) => {
    remove(ask)
    contacts.remove(askedIds(ask, 'ids').flatMap((id) => contactsOf(id).map((row) => row.id)))
  }

  /** The short forms name all contacts by name and mobile: one who is known by either stays the same record. */
  function takeContacts({ id: customerid }: Customer, ask: Ask) {
    // What is still in "left" has not been matched yet. Each match is taken out, so two sent
    // contacts can't end up in one record.
    let left = contactsOf(customerid)
    for (const sent of contactsSent(ask, company).map((row) => texts(row, 'name', 'mobile'))) {
      // The mobile is tried before the name. Say 张 has 138 and 李 has 139, and 张 150 and 王 139 are
      // sent: 张 is found by name and gets the new mobile, 李 is found by mobile and becomes 王, and
      // nothing is left to remove.
      const known = left.find(({ mobile }) => mobile === sent.mobile) ?? left.find(({ name }) => name === sent.name)
      left = left.filter((row) => row !== known)
      if (known) Object.assign(known, sent)
      else
        contacts.add({
          ...blankContact(),
          ...sent,
          customerid,
          createpersonid: ask.me.id,
          createddatetime: company.time(),
        })
    }
    // Contacts that weren't sent again are removed, except those that an opportunity or a contract
    // still refers to.
    contacts.remove(left.map(({ id }) => id).filter((id) => !isNamedInDeals(crm, id)))
  }
  /** All modules' forms add a customer on bookkeeping's page. */
  const creators = { fs: '记账.客户.新建|进销存.客户.新建|客户关系.客户.新建', psi: '进销存.客户.新建' }
  /** Bookkeeping and trade keep the same customers, and show fewer fields. */
  function shortRoutes(book: 'fs' | 'psi', module: string) {
    // Both modules write through the same wrapper and differ in the right to create. Listing asks
    // for the module's own right instead.
    const short = customers.writing({
      // trade has no rights of its own to change or delete a customer
      right: (operation) => (operation === '新建' ? creators[book] : `记账.客户.${operation}`),
      afterSave: takeContacts,
    })
    return {
      [`POST ${book}/Customer/list`]: (ask: Ask) => {
        ask.need(`${module}.客户.查看`)
        return list(ask)
      },
      [`POST ${book}/customer/create`]: short.create,
      [`POST ${book}/customer/edit`]: short.edit,
      [`GET ${book}/customer/delete`]: withContacts(short.delete),
    }
  }

  function merge(ask: Ask) {
    ask.need('客户关系.客户.合并客户')
    const master = table.get(ask.int('masterId'))
    // The chosen ids may include the master, which must not be merged into itself, or its row
    // would be removed below.
    const others = askedIds(ask, 'ids')
      .map(table.get)
      .filter((row) => row !== master)
    refuseIf([!others.length, '至少选择两个客户'])
    // Each customer is checked before the first one is touched, so a refusal leaves no merge half
    // done.
    for (const row of others) refuseIf([hasDocuments(crm, row), `客户“${row.name}”已有业务单据，只能作为主客户`])
    for (const { id, name } of others) {
      // Contacts, opportunities and contracts point to the customer by customerid, follow-ups and
      // reminders by module and relationid. Both have to be moved before the row is removed, or
      // they would point to nothing.
      for (const row of [...contacts.rows, ...crm.opportunities.rows, ...crm.contracts.rows])
        if (row.customerid === id) row.customerid = master.id
      for (const row of [...crm.followUps.rows, ...crm.reminders.rows].filter(isOf(1, id))) row.relationid = master.id
      customers.forget(id)
      table.remove([id])
      crm.note(ask.me, 1, master.id, { comment: '合并客户', originalvalue: name, text: `合并了客户“${name}”` })
    }
  }

  function setAll(ask: Ask, field: string, value: number, how: { comment: string; inFeed?: boolean }) {
    // The field's name can come from the request, so it must be one of the listed keys; otherwise
    // a caller could write into any field of the row. A value of 0 is refused too, so a batch
    // can't clear a field.
    refuseIf([![...choices, 'cityid'].includes(field) || !value, '参数错误'])
    for (const row of askedIds(ask, 'ids').map(table.get))
      change(ask.me, row, () => Object.assign(row, { [field]: value }), how)
  }

  return {
    ...shortRoutes('fs', '记账'),
    ...shortRoutes('psi', '进销存'),
    'POST psi/Relaction/GetCustomerList': list,
    'POST crm/Customer/list': list,
    'GET crm/customer/view': customers.view,
    'POST crm/customer/create': customers.create,
    'POST crm/customer/Edit': customers.edit,
    'GET crm/customer/delete': withContacts(customers.delete),
    'GET crm/customer/merge': merge,
    'GET crm/customer/BatchEdit': (ask: Ask) => {
      ask.need('客户关系.客户.编辑')
      // Rows have their keys in lower case, and so has the list that setAll checks against.
      setAll(ask, ask.text('field').toLowerCase(), ask.int('value'), { comment: '批量编辑' })
    },
    'GET crm/Customer/ChangeFollowStatus': (ask: Ask) => {
      // Viewing is enough to set the follow-up state, unlike the batch edit above.
      ask.need('客户关系.客户.查看')
      setAll(ask, 'followstatusid', ask.int('FollowStatusId'), { comment: '修改跟进状态', inFeed: true })
    },
    'GET crm/Customer/AllowBelonger': () => staffWith(company, '客户关系.客户.查看'),
  }
}
