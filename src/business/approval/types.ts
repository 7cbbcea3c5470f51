import type { GlyphName, tileColours } from '@/components/display/glyphs'

export const sections = ['人事', '财务', '其他'] as const
type Type = [name: string, section: (typeof sections)[number], icon: GlyphName, colour: keyof typeof tileColours]

/** The types that have a form, in the hub's order. A code names the type's two pages and its calls. */
const table = {
  leave: ['请假申请', '人事', 'apply-leave', 'orange'],
  businesstrip: ['出差申请', '人事', 'apply-business-trip', 'purple'],
  recruitment: ['招聘申请', '人事', 'apply-recruitment', 'pink'],
  departure: ['离职申请', '人事', 'apply-departure', 'grey'],
  staffadjus: ['员工调整', '人事', 'apply-adjust', 'blue'],
  wageadjus: ['薪资调整', '人事', 'apply-salary', 'red'],
  floatwageadjus: ['浮动工资申请', '人事', 'apply-salary', 'yellow'],
  employed: ['转正申请', '人事', 'apply-employed', 'teal'],
  unbind: ['解绑申请', '人事', 'apply-unbind', 'green'],
  expensereimb: ['费用报销', '财务', 'apply-party-building', 'blue'],
  businesstripreimb: ['差旅报销', '财务', 'apply-business-travel', 'teal'],
  loan: ['借款申请', '财务', 'apply-loan', 'red'],
  payment: ['付款申请', '财务', 'apply-payment-request', 'green'],
  invoice: ['票据申请', '财务', 'apply-invoice', 'orange'],
  general: ['通用审批', '其他', 'apply-free-flow', 'purple'],
  officegoods: ['物品领用申请', '其他', 'apply-office-recipients', 'yellow'],
  procurement: ['采购申请', '其他', 'apply-procurement', 'red'],
  discount: ['优惠申请', '其他', 'apply-discount', 'orange'],
} satisfies Record<string, Type>

export type TypeCode = keyof typeof table
export const approvalTypes = Object.entries(table).map(([code, [name, section, icon, colour]]) => ({
  code: code as TypeCode,
  name,
  section,
  icon,
  colour,
}))
export const typeOf = (code: string) => approvalTypes.find((type) => type.code === code)
/** As the service knows the type. */
export const typeName = (code: TypeCode) => table[code][0]

export const formPage = (code: TypeCode) => `/pages/apv/create/${code}/${code}`
/** Undefined for an unknown code. An appeal has its detail page here, but its form is in the attendance area. */
export const detailPage = (code: string) =>
  typeOf(code) || code === 'attendabnormal' ? `/pages/apv/detail/${code}/${code}` : undefined

/** The name of a line. Only the second one and those after it have a number: "明细", "明细1". */
export const lineName = (word: string) => (index: number) => (index ? word + index : word)

/** The kind of invoice that names the receiver's bank and registration. */
export const invoiceWithBank = 2
