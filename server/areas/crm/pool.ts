/*
 * Manages the pool of customers without an owner and the groups that govern it. A customer enters
 * the pool through `release`, which clears the owner and sets the group, and leaves it through
 * `receive`, which sets the owner and the time of the claim. Customers kept too long without a
 * deal or follow-up are returned by `recover`, which runs whenever the pool is listed.
 * `belongerid`, `seaid` and `receivetime` on the customer carry this state, so they have to change
 * together.
 */
import type { Customer } from '../../data/customers'
import { holdsRight } from '../../data/permissions'
import { refuseIf } from '../../frame/checks'
import type { Ask, Person } from '../../frame/company'
import { masterTable } from '../../frame/master'
import { ints, listIn } from './fields'
import type { Records } from './records'
import { followedUp, isOf, type PoolGroup, type Tables } from './tables'

/**
 * These two lists drive both the format check and the reading of the group form, so a field added
 * here gets both.
 */
const limits = ['obtaincount', 'continuouscount'] as const
const days = ['recoverydealday', 'reminddealday', 'recoveryfollowday', 'remindfollowday'] as const

function groupRoutes({ company, groups, customers }: Tables) {
  const table = masterTable(company, groups, {
    right: (operation) =>
      ['新建', '删除'].includes(operation) ? `客户关系.公海管理.${operation}` : '客户关系.公海管理',
    noun: '公海',
    read(ask) {
      const members = listIn<unknown>(ask, 'Participant').map((id) => company.people.get(Number(id)).id)
      // The pattern also accepts an empty field, so a limit may be left out of the form.
      refuseIf(
        [!members.length, '请选择公海成员'],
        [[...limits, ...days].some((key) => !/^\d*$/.test(ask.text(key))), '数量和天数只能是整数'],
      )
      return { name: ask.text('Name'), members, ...ints(ask, 'customerrecoveryruleid', ...limits, ...days) }
    },
    // Only customers waiting in the group block its deletion. One already claimed from it does
    // not; `recover` finds no group for that customer and passes it over.
    inUse: ({ id }) => customers.rows.some(({ seaid, belongerid }) => seaid === id && !belongerid),
  })
  const shown = (row: PoolGroup) => {
    const names = row.members.map(company.nameOf).join(',')
    return {
      ...{ ...table.shown(row), updatedatetime: row.updateddatetime ?? '' },
      ...{ participant: names, participantlist: names, participantid: row.members.join(',') },
    }
  }
  return {
    'POST crm/SeaManagement/list': table.list({ row: shown, forAll: true }),
    'GET crm/SeaManagement/view': table.view(shown),
    'POST crm/SeaManagement/create': table.create,
    'POST crm/SeaManagement/Edit': table.edit,
    'GET crm/SeaManagement/delete': table.delete('ids'),
    /** Those who hold both rights. */
    'GET crm/SeaManagement/DropDownStaff': (ask: Ask) => {
      const asked = [ask.int('CreatePer'), ask.int('ReceivePer')]
      return company.people.rows
        .filter((person) => asked.every((right) => holdsRight(person, right)))
        .map(({ id, name }) => ({ id, name }))
    },
  }
}

