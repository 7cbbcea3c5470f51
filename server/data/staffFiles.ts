/*
 * Keeps a personnel file for each person: details, terms, lists, pay and a log of changes. fileOf
 * makes the file when it is first asked for and then hands out the same object, so a change made
 * to it is seen by everyone who asks later. Demo people get an invented but repeatable history
 * computed from their id, laid over a blank file; others start blank. payOf finds the wages of a
 * day and relies on the adjustments being in order of date.
 */
import dayjs from 'dayjs'
import type { Company, Person } from '../frame/company'
import { moduleNames, wageTemplates } from './staffSettings'

export type SubRecord = Record<string, string | number>
/**
 * The names also form the keys of `lists` in a staff file, so a name added here must get an empty
 * list in blankFile too.
 */
export const subLists = ['staffcontacts', 'staffeducation', 'staffworkhistory', 'stafftraining', 'staffqc'] as const

/** What employees may change themselves, beside their name, sex, e-mail address and work telephone. */
const blankDetails = {
  ...{
    certificatetype: '身份证',
    certificatenumber: '',
    birthdate: '',
    nationalityid: 0,
    nativeplace: '',
    address: '',
  },
  ...{ ethnicgroup: '', politicalstatus: '', maritalstatus: '', stateoffertility: '' },
  ...{ education: '', graduateinstitutions: '', major: '', accountnature: '' },
  ...{ openingbank: '', bankaccount: '', ssn: '', provident: '' },
  ...{ disease: '否', disability: '否', industrialinjury: '否', industrialinjurylevel: 0 },
}

/** What only personnel changes. */
const blankTerms = (day: string) => ({
  ...{ employmentdate: day, regulardate: '', staffnatureid: 1, roleid: 1, superiorid: 0, attendanceid: 1 },
  ...{ dailywagesruleid: 0, workageruleid: 0, taxcalculation: false, isopen: true, lockedit: false },
  ...{ socialsecurityschemeid: 0, socialsecuritybase: 0, taxbase: 0, benefiestime: '' },
})

export interface Adjustment {
  id: number
  /**
   * Written YYYY-MM-DD, because payOf compares dates as text; a day without its leading zero would
   * sort wrongly.
   */
  date: string
  /** In the order of the wage items. */
  wages: number[]
}

/** What personnel keeps of a person, beside what the whole company knows. */
export interface StaffFile {
  /**
   * The type follows from the blank values, so a field added there becomes part of every file.
   */
  details: typeof blankDetails
  terms: ReturnType<typeof blankTerms>
  lists: Record<(typeof subLists)[number], SubRecord[]>
  subsidyschemeids: number[]
  modules: { moduleid: number; modulename: string; isuse: boolean }[]
  /** Oldest first; the first is the pay at hiring. */
  adjustments: Adjustment[]
  /** The person has signed in. */
  active: boolean
  islock: boolean
  /** Empty while employed. */
  leavedate: string
  /** Newest first. */
  log: { date: string; typename: string; ovalue: string; cvalue: string }[]
  /**
   * `at` must begin with the day as YYYY-MM-DD: termsOf takes its first ten characters as the day
   * of entry.
   */
  created: { by: number; at: string }
  updated?: { by: number; at: string }
}

/**
 * Builds new objects on each call, so that switching a module off for one person leaves the others
 * alone.
 */
export const allModules = () => moduleNames.map((modulename, i) => ({ moduleid: i + 1, modulename, isuse: true }))

/**
 * A file for today carries the current time, one for another day 09:30. The first adjustment is
 * there from the start with zero wages, since payOf falls back on it for days before any
 * adjustment.
 */
export function blankFile(company: Company, by: number, day = company.today()): StaffFile {
  const at = day === company.today() ? company.time() : `${day} 09:30`
  return {
    details: { ...blankDetails },
    terms: blankTerms(day),
    lists: { staffcontacts: [], staffeducation: [], staffworkhistory: [], stafftraining: [], staffqc: [] },
    subsidyschemeids: [],
    modules: allModules(),
    adjustments: [{ id: 1, date: day, wages: [0, 0] }],
    ...{ active: false, islock: false, leavedate: '' },
    log: [{ date: at, typename: '入职', ovalue: '', cvalue: day }],
    created: { by, at },
  }
}

const homes = ['浙江杭州', '安徽合肥', '江西南昌', '浙江绍兴', '江苏南通']
const studies = [
  ['本科', '浙江桂屏大学', '工商管理'],
  ['本科', '浙江蕙江大学', '会计学'],
  ['大专', '杭州芦塘技术学院', '市场营销'],
]
/**
 * Tested against the department's name, first match first: 华东销售组 contains 销售 and gets role 3.
 * Without a match the role is 1.
 */
const roleByDepartment: [RegExp, number][] = [
  [/总经办/, 6],
  [/财务/, 2],
  [/销售/, 3],
  [/仓储/, 4],
  [/人事/, 5],
]
/**
 * The order matters: 总经理 also contains 经理, so it has to be tested first. The last pattern takes
 * whatever is left, and the index counts the wage templates from the end.
 */
const templateByPosition = [/总经理/, /经理/, /主管|会计/, /./]

