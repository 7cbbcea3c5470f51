/*
 * Gives opportunities their own rules on top of the general `records` handlers and adds routes for
 * the contacts linked to them. A form is turned into a record by `read`, which checks customer,
 * amount, contacts and goods before anything is returned. Contact links live inside the
 * opportunity, and both the form and the link routes pass them through `checkLinks`. Once a
 * contract id is set, `open` refuses further changes, to the links as well.
 */
import { isAsked, isKnown, refuseIf } from '../../frame/checks'
import { asking, type Ask } from '../../frame/company'
import { nameIn } from '../../frame/lookups'
import { areAsked, ints, isAmount, isTransferAsked, listIn, texts } from './fields'
import { linesFrom } from './goods'
import { opportunitySources, roles, stages } from './lookups'
import { records, teamFrom, type Records } from './records'
import { followedUp, type ContactLink, type Opportunity, type Tables } from './tables'

/** Each contact once, all of the opportunity's customer, each in a known role. */
function checkLinks({ contacts }: Tables, customerid: number, links: ContactLink[]) {
  // Repeats show in the size of the set: contacts 5, 5 and 8 give a set of 2, which is less than
  // the 3 links.
  refuseIf(
    [links.some(({ contactsid }) => contacts.get(contactsid).customerid !== customerid), '联系人不属于该客户'],
    [new Set(links.map(({ contactsid }) => contactsid)).size < links.length, '联系人不能重复'],
    [links.some(({ roleid }) => !roles.some(({ name }) => name === roleid)), '请选择联系人角色'],
  )
  return links
}

export const makeOpportunities = (crm: Tables) =>
  records<Opportunity>(crm, {
    moduleid: 4,
    table: crm.opportunities,
    // The row carries owner, participants and followers itself, so it serves as its own team.
    team: (row) => row,
    read(ask, old) {
      // An edit keeps the customer of the stored record; the sent one is read only for a new
      // opportunity.
      const customerid = old?.customerid ?? ask.int('CustomerId')
      // An empty amount counts as 0.
      const volume = ask.text('SalesVolume') || 0
      refuseIf([!isKnown(crm.customers, customerid), '请选择客户'], [!isAmount(volume), '预计销售金额格式错误'])
      const links = listIn(ask, 'ContactsList').map((sent) => {
        const link = asking(crm.company, ask.me, sent)
        // A link sent without an id, or with 0, gets a new one.
        return { id: link.int('id') || crm.nextLineId(), contactsid: link.int('contactsid'), roleid: link.text('role') }
      })
      // `contractid` may be reset to 0 here because an edit passes `open` first, and that refuses
      // an opportunity that already has a contract.
      return {
        ...texts(ask, 'name', 'estimatedtime', 'remarks'),
        ...ints(ask, 'sourceid', 'stageid'),
        ...teamFrom(crm.company, ask, old),
        ...{ customerid, salesvolume: Number(volume), contractid: 0 },
        links: checkLinks(crm, customerid, links),
        goods: linesFrom(crm, ask, old?.goods),
      }
    },
    rivals: () => false,
    // The text is both the condition and the message: `open` refuses with it, while an id of 0
    // gives false and lets the change through.
    closed: ({ contractid }) => !!contractid && '该商机已生成合同',
    // Only the first link supplies the contact shown with the opportunity. Without links, the id
    // is 0 and the name empty.
    more({ id, customerid, links: [first], sourceid, stageid, contractid }) {
      return {
        customername: crm.customers.get(customerid).name,
        contactsid: first?.contactsid ?? 0,
        contactsname: first ? crm.contacts.get(first.contactsid).name : '',
        sourcename: nameIn(opportunitySources, sourceid),
        stagename: nameIn(stages, stageid),
        istransfer: !!contractid,
        files: followedUp(crm, 4, id).files,
      }
    },
    logged: {
      ...{ name: '商机名称', stagename: '销售阶段', salesvolume: '预计销售金额', estimatedtime: '预计成交时间' },
      ...{ sourcename: '商机来源', contactsname: '联系人', remarks: '备注' },
    },
    // A search key is thus compared with the customer's name as well as the opportunity's own.
    search: ({ customerid }) => [crm.customers.get(customerid).name],
    // The contact filter looks at all links, not just the first. The estimated time must match
    // exactly, and an empty filter lets every row through because '' is in the list.
    where: (row, ask) =>
      areAsked(ask, row, 'customerid', 'sourceid', 'stageid') &&
      isAsked(ask, 'ContactsId', ...row.links.map(({ contactsid }) => contactsid)) &&
      isTransferAsked(ask, !!row.contractid) &&
      ['', row.estimatedtime].includes(ask.text('EstimatedTime')),
  })

export function opportunityRoutes(crm: Tables, opportunities: Records<Opportunity>) {
  const { table, open, right } = opportunities
  // An `Id` of 0 appends a link; any other must belong to this opportunity and is replaced in its
  // place, so the order, and with it the first contact, stays.
  function saveLink(ask: Ask) {
    ask.need(`${right}.编辑`)
    const row = open(ask.int('OpportunityId'))
    const id = ask.int('Id')
    refuseIf([id && !isKnown({ rows: row.links }, id), '数据不存在'])
    const link = { id: id || crm.nextLineId(), contactsid: ask.int('ContactsId'), roleid: ask.text('RoleId') }
    const links = id ? row.links.map((old) => (old.id === id ? link : old)) : [...row.links, link]
    // The complete new list is checked before it is assigned, so a refusal leaves the old links in
    // place.
    row.links = checkLinks(crm, row.customerid, links)
  }
  function removeLink(ask: Ask) {
    ask.need(`${right}.编辑`)
    // The request carries only the link's id, so the opportunity is searched for by it. `open`
    // then keeps the links of a closed one from being removed.
    const row = open(table.rows.find(({ links }) => isKnown({ rows: links }, ask.rest))?.id ?? 0)
    row.links = row.links.filter(({ id }) => id !== Number(ask.rest))
  }
  return {
    'POST crm/opportunity/list': opportunities.list,
    'GET crm/opportunity/view': opportunities.view,
    'POST crm/opportunity/create': opportunities.create,
    'POST crm/opportunity/Edit': opportunities.edit,
    'GET crm/opportunity/delete': opportunities.delete,
    'POST crm/Opportunity/ChangeSaleStage': opportunities.setState('StageId', 'stageid', stages),
    'POST crm/OpportunityContacts/List': (ask: Ask) =>
      opportunities.seen(ask, 'opportunityId').links.map((link) => {
        // Name and phone are read from the contact at each request, not stored in the link, so
        // they follow changes to the contact.
        const { name, mobile } = crm.contacts.get(link.contactsid)
        return { ...link, name, mobile }
      }),
    'POST crm/OpportunityContacts/Save': saveLink,
    'DELETE crm/OpportunityContacts/*': removeLink,
  }
}