/** The customers without an owner, and the groups whose rules say who gets them. */
export function poolRoutes(crm: Tables, customers: Records<Customer>) {
  const { company, groups } = crm
  const { table } = customers
  // Claims are remembered apart from the customer because `release` clears `receivetime`, and the
  // waiting period must outlast that.
  const claims: { customerid: number; staffid: number; time: string }[] = []
  const isMember = (me: Person, { members }: PoolGroup) => me.isadmin || members.includes(me.id)

  // The old owner's name is read and logged before the assignment clears it. Participants are
  // dropped along with the owner, while followers stay.
  function release(me: Person, row: Customer, group: PoolGroup, comment: string) {
    const change = { comment, columnname: '负责人', originalvalue: company.nameOf(row.belongerid) }
    crm.note(me, 1, row.id, { ...change, text: `${comment}：${group.name}` })
    Object.assign(row, { belongerid: 0, participants: [], seaid: group.id, toseatime: company.time(), receivetime: '' })
  }
  /** A claimed customer goes back when it has stayed without a deal, or a follow-up, as long as its group allows. */
  function recover() {
    for (const row of table.rows) {
      const group = groups.rows.find(({ id }) => id === row.seaid)
      // `release` empties `receivetime`, so customers already waiting are skipped and not released
      // again.
      if (!group || !row.receivetime) continue
      const byDeal = group.customerrecoveryruleid === 1
      // The rule id picks the limit: 1 takes the days without a deal, 2 the days without a
      // follow-up. Rule 0 gives 0, which means no recovery.
      const limit = [0, group.recoverydealday, group.recoveryfollowday][group.customerrecoveryruleid]
      const signs = byDeal
        ? crm.contracts.rows.filter(({ customerid }) => customerid === row.id)
        : crm.followUps.rows.filter(isOf(1, row.id))
      // The claim itself counts as a sign of work, so a new owner gets the full period. With a
      // limit of 30 days, a customer claimed 40 days ago stays if the last follow-up is 10 days
      // old and goes back if it is 35. A missing date becomes '' and sorts before every real time.
      const times = [row.receivetime, ...signs.map(({ createddatetime = '' }) => createddatetime)]
      if (limit && times.every((time) => time < company.time(-limit)))
        release(company.people.get(row.belongerid), row, group, '自动收回公海')
    }
  }

  function receive(ask: Ask) {
    ask.need('客户关系.客户公海.领取')
    const { me } = ask
    const row = table.get(ask.int('id'))
    refuseIf([row.belongerid, '该客户已被领取'])
    const group = groups.get(row.seaid)
    const { obtaincount, continuouscount } = group
    // Only customers claimed from this group and still owned count. With a limit of 5, someone
    // holding 4 may claim another, and someone holding 5 may not.
    const held = table.rows.filter((one) => one.seaid === group.id && one.receivetime && one.belongerid === me.id)
    // Claims are appended in order of time, so the last match is the latest. With 7 days set, a
    // claim made 3 days ago blocks a new one and a claim made 8 days ago does not.
    const last = claims.findLast(({ customerid, staffid }) => customerid === row.id && staffid === me.id)
    refuseIf(
      [!isMember(me, group), `您不是“${group.name}”的成员`],
      [held.length >= obtaincount, `已达到领取上限（${obtaincount}个）`],
      [last && last.time > company.time(-continuouscount), `${continuouscount}天内不能领取同一客户`],
    )
    // Recorded only after all checks have passed, so a refused attempt does not start a waiting
    // period.
    claims.push({ customerid: row.id, staffid: me.id, time: company.time() })
    Object.assign(row, { belongerid: me.id, receivetime: company.time() })
    const change = { comment: '领取客户', columnname: '负责人', currentvalue: me.name }
    crm.note(me, 1, row.id, { ...change, text: `从“${group.name}”领取了客户` })
  }

  return {
    ...groupRoutes(crm),
    'POST crm/Sea/list': (ask: Ask) => {
      ask.need('客户关系.客户公海.查看')
      // Runs before the filter, so customers that fall back now already appear in this answer.
      recover()
      // `filter` makes a new array, so the sort below leaves the order of the table alone.
      const waiting = table.rows.filter(({ belongerid }) => !belongerid)
      return customers.page(
        ask,
        waiting.sort((a, b) => b.toseatime.localeCompare(a.toseatime)),
      )
    },
    'GET crm/Sea/Receive': receive,
    'GET crm/SeaManagement/AllowMoveList': (ask: Ask) => {
      table.get(ask.int('CustomerId'))
      return groups.rows.filter((group) => isMember(ask.me, group)).map(({ id, name }) => ({ id, name }))
    },
    'GET crm/Customer/ToSea': (ask: Ask) => {
      ask.need('客户关系.客户.转移至客户公海')
      const row = table.get(ask.int('Customerid'))
      const group = groups.get(ask.int('SeaId'))
      refuseIf([!row.belongerid, '该客户已在公海中'], [!isMember(ask.me, group), `您不是“${group.name}”的成员`])
      release(ask.me, row, group, '移至公海')
    },
    'GET crm/Attachment/List': (ask: Ask) => followedUp(crm, 1, customers.seen(ask).id).files,
  }
}
