/*
 * Writes and lists follow-ups, and shows for each record a feed and a log of changes. A follow-up
 * belongs to its record by a module number and an id, so the kinds of records are handed in and
 * looked up by that number. Writing one can also move the record to a new state, through the
 * record's own change function. The feed mixes follow-ups with noted changes, while the log holds
 * the changes alone.
 */
import type { Team } from '../../data/customers'
import { askedIds, refuseIf } from '../../frame/checks'
import { paged, type Ask, type Person } from '../../frame/company'
import { nameIn, type LookupEntry } from '../../frame/lookups'
import type { Named } from '../../frame/master'
import { isWithin, newestFirst, storedFiles } from '../../frame/records'
import { areAsked, listIn, texts } from './fields'
import { actionTypes, clueStates, contractStates, customerStates, modules, stages } from './lookups'
import { isBelow, needView } from './records'
import { isOf, type Attached, type FollowUp, type ModuleId, type Tables } from './tables'

type Followed = Named & Team & { customerid?: number }
/** What follow-ups need of the kinds of records that have them. */
interface FollowedKind {
  /**
   * Ties a kind to the key in states and to the position in tableNames; the three have to agree.
   */
  moduleid: ModuleId
  table: { get(id: number): Followed }
  open(id: number): Followed
  change(me: Person, row: Followed, run: () => void, how: { comment: string }): void
}
/** A follow-up sets its record's state: the field, and the entries that it takes. */
const states: Record<number, [field: string, entries: LookupEntry[]]> = {
  1: ['followstatusid', customerStates],
  3: ['followstatusid', clueStates],
  4: ['stageid', stages],
  5: ['statusid', contractStates],
}
/**
 * The position plus one is the module's number: 'Clue' is at index 2 and stands for 3.
 */
const tableNames = ['Customer', 'Contacts', 'Clue', 'Opportunity', 'Contract']