/** The file of somebody who has been with the demo company for a while. */
function demoFile(company: Company, { id, name, position, departmentid, isadmin }: Person): StaffFile {
  const department = company.departments.rows.find((row) => row.id === departmentid)?.name ?? ''
  // Person 1 was hired 2030 days ago, and from person 12 on it is 160 days. The raise below lies
  // at most 145 days back, so it always comes after the hiring.
  const hired = company.today(-Math.max(2200 - id * 170, 160))
  const raised = company.today(-70 - (id % 6) * 15)
  const { wages } = wageTemplates.toReversed()[templateByPosition.findIndex((known) => known.test(position || '员工'))]
  // Only the first wage item was raised, by 400; the others were the same before.
  const before = wages.map((amount, i) => (i ? amount : amount - 400))
  const [education, school, major] = studies[(id - 1) % studies.length]
  // Gives years from 1979 to 1998; person 3 gets 1988. Marital status and the school years are
  // derived from it.
  const born = 1979 + ((id * 3) % 20)
  const birthdate = dayjs(`${born}-01-01`)
    .add((id * 47) % 360, 'day')
    .format('YYYY-MM-DD')
  const regulardate = dayjs(hired)
    .add(id === 12 ? 6 : 3, 'month')
    .format('YYYY-MM-DD')
  const serial = String(id).padStart(4, '0')
  // Person 9 enters the files of the others, but the administrator's file and that of person 9 are
  // entered by person 1.
  const file = blankFile(company, id === 9 || isadmin ? 1 : 9, hired)

  Object.assign(file.details, {
    ...{ birthdate, certificatenumber: `000000${birthdate.replaceAll('-', '')}${serial}`, nationalityid: 1 },
    ...{ nativeplace: homes[id % homes.length], address: `杭州市西湖区桂屏路${id * 17}号`, ethnicgroup: '汉族' },
    ...{
      politicalstatus: '群众',
      maritalstatus: born < 1994 ? '已婚' : '未婚',
      stateoffertility: born < 1990 ? '是' : '否',
    },
    ...{ education, graduateinstitutions: school, major, accountnature: '本地城镇' },
    ...{
      openingbank: '杭州银行文三支行',
      bankaccount: `600000000000${serial}`,
      ssn: `3301${serial}`,
      provident: `1057${serial}`,
    },
  })
  // An administrator has no superior, stored as 0. The others report to person 1 unless the table
  // names somebody else, as it does for 5, who reports to 3.
  Object.assign(file.terms, {
    regulardate,
    staffnatureid: id === 12 ? 2 : 1,
    roleid: roleByDepartment.find(([known]) => known.test(department))?.[1] ?? 1,
    superiorid: isadmin ? 0 : ({ 4: 3, 5: 3, 6: 3, 12: 3, 8: 7, 10: 2, 11: 9 }[id] ?? 1),
    attendanceid: isadmin ? 3 : id === 12 ? 4 : department.includes('仓储') ? 2 : 1,
    ...{ dailywagesruleid: 1, workageruleid: 1, taxcalculation: true, socialsecurityschemeid: 1 },
    ...{ socialsecuritybase: Math.max(wages[0], 4812), taxbase: wages[0], benefiestime: `${hired.slice(0, 7)}-01` },
  })
  file.lists.staffcontacts.push({
    id: 1,
    name: `${/^\w/.test(name) ? '陈' : name[0]}志明`,
    tel: `1380000${9000 + id}`,
    relationship: '父亲',
    address: file.details.nativeplace,
  })
  file.lists.staffeducation.push({
    id: 1,
    school,
    major,
    education,
    stareducation: `${born + 18}-09-01`,
    endeducation: `${born + 22}-06-30`,
  })
  // Put in front because the log runs newest first; the entry for the hiring stays behind it.
  file.log.unshift({
    date: `${raised} 10:00`,
    typename: '基本工资',
    ovalue: String(before[0]),
    cvalue: String(wages[0]),
  })
  // Replaces the zero-wage adjustment of the blank file with the pay at hiring and the raise,
  // oldest first. A day before the raise therefore yields the lower pay.
  return {
    ...file,
    active: true,
    subsidyschemeids: department.includes('销售') ? [1, 2] : [1],
    adjustments: [
      { id: 1, date: hired, wages: before },
      { id: 2, date: raised, wages },
    ],
  }
}

/** Who was hired through the service has a file from that moment; the others get theirs when it is first asked for. */
export const staffFiles = new WeakMap<Person, StaffFile>()
export function fileOf(company: Company, person: Person) {
  // The key is the person object itself, not the id, so a copy of a person would get a separate
  // file. Outside the demo, a file made here counts today as the day of hiring and entry, and the
  // person as the one who entered it.
  if (!staffFiles.has(person))
    staffFiles.set(person, company.demo ? demoFile(company, person) : blankFile(company, person.id))
  return staffFiles.get(person)!
}

/** The latest adjustment that has taken effect by that day. */
export const payOf = (company: Company, { adjustments }: StaffFile, day = company.today()) =>
  adjustments.findLast(({ date }) => date <= day) ?? adjustments[0]
