import { Refusal, type Ask, type Company, type Person } from '../frame/company'

export interface AttendanceRule {
  id: number
  name: string
  shifts: [start: string, end: string][]
  wifi: { name: string; mac: string }[]
  /** `radius` is in metres. */
  places: { name: string; lat: number; lng: number; radius: number }[]
}
const office = { name: '杭州市西湖区文三路478号', lat: 30.27815, lng: 120.12566, radius: 300 }
const officeWifi = { name: '晨光办公室', mac: 'A4:56:02:7C:1E:10' }
export const attendanceRules: AttendanceRule[] = [
  { id: 1, name: '标准班', shifts: [['09:00', '18:00']], wifi: [officeWifi], places: [office] },
  {
    id: 2,
    name: '仓库两段班',
    shifts: [
      ['08:30', '12:00'],
      ['13:00', '17:30'],
    ],
    wifi: [{ name: '晨光仓库', mac: 'A4:56:02:7C:1E:20' }],
    places: [office],
  },
  // counts anywhere on earth, so that whoever tries the demo can clock in
  { id: 3, name: '管理岗（不限地点）', shifts: [['09:00', '18:00']], wifi: [], places: [{ ...office, radius: 21e6 }] },
  { id: 4, name: '电脑打卡', shifts: [['09:00', '18:00']], wifi: [], places: [] },
]

export interface PayItem {
  name: string
  amount: number
}
/** What attendance, pay and contracts need to know of somebody. */
export interface Terms {
  hired: string
  /** The day of leaving; empty while employed. */
  left: string
  /** An entry of the category 27. */
  natureid: number
  /** 0: nobody counts this person's attendance. */
  attendanceid: number
  fixedwage: PayItem[]
  subsidy: PayItem[]
  socialbase: number
  fundbase: number
  /** The day of the latest raise. */
  raised: string
}

const wages: [position: RegExp, base: number, post: number][] = [
  [/总经理/, 12000, 6000],
  [/经理/, 7500, 3500],
  [/主管|会计/, 6000, 2200],
  [/./, 4200, 1300],
]
export function termsOf(company: Company, { id, position, departmentid, isadmin }: Person): Terms {
  const [, base, post] = wages.find(([known]) => known.test(position || '员工'))!
  const department = company.departments.rows.find((row) => row.id === departmentid)?.name ?? ''
  const ago = (days: number) => company.today(company.demo ? -days : 0)
  return {
    hired: ago(Math.max(2200 - id * 170, 160)),
    left: '',
    natureid: id === 12 ? 2 : 1,
    attendanceid: isadmin ? 3 : id === 12 ? 4 : department.includes('仓储') ? 2 : 1,
    fixedwage: [
      { name: '基本工资', amount: base },
      { name: '岗位工资', amount: post },
    ],
    subsidy: [
      { name: '餐补', amount: 400 },
      ...(department.includes('销售') ? [{ name: '交通补贴', amount: 300 }] : []),
    ],
    socialbase: Math.max(base, 4812),
    fundbase: base,
    raised: ago(70 + (id % 6) * 15),
  }
}

/** Personal matters are for the person, and for those who hold one of these rights. */
export function needOwnOr(company: Company, { me }: Ask, staffid: number, ...rights: string[]) {
  if (staffid !== me.id && !rights.some((right) => company.may(me, right))) throw new Refusal('没有权限')
}

/** The filter `DepartmentIds`: 0, or a department with all below it. */
export const isInAskedDepartment = (company: Company, ask: Ask, { departmentid }: Person) =>
  !ask.int('DepartmentIds') || company.pathOf(departmentid).split(',').includes(ask.text('DepartmentIds'))