/** Follow-ups, and the feed and the log of each record. */
export function followUpRoutes(crm: Tables, kinds: Record<string, FollowedKind>) {
  const { company, followUps, changes } = crm
  const kindOf = (moduleid: number) => Object.values(kinds).find((kind) => kind.moduleid === moduleid)!
  // Goes through the contacts that exist, so one removed since then drops out without an error.
  const contactsOf = ({ contactsids }: FollowUp) => crm.contacts.rows.filter(({ id }) => contactsids.includes(id))

  function shown(row: FollowUp) {
    // Owner and names are read from the record at each viewing, so they follow later changes. The
    // state's name is different: it was stored as text and stays what it was at the time of
    // writing.
    const record = kindOf(row.moduleid).table.get(row.relationid)
    // A customer's own row has its id where other records have a customerid.
    const customerid = row.moduleid === 1 ? record.id : record.customerid
    return {
      ...row,
      modulename: nameIn(modules, row.moduleid),
      actiontypename: nameIn(actionTypes, row.actiontypeid),
      // a lead has no customer yet
      customername: customerid ? crm.customers.get(customerid).name : record.name,
      contactdetail: contactsOf(row).map(({ id, name }) => ({ id, name })),
      belongerid: record.belongerid,
      belongername: company.nameOf(record.belongerid),
      createpersonname: company.nameOf(row.createpersonid),
      updatepersonname: '',
      updatedatetime: '',
      files: storedFiles(company, row.files),
    }
  }

  function create(ask: Ask) {
    ask.need('客户关系.跟进记录.新建')
    const moduleid = ask.int('ModuleId') as ModuleId
    // Contacts, module 2, have no state to set and are refused here, as is an unknown number.
    refuseIf([!states[moduleid], '参数错误'])
    const [field, entries] = states[moduleid]
    const kind = kindOf(moduleid)
    const record = kind.open(ask.int('RelationId'))
    const [actiontypeid, state] = [ask.int('ActionTypeId'), ask.int('FollowStatusId')]
    const followstatusname = nameIn(entries, state)
    // An id outside the list has no name, so these checks keep out states of another module. They
    // must come before the follow-up is added.
    refuseIf([!nameIn(actionTypes, actiontypeid), '请选择跟进类型'], [!followstatusname, '请选择跟进状态'])
    followUps.add({
      ...{ moduleid, relationid: record.id, actiontypeid, followstatusname },
      ...texts(ask, 'followtime', 'revisittime', 'remarks', 'files'),
      contactsids: listIn<unknown>(ask, 'ContactsIds').map((id) => crm.contacts.get(Number(id)).id),
      createpersonid: ask.me.id,
      createddatetime: company.time(),
    })
    // the form always starts on the first state: left there, it sets no record back that has come further
    const moved = state === entries[0].id ? {} : { [field]: state }
    // Runs even when no state moves, with nothing to assign, so the record is still passed through
    // its change function. For an opportunity, a later stage arrives here as a new stageid.
    kind.change(ask.me, record, () => Object.assign(record, moved), { comment: '写跟进' })
  }

  function list(ask: Ask) {
    ask.need('客户关系.跟进记录')
    const scope = ask.text('SearchType')
    // Rows are filled in before filtering, because the owner asked for is the record's and isn't
    // stored with the follow-up. A scope other than the two below limits nothing.
    const found = newestFirst(followUps.rows)
      .map(shown)
      .filter(
        (row) =>
          (scope !== '我的跟进' || row.createpersonid === ask.me.id) &&
          (scope !== '我下属的跟进' || isBelow(company, ask.me, row.createpersonid)) &&
          areAsked(ask, row, 'moduleid', 'actiontypeid', 'belongerid', 'createpersonid') &&
          isWithin(ask, 'CreatedDateTime', row.createddatetime),
      )
    return paged(found, ask)
  }

  /** The follow-ups of a record among what the service has noted of it. */
  function feed({ moduleid, table }: FollowedKind, ask: Ask) {
    needView(crm, ask, moduleid)
    // Looking up the record first makes the test for its id alone, together with the module, since
    // ids of different modules overlap.
    const own = isOf(moduleid, table.get(ask.int('id')).id)
    // The shape that both sources share, so that they can be sorted as one list. The sort text
    // drops the year and its dash, the first five characters.
    const entry = ({ createpersonid, createddatetime }: Attached) => ({
      ...{ createpersonid, createddatetime, followid: 0, source: '', contactname: '' },
      createpersonname: company.nameOf(createpersonid),
      sortdatetime: createddatetime.slice(5),
    })
    // A change without a text stays out of the feed but still appears in the log.
    return newestFirst([
      ...changes.rows.filter((row) => own(row) && row.text).map((row) => ({ ...entry(row), text: row.text })),
      ...followUps.rows.filter(own).map((row) => ({
        ...{ ...entry(row), followid: row.id, text: row.remarks },
        source: nameIn(actionTypes, row.actiontypeid),
        contactname: contactsOf(row)
          .map(({ name }) => name)
          .join(','),
      })),
    ])
  }

  function log(ask: Ask) {
    // An unknown name gives -1 + 1 = 0, which the next line refuses.
    const moduleid = tableNames.indexOf(ask.text('TableName')) + 1
    refuseIf([!moduleid, '参数错误'])
    ask.need(`客户关系.${nameIn(modules, moduleid)}.查看`)
    const rows = newestFirst(changes.rows.filter(isOf(moduleid, ask.int('RelationId'))))
    return paged(
      rows.map((row) => ({ ...row, createpersonname: company.nameOf(row.createpersonid) })),
      ask,
    )
  }

  return {
    'POST crm/Follow/create': create,
    'POST crm/Follow/list': list,
    'GET crm/follow/view': (ask: Ask) => {
      const row = followUps.get(ask.int('Id'))
      // Those without the right to follow-ups can still read one if they may view the record it
      // belongs to.
      if (!company.may(ask.me, '客户关系.跟进记录')) needView(crm, ask, row.moduleid)
      return shown(row)
    },
    'GET crm/Follow/delete': (ask: Ask) => {
      const rows = askedIds(ask, 'ids').map(followUps.get)
      // who may edit a lead looks after its follow-ups, too
      const mayTidy = rows.every(({ moduleid }) => moduleid === 3) && company.may(ask.me, '客户关系.线索.编辑')
      if (!mayTidy) ask.need('客户关系.跟进记录.删除')
      followUps.remove(rows.map(({ id }) => id))
    },
    'POST sys/Log/Log': log,
    ...Object.fromEntries(
      Object.entries(kinds).map(([word, kind]) => [`GET crm/${word}/Dynamics`, (ask: Ask) => feed(kind, ask)]),
    ),
  }
}
