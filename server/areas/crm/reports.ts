/*
 * Works out the sales figures afresh from the records at each request and stores none of them. The
 * brief, the conversion of leads and the funnel narrow the rows by owner and by time, then count
 * or sum what is left. The brief narrows by the flag `myself`, the other two by `owned`.
 * `forBrief` checks the right to the reports before any of the three runs. The sales teams come
 * straight from the departments and their staff.
 */
import dayjs from 'dayjs'
import { isAsked } from '../../frame/checks'
import type { Ask } from '../../frame/company'
import { inPeriod, sum, within } from '../../frame/records'
import { liesUnder } from '../../frame/tree'
import { orderDebts } from './contracts'
import { stages } from './lookups'
import { staffWith } from './records'
import type { Clue, Tables } from './tables'

interface Counted {
  belongerid: number
  createddatetime?: string
}

/** The brief's figures, counted over the records; and the sales teams, which are the departments that sell. */
export function reportRoutes(crm: Tables) {
  const { company } = crm
  const { people, departments } = company
  function inTerm(name: string) {
    // Sunday is day 0, so (day + 6) % 7 counts the days since Monday: Sunday gives 6, Monday 0,
    // Wednesday 2.
    const monday = company.today(-((dayjs(company.today()).day() + 6) % 7))
    return name === '本周' ? (time: string) => within(time, monday) : inPeriod(company, name)
  }
  /** The records of the owner, and of the department with those below it, that are asked for. */
  const owned = <R extends Counted>(ask: Ask, rows: R[]) =>
    rows.filter(({ belongerid }) => {
      // An owner who isn't among the people counts as being in department 0.
      const departmentid = people.everybody().find(({ id }) => id === belongerid)?.departmentid ?? 0
      return isAsked(ask, 'staffid', belongerid) && liesUnder(departments, departmentid, ask.int('departmentid'))
    })

  function bulletin(ask: Ask) {
    const counts = inTerm(ask.text('type'))
    const mine = <R extends Counted>(rows: R[]) =>
      rows.filter(({ belongerid }) => !ask.flag('myself') || belongerid === ask.me.id)
    const fresh = <R extends Counted>(rows: R[]) => mine(rows).filter((row) => counts(row.createddatetime ?? ''))
    // Money is counted by the date of the payment line, not of the contract, so a payment of this
    // week on last year's contract is in. That is why this starts from `mine` and not from
    // `fresh`.
    const received = mine(crm.contracts.rows)
      .flatMap((row) => orderDebts(crm, row))
      .filter(({ date }) => counts(date))
    return {
      contractcount: fresh(crm.contracts.rows).length,
      contractamount: sum(fresh(crm.contracts.rows).map(({ amount }) => amount)),
      contractpayamount: sum(received.map(({ paid }) => paid)),
      cluecount: fresh(crm.clues.rows).length,
      customercount: fresh(crm.customers.rows).length,
      opportunitycount: fresh(crm.opportunities.rows).length,
    }
  }

  function conversion(ask: Ask) {
    const year = ask.text('year') || company.today().slice(0, 4)
    const figures = (begin: string) => {
      // `begin` is the start of a date, so the same count serves a year ("2024") and a month
      // ("2024-03").
      const clues: Clue[] = owned(ask, crm.clues.rows).filter((row) => row.createddatetime?.startsWith(begin))
      const count2 = clues.filter(({ istransfer }) => istransfer).length
      // Without leads the rate is 0 instead of NaN; 2 of 8 give 25.
      return { count: clues.length, count2, rate: clues.length && (count2 * 100) / clues.length }
    }
    const { count, count2, rate } = figures(year)
    const months = Array.from({ length: 12 }, (_, i) => `${year}-${String(i + 1).padStart(2, '0')}`)
    // Text comparison drops the months to come: "2024-03" sorts before "2024-03-15", "2024-04"
    // after it.
    const rows = months.filter((month) => month <= company.today()).map((month) => ({ month, ...figures(month) }))
    return { year, cluecount: count, cluecount2: count2, rate, rows }
  }

  function funnel(ask: Ask) {
    const counts = inTerm(ask.text('readfollowtime'))
    // An opportunity never updated counts by its creation.
    const rows = owned(ask, crm.opportunities.rows).filter((row) =>
      counts(row.updateddatetime ?? row.createddatetime ?? ''),
    )
    return {
      rows: stages.map(({ id, name }) => ({ stage: name, count: rows.filter(({ stageid }) => stageid === id).length })),
    }
  }

  const forBrief = (answer: (ask: Ask) => object) => (ask: Ask) => {
    ask.need('客户关系.设置.统计报表')
    return answer(ask)
  }
  // Takes the people directly in the department, not those below it. A team's possible owners are
  // the staff of its parent department.
  const staffOf = (department: number) =>
    people.rows.filter(({ departmentid }) => departmentid === department).map(({ name }) => ({ staffname: name }))
  return {
    'GET crm/Customer/Index': forBrief(bulletin),
    'POST crm/SalesManageReport/ClueTransforList': forBrief(conversion),
    'POST crm/SalesReport/Funnel': forBrief(funnel),
    'GET crm/SalesTeam/List': () => ({
      rows: departments.rows
        .filter(({ name }) => name.endsWith('销售组'))
        .map(({ id, pid, name }) => ({ id, name, belongerlist: staffOf(pid), memberlist: staffOf(id) })),
    }),
    'GET crm/SalesTeam/AllowBelonger': () => staffWith(company, '客户关系'),
  }
}
