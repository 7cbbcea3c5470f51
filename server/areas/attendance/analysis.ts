/*
 * Answers the app's questions about attendance: monthly counts for one person or everybody, chart
 * totals, the shifts behind a count, and leave on a day. Days come from `days` and their judgement
 * from `states`; this code selects, sums and shapes them. The app's routes check the right to see
 * somebody's data before they return it, except the one for the asker's own leave. Payroll gets
 * its counts through a separate CALL route.
 */
import { needOwnOr } from '../../data/employment'
import { refuseIf } from '../../frame/checks'
import { paged, type Area, type Ask, type Company, type Person } from '../../frame/company'
import type { Days } from './days'
import { kinds, type States } from './states'

/** A month's attendance, counted and day by day. */
export function analysis(company: Company, days: Days, states: States): Area['routes'] {
  // Lets people see their own attendance and otherwise asks for a right. A staffid of 0 stands for
  // everybody.
  const needSight = (ask: Ask, staffid: number) =>
    needOwnOr(company, ask, staffid, '考勤.我的.出勤分析', '人事.员工档案.查看')
  /** Who has left still counts in the months before. */
  const { everybody } = company.people
  // The end is day 31 for all months, so `between` must cope with an end like 2023-02-31, which is
  // no real date.
  function monthOf(person: Person, month: string) {
    refuseIf([!/^\d{4}-\d\d$/.test(month), '月份格式不正确'])
    return days.between(person, `${month}-01`, `${month}-31`)
  }
  // People without any originalattend in the month are left out before the totals are made. The
  // totals follow the order of `kinds`: values of 2 and 1 in two rows give a sum of 3.
  function report(people: Person[], month: string) {
    const rows = people
      .map((person) => ({ id: person.id, name: person.name, ...states.counts(monthOf(person, month)) }))
      .filter(({ originalattend }) => originalattend)
    const sums = kinds.map(([name, key]) => ({ name, key, value: rows.reduce((sum, row) => sum + row[key], 0) }))
    return { rows, sums }
  }
  // No day on record gives an empty list, not a refusal.
  function leaveOf(person: Person, ask: Ask) {
    const day = days.of(person, ask.text('date'))
    return { outtime: day ? states.leaveOn(day) : [] }
  }
  // The right is checked before the person is looked up, so the answer depends on the right first.
  function askedPerson(ask: Ask) {
    needSight(ask, ask.int('staffid'))
    return company.people.get(ask.int('staffid'))
  }

  return {
    'POST hr/Report/AttendanceAnalysis/list': (ask) => {
      const staffid = ask.int('RelationId')
      needSight(ask, staffid)
      // The totals cover all the rows, not just the page sent, so they stay the same from page to
      // page.
      const { rows, sums } = report(staffid ? [company.people.get(staffid)] : everybody(), ask.text('Date'))
      return { ...paged(rows, ask), ...Object.fromEntries(sums.map(({ key, value }) => [key, value])) }
    },
    'GET hr/Report/AttendanceAnalysis/ChartData': (ask) => {
      needSight(ask, 0)
      return {
        data: report(everybody(), company.today().slice(0, 7)).sums.map(({ name, value }) => ({ name, value })),
      }
    },
    'GET hr/Report/AttendanceAnalysis/RecordDetail': (ask) =>
      monthOf(askedPerson(ask), ask.text('Date')).flatMap((day) => {
        // TypeId is a position in `kinds`. One outside the list finds no kind, and the result is
        // empty.
        const found = states.findings(day).filter(({ kind }) => kind === kinds[ask.int('TypeId')]?.[0])
        // A shift can have several findings of one kind, for instance at both its ends; the set
        // lists it once.
        const shifts = [...new Set(found.map(({ shift }) => shift))]
        return shifts.map((shift) => ({ ...states.shown(day, shift), id: day.id, detailid: shift.id }))
      }),
    'GET hr/Report/AttendanceAnalysis/RecordDetailData': (ask) => {
      // The request names a day, not a person, so the day has to be found first to know whose data
      // it is. The check still comes before anything is returned.
      const day = days.byId(ask.int('Id'))
      needSight(ask, day.person.id)
      return day.shifts.map((shift) => states.shown(day, shift))
    },
    'GET hr/Report/AttendanceAnalysis/GetLeaveInfo': (ask) => leaveOf(askedPerson(ask), ask),
    'GET hr/my/clockin/get': (ask) => leaveOf(ask.me, ask),
    /** For the payroll: somebody's counts from one day to another. */
    'CALL hr/Attendance/Counts': (ask) =>
      states.counts(days.between(company.people.get(ask.int('staffid')), ask.text('from'), ask.text('to'))),
  }
}
