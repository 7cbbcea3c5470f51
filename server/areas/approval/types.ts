import { Refusal, type Company, type Person } from '../../frame/company'

/** Code, name and icon, in the order of the service's enumeration: the payroll is its number 18. */
const rows = [
  ['leave', '请假申请', 'apply-leave'],
  ['businesstrip', '出差申请', 'apply-business-trip'],
  ['recruitment', '招聘申请', 'apply-recruitment'],
  ['departure', '离职申请', 'apply-departure'],
  ['staffadjus', '员工调整', 'apply-adjust'],
  ['wageadjus', '薪资调整', 'apply-salary'],
  ['floatwageadjus', '浮动工资申请', 'apply-salary'],
  ['employed', '转正申请', 'apply-employed'],
  ['unbind', '解绑申请', 'apply-unbind'],
  ['expensereimb', '费用报销', 'apply-party-building'],
  ['businesstripreimb', '差旅报销', 'apply-business-travel'],
  ['loan', '借款申请', 'apply-loan'],
  ['payment', '付款申请', 'apply-payment-request'],
  ['invoice', '票据申请', 'apply-invoice'],
  ['general', '通用审批', 'apply-free-flow'],
  ['officegoods', '物品领用申请', 'apply-office-recipients'],
  ['procurement', '采购申请', 'apply-procurement'],
  ['salarybenefits', '薪酬审批', 'apply-salary'],
  ['discount', '优惠申请', 'apply-discount'],
  ['attendabnormal', '补卡申诉', 'apply-attendance'],
] as const

export type Code = (typeof rows)[number][0]
/** The types that have a form of their own; other areas start the other two. */
export type FormCode = Exclude<Code, 'salarybenefits' | 'attendabnormal'>
export const types = rows.map(([code, name, icon], i) => ({ id: i + 1, code, name, icon }))

/** By its code, its name or its number. */
export function typeOf(key: string) {
  const type = types.find(({ id, code, name }) => [String(id), code, name].includes(key))
  if (!type) throw new Refusal('审批类型不存在')
  return type
}

const managing = ['人事审批管理', '财务审批管理', '其它审批管理']
/** Managers decide requests, and may file them for others. */
const isManager = (company: Company, person: Person) =>
  /经理|主管/.test(person.position) || managing.some((right) => company.may(person, right))

const forManagers: Code[] = ['recruitment', 'staffadjus']
export const mayFile = (company: Company, person: Person, code: Code) =>
  company.may(person, '审批') && (!forManagers.includes(code) || isManager(company, person))

/** All but that person, unless there is nobody else. */
export function besides(id: number, people: Person[]) {
  const others = people.filter((person) => person.id !== id)
  return others.length ? others : people
}
/** Who may decide for that applicant. */
export const approversOf = (company: Company, applyid: number) =>
  besides(
    applyid,
    company.people.rows.filter((person) => isManager(company, person)),
  )
export const payRight = '人事.薪酬设置.查看薪酬计划'
/** For whom that user may file such a request. One to adjust the pay shows the present one. */
export const applicantsOf = (company: Company, me: Person, code?: Code) =>
  isManager(company, me) && (code !== 'wageadjus' || company.may(me, payRight)) ? company.people.rows : [me]

export const asCandidate = ({ departments }: Company, { id, name, departmentid }: Person) => ({
  id,
  name,
  department: departments.rows.find((row) => row.id === departmentid)?.name ?? '',
})
