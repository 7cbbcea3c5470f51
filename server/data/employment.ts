import { Refusal, type Ask, type Company, type Person } from '../frame/company'
import { liesUnder } from '../frame/tree'
import { fileOf, payOf } from './staffFiles'
import { subsidySchemes, wageItems } from './staffSettings'

export interface AttendanceRule {
  id: number
  name: string
  shifts: [start: string, end: string][]
  wifi: { name: string; mac: string }[]
  /** `radius` is in metres. */
  places: { name: string; lat: number; lng: number; radius: number }[]
}
const office = { name: '杭州市西湖区文三路478号', lat: 30.27815, lng: 120.12566, radius: 300 }
const officeWifi = { name: '澄屿办公室', mac: 'A4:56:02:7C:1E:10' }
const anywhere = { ...office, radius: 21e6 }
export const attendanceRules: AttendanceRule[] = [
  { id: 1, name: '标准班', shifts: [['09:00', '18:00']], wifi: [officeWifi], places: [office] },
  {
    id: 2,
    name: '仓库两段班',
    shifts: [
      ['08:30', '12:00'],
      ['13:00', '17:30'],
    ],
    wifi: [{ name: '澄屿仓库', mac: 'A4:56:02:7C:1E:20' }],
    places: [office],
  },
  // counts anywhere on earth, so that whoever tries the demo can clock in
  { id: 3, name: '管理岗（不限地点）', shifts: [['09:00', '18:00']], wifi: [], places: [anywhere] },
  { id: 4, name: '电脑打卡', shifts: [['09:00', '18:00']], wifi: [], places: [] },
]

/** No screen says where a company works, so the rules of a newly registered one count anywhere. */
export function attendanceRuleOf(company: Company, person: Person) {
  const rule = attendanceRules.find(({ id }) => id === fileOf(company, person).terms.attendanceid)
  return !rule || company.demo ? rule : { ...rule, wifi: [], places: rule.places.map(() => anywhere) }
}

export interface PayItem {
  name: string
  amount: number
}
/** What attendance, pay and contracts need to know of somebody. */
export interface Terms {
  hired: string
  /** The day on which the person was entered. Nothing is known of the days before it. */
  entered: string
  /** The day of leaving; empty while employed. */
  left: string
  /** An entry of the category 27. */
  natureid: number
  fixedwage: PayItem[]
  subsidy: PayItem[]
  /** Seniority is paid. */
  workage: boolean
  socialbase: number
  fundbase: number
  /** The day of the latest raise; empty if there was none. */
  raised: string
}

/** The wages are those of `day`. */
export function termsOf(company: Company, person: Person, day?: string): Terms {
  const file = fileOf(company, person)
  const { terms, leavedate, subsidyschemeids } = file
  const pay = payOf(company, file, day)
  return {
    hired: terms.employmentdate,
    entered: file.created.at.slice(0, 10),
    left: leavedate.slice(0, 10),
    natureid: terms.staffnatureid,
    fixedwage: wageItems.map(({ name }, i) => ({ name, amount: pay.wages[i] })),
    subsidy: subsidySchemes
      .filter(({ id }) => subsidyschemeids.includes(id))
      .map(({ name, amount }) => ({ name, amount })),
    workage: !!terms.workageruleid,
    socialbase: terms.socialsecuritybase,
    fundbase: terms.taxbase,
    raised: pay === file.adjustments[0] ? '' : pay.date,
  }
}

/** Personal matters are for the person, and for those who hold one of these rights. */
export function needOwnOr(company: Company, { me }: Ask, staffid: number, ...rights: string[]) {
  if (staffid !== me.id && !rights.some((right) => company.may(me, right))) throw new Refusal('没有权限')
}

/** The filter `DepartmentIds`: 0, or a department with all below it. */
export const isInAskedDepartment = (company: Company, ask: Ask, { departmentid }: Person) =>
  liesUnder(company.departments, departmentid, ask.int('DepartmentIds'))
