/*
 * Defines how clues are read, shown, searched and logged, and turns a clue into a customer. The
 * usual routes go to the shared records, which work from the description in makeClues. Conversion
 * is the one flow of its own: it checks everything, adds the customer, then the contact and the
 * opportunity that hang on it, and marks the clue last. That order carries the ids from one step
 * to the next.
 */
import { blankContact, blankCustomer, type Contact, type Customer } from '../../data/customers'
import { refuseIf } from '../../frame/checks'
import type { Ask } from '../../frame/company'
import { nameIn } from '../../frame/lookups'
import { areAsked, ints, isAmount, isTransferAsked, texts } from './fields'
import { clueSources, clueStates, idOf, roles } from './lookups'
import { records, staffWith, teamFrom, type Records } from './records'
import { followedUp, type Clue, type Opportunity, type Tables } from './tables'

export const makeClues = (crm: Tables) =>
  records<Clue>(crm, {
    moduleid: 3,
    table: crm.clues,
    team: (row) => row,
    read(ask, old) {
      // Trimmed only for the test, so a contact of mere spaces is refused.
      refuseIf([!ask.text('Contact').trim(), '请填写联系人'])
      return {
        ...texts(ask, 'name', 'contact', 'mobile', 'informationprovider', 'remarks'),
        ...texts(ask, 'position', 'tel', 'email', 'website', 'address'),
        ...ints(ask, 'sourceid', 'followstatusid'),
        ...teamFrom(crm.company, ask, old),
        istransfer: false,
      }
    },
    // No two clues stand in each other's way, even with the same name and mobile.
    rivals: () => false,
    // Gives false for an open clue and the reason as text for a converted one.
    closed: ({ istransfer }) => istransfer && '该线索已转换',
    more(row, me) {
      const { revisittime, files } = followedUp(crm, 3, row.id)
      return {
        ...{ revisittime, files, isfollow: row.followers.includes(me.id) },
        sourcename: nameIn(clueSources, row.sourceid),
        followstatusname: nameIn(clueStates, row.followstatusid),
      }
    },
    logged: {
      ...{ name: '线索名称', contact: '联系人', mobile: '手机', sourcename: '线索来源', followstatusname: '跟进状态' },
      ...{ informationprovider: '信息提供者', position: '职位', tel: '电话', address: '地址', remarks: '备注' },
    },
    search: ({ contact, mobile }) => [contact, mobile],
    where: (row, ask) => areAsked(ask, row, 'sourceid', 'followstatusid') && isTransferAsked(ask, row.istransfer),
  })

/**
 * All four kinds are needed because a conversion starts from a clue and writes to the other three.
 */
interface Kinds {
  clues: Records<Clue>
  customers: Records<Customer>
  contacts: Records<Contact>
  opportunities: Records<Opportunity>
}

export function clueRoutes(crm: Tables, { clues, customers, contacts, opportunities }: Kinds) {
  /** Makes a customer and, if asked, a contact and an opportunity: all of them, or nothing. */
  function convert(ask: Ask) {
    ask.need('客户关系.线索.转成客户')
    const { me } = ask
    const clue = clues.open(ask.int('ClueId'))
    const { number, name, address } = texts(ask, 'number', 'name', 'address')
    const [withContact, withOpportunity] = [ask.flag('TurnContact'), ask.flag('TurnOpportunity')]
    // Every refusal belongs here, before the first add: nothing below undoes a customer that is
    // already made. The fields of a contact or an opportunity are asked for only if that part is
    // wanted.
    refuseIf(
      [!number || !name || !ask.text('CustomerTel'), '请填写客户编号、名称和联系电话'],
      [customers.table.rows.some((row) => row.number === number), '该客户编号已存在'],
      [customers.table.rows.some((row) => row.name === name), '该客户名称已存在'],
      [withContact && !ask.text('ContactsName'), '请填写联系人名称'],
      [withOpportunity && !ask.text('OpportunityName'), '请填写商机名称'],
      [withOpportunity && !isAmount(ask.text('SalesVolume')), '预计销售金额格式错误'],
    )
    // A function, not a value: each call copies the participants, so a later change to the
    // customer's team does not reach the opportunity's. Followers start empty.
    const team = () => ({ belongerid: clue.belongerid, participants: [...clue.participants], followers: [] })
    const origin = `由线索“${clue.name}”转换而来`
    // Later spreads win, so the clue's team and the request's fields lie over the blank customer.
    const customer = {
      ...{ ...blankCustomer(), ...team(), number, name, address, tel: ask.text('CustomerTel') },
      ...ints(ask, 'levelid', 'followstatusid', 'cityid'),
    }
    // Added first, since both the contact and the opportunity carry its id.
    const customerid = customers.add(me, customer, origin).id
    // Stays false if no contact was asked for, and the opportunity then gets no links. Otherwise
    // its one link names the new contact with the first of the roles.
    const contact =
      withContact &&
      contacts.add(me, {
        ...{ ...blankContact(), customerid, name: ask.text('ContactsName'), position: ask.text('Position') },
        ...{ mobile: ask.text('ContactsMobile'), tel: ask.text('ContactsTel') },
        ...{ qq: ask.text('ContactsQQ'), email: ask.text('ContactsEmail') },
      })
    if (withOpportunity) {
      const opportunity = {
        ...{ ...team(), customerid, name: ask.text('OpportunityName'), remarks: '', contractid: 0, goods: [] },
        ...{ salesvolume: Number(ask.text('SalesVolume')), estimatedtime: ask.text('EstimatedTime') },
        ...ints(ask, 'stageid', 'sourceid'),
        links: contact ? [{ id: crm.nextLineId(), contactsid: contact.id, roleid: roles[0].name }] : [],
      }
      opportunities.add(me, opportunity, origin)
    }
    // Done once the new rows exist. From here on closed answers with its reason for this clue, and
    // the state reads 已转换.
    Object.assign(clue, { istransfer: true, followstatusid: idOf(clueStates, '已转换') })
    crm.note(me, 3, clue.id, { comment: '转为客户', currentvalue: name, text: `将线索转为客户“${name}”` })
  }

  return {
    'POST crm/Clue/list': clues.list,
    'GET crm/clue/view': clues.view,
    'POST crm/Clue/create': clues.create,
    'POST crm/Clue/edit': clues.edit,
    'GET crm/clue/delete': clues.delete,
    'POST crm/Clue/ChangeFollowStatus': clues.setState('FollowStatusId', 'followstatusid', clueStates),
    'GET crm/Clue/AllowBelonger': () => staffWith(crm.company, '客户关系.线索.查看'),
    'POST crm/Clue/Transfer': convert,
  }
}
