/*
 * Reads the forms about people into request details, and answers what those forms ask while they
 * are filled in. Readers swap ids for names and work out hours, days and wage totals, so a request
 * keeps what held when it was filed. wageChange and placeChange also serve the demo, and prepare
 * what is carried out on agreement: changesum for pay, staffchanges for the staff record. The two
 * calls at the end read agreed requests back for other areas.
 */
import { termsOf } from '../../data/employment'
import { fileOf } from '../../data/staffFiles'
import { natures } from '../../data/staffSettings'
import { refuseIf } from '../../frame/checks'
import { paged, type Area, type Ask, type Company, type Person } from '../../frame/company'
import { sum, within } from '../../frame/records'
import type { StaffChange } from './effects'
import { amount, calendarDays, entry, linesOf, spanOf, texts, workingHours, type Reader } from './fields'
import { departureReasons, floatWageItems, holidays, lookups } from './lookups'
import type { Requests } from './requests'
import { applicantsOf, asCandidate, payRight, type Code } from './types'

interface Template {
  item: { salarystructureid: number; wage: number }[]
}
/**
 * A wageid is the item's place in the person's fixed wages, starting at 1. Forms send it back to
 * name an item, and changePay later stores the new amounts as a bare list in this order, so the
 * order must not change on the way.
 */
const wageItems = (company: Company, person: Person) =>
  termsOf(company, person).fixedwage.map(({ name, amount }, i) => ({
    wageid: i + 1,
    wagename: name,
    sourcewages: amount,
  }))

/** What a pay adjustment's detail page reads, given each item's new amount. */
export function wageChange(
  company: Company,
  person: Person,
  after: (item: { wageid: number; sourcewages: number }) => number,
) {
  // changesum is the new amount and not the difference: 5000 raised by 400 gives 5400.
  const details = wageItems(company, person).map((item) => ({ ...item, changesum: after(item) }))
  // The date stays empty at filing; the approver supplies it when agreeing.
  return {
    date: '',
    details,
    totalsourcesum: sum(details.map(({ sourcewages }) => sourcewages)),
    totalchangesum: sum(details.map(({ changesum }) => changesum)),
  }
}

interface Posting {
  position: string
  staffnatureid: number
  departmentid: number
  /** 0: the present one stays. */
  superiorid: number
  /**
   * Ids of those who get the person as their superior.
   */
  subordinates: number[]
}
/** What a staff adjustment's detail page reads, and what its agreement changes. */
export function placeChange(company: Company, person: Person, { superiorid, subordinates, ...place }: Posting) {
  refuseIf([subordinates.includes(superiorid), '上级不能同时是下属'])
  // Names are looked up now, so the page still shows them as they were if a department is renamed
  // later.
  const shown = {
    adjusname: person.name,
    positionname: place.position,
    staffnaturename: entry(natures, place.staffnatureid).name,
    departmentname: entry(company.departments.rows, place.departmentid).name,
    superiorname: company.nameOf(superiorid),
    subordinates: subordinates.map(company.nameOf).join('、'),
  }
  // The person's own change comes first, then one for each subordinate. A superiorid of 0 spreads
  // to nothing, so the key is absent and the present superior isn't overwritten. With person 4,
  // superior 3 and subordinate 5 this gives 4 under 3, and 5 under 4.
  const staffchanges: StaffChange[] = [
    { id: person.id, ...place, ...(superiorid && { superiorid }) },
    ...subordinates.map((id) => ({ id, superiorid: person.id })),
  ]
  return { details: [shown], staffchanges }
}

/** The requests about people: what their forms ask while they are filled, and how they are read. */
export function personnel(company: Company, { table }: Requests) {
  const position = (ask: Ask) => entry(company.lookup('categories', 26), ask.sent.positionid).name
  /** What was asked before somebody was hired again doesn't count. */
  function hasAsked(person: Person, code: Code) {
    // Without such an entry the date is '', which sorts before any time, so every request counts.
    const rehired = fileOf(company, person).log.find(({ typename }) => typename === '返聘')?.date ?? ''
    // Only a waiting or agreed request stands in the way; after a refusal or a withdrawal the
    // person may ask again.
    return table.rows
      .filter((row) => row.applyid === person.id && row.modular === code && row.createddatetime > rehired)
      .some(({ state }) => ['待审批', '同意'].includes(state))
  }
  // A request whose revocation is still waiting, or was turned down, keeps the state 同意 and so
  // still counts; it drops out once it is withdrawn. LeaveOn compares a bare day with the full end
  // time, and as the shorter text sorts first, the last day of a leave is included.
  const agreed = (code: Code, staffid: number) =>
    table.rows
      .filter(({ modular, state, applyid }) => modular === code && state === '同意' && applyid === staffid)
      .map(({ details }) => details)
  // For the queries made while a form is open; filing has its own check in forms, which also looks
  // at the type.
  function applicant(ask: Ask, key: string) {
    const person = company.people.get(ask.int(key))
    refuseIf([!applicantsOf(company, ask.me).includes(person), '没有权限'])
    return person
  }
  const employedBefore = '你已提交过转正申请'

  const readers = {
    leave(ask) {
      // The hours come from the span and not from the form: Thursday 09:00 to Friday 18:00 is
      // twice 3 + 5, so 16.
      const span = spanOf(ask)
      return {
        ...span,
        holidaytypename: entry(holidays, ask.sent.holidaytypeid).name,
        days: `${workingHours(span)}小时`,
      }
    },
    // Counts calendar days, the first and last included, weekends too: Monday 08:00 to Wednesday
    // 20:00 is 3 days.
    businesstrip: (ask) => ({ ...texts(ask.sent, 'place'), ...spanOf(ask), days: `${calendarDays(spanOf(ask))}天` }),
    recruitment: (ask) => ({
      ...texts(ask.sent, 'numberofapplicants', 'currentpopulation', 'date'),
      wagestandard: amount(ask.sent.wagestandard),
      positionname: position(ask),
    }),
    // The hiring date and position come from the records, whatever the form sent. On agreement,
    // endtime gives the day of leaving.
    departure(ask, person) {
      refuseIf([hasAsked(person, 'departure'), '你已提交过离职申请'])
      return {
        ...texts(ask.sent, 'endtime'),
        type: entry(lookups.enumerations['APV.APVDepartureType'], ask.sent.type).name,
        reasonname: entry(departureReasons, ask.sent.reasonid).name,
        begintime: termsOf(company, person).hired,
        positionname: person.position,
      }
    },
    employed(ask, person) {
      refuseIf([hasAsked(person, 'employed'), employedBefore])
      const own = texts(ask.sent, 'employmentdate', 'qualifyingperioddate', 'savvy', 'worksummary', 'idea')
      // Goes into the details as staffchanges, so the new position and the regular date reach the
      // staff record only on agreement.
      const change: StaffChange = { id: person.id, position: position(ask), regulardate: own.qualifyingperioddate }
      return { ...own, positionname: change.position, staffchanges: [change] }
    },
    staffadjus: (ask, person) =>
      placeChange(company, person, {
        position: position(ask),
        staffnatureid: ask.int('staffnatureid'),
        departmentid: ask.int('departmentid'),
        superiorid: ask.int('SuperiorId'),
        subordinates: ask.ids('subordinatesid'),
      }),
    // Every present wage item needs its line: where one is missing, amount gets undefined and
    // refuses. Lines for unknown items are ignored.
    wageadjus(ask, person) {
      const lines = linesOf(ask, 'wageadjus')
      return wageChange(company, person, ({ wageid }) =>
        amount(lines.find((line) => line.wageid === wageid)?.changewages),
      )
    },
    floatwageadjus: (ask) => ({
      date: texts(ask.sent, 'effectivedate').effectivedate,
      details: linesOf(ask).map((line) => {
        // Tax type and sign come from the list and can't be set by the form.
        const { name, taxtype, calculationmethod } = entry(floatWageItems, line.wageid)
        return { wagename: name, taxtype, calculationmethod, amount: amount(line.amount), note: line.note }
      }),
    }),
    unbind: (ask) => texts(ask.sent, 'title'),
  } satisfies Record<string, Reader>

  const routes: Area['routes'] = {
    'POST hr/Setting/Holiday/list': (ask) => paged(holidays, ask),
    'GET apv/leave/Check': (ask) => {
      // Called for its refusal alone; the hours don't depend on the person.
      applicant(ask, 'ApplyId')
      // while the form is filled in, the end may lie before the start: that counts 0 hours and isn't refused
      return { hours: workingHours({ begintime: ask.text('BeginTime'), endtime: ask.text('EndTime') }) }
    },
    'POST apv/departure/list': () => departureReasons,
    'POST apv/Departure/CheckEmploymentDate': (ask) => {
      const person = applicant(ask, 'id')
      return {
        date: termsOf(company, person).hired,
        positionname: person.position,
        leave: hasAsked(person, 'departure'),
      }
    },
    'POST apv/Employed/GetStaffInfo': (ask) => {
      const person = applicant(ask, 'id')
      // Reported as an answer and not as a refusal, so the form can show the message. The reader
      // checks again at filing.
      return hasAsked(person, 'employed')
        ? { success: 0, msg: employedBefore }
        : { success: 1, date: termsOf(company, person).hired }
    },
    'POST apv/StaffAdjus/GetSubordinatesList': (ask) => {
      const person = applicant(ask, 'id')
      return company.people.rows
        .filter((other) => other !== person && !other.isadmin)
        .map((other) => asCandidate(company, other))
    },
    'GET apv/WageAdjus/GetStaffWageInfo': (ask) => {
      // 0 means no template: no right is asked for, and every item starts at 0. With a template,
      // items are matched by id, so one that lists only item 1 at 6000 gives 6000 there and 0 for
      // the rest.
      const id = ask.int('TplId')
      if (id) ask.need(payRight)
      const { item } = id ? company.call<Template>(ask.me, 'GET HR/Setting/Salary/FixedWageTpl', { id }) : { item: [] }
      return {
        data: wageItems(company, applicant(ask, 'staffid')).map(({ wageid, wagename }) => ({
          wageid,
          wagename,
          changewages: item.find(({ salarystructureid }) => salarystructureid === wageid)?.wage ?? 0,
        })),
      }
    },
    'GET hr/setting/salary/Structure/FloatWage': () => floatWageItems,
    /** For the attendance: somebody's agreed leaves that touch a day. */
    'CALL apv/LeaveOn': (ask) =>
      agreed('leave', ask.int('staffid'))
        .map((details) => ({
          typename: details.holidaytypename,
          start: String(details.begintime),
          end: String(details.endtime),
        }))
        .filter(({ start, end }) => start.slice(0, 10) <= ask.text('date') && ask.text('date') <= end),
    /** For the payroll: the lines of somebody's agreed floating wages that take effect from one day to another. */
    'CALL apv/FloatWages': (ask) =>
      agreed('floatwageadjus', ask.int('staffid'))
        .filter(({ date }) => within(String(date), ask.text('from'), ask.text('to')))
        .flatMap(({ details }) => details as { wagename: string }[])
        .map(({ wagename, ...line }) => ({ ...line, name: wagename })),
  }
  return { readers, routes }
}
