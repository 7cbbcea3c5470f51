/*
 * Reads one payslip from the service and arranges its amounts into rows for display. Two tables,
 * floatTotals and withholdings, pair a label with the payslip field that holds the amount, and the
 * types, the rows and the withheld sum are derived from them. A caller first awaits readPayslip
 * and passes the result to rowsOf and withheldTotal. To show what lies behind a floating total, it
 * hands that row to entriesOf.
 */
import { orEmpty } from '@/util/empty'
import { sumMoney } from '@/util/numbers'
import { getRecord } from '@/util/request'

export interface PayslipItem {
  name: string
  amount: number
}
export interface FloatWageItem extends PayslipItem {
  /** "税前" or "税后". */
  taxtype: string
  /** "增" or "减". */
  calculationmethod: string
  note: string
}

/** The four totals that are sums of single items. */
const floatTotals = [
  { name: '税前补款', field: 'pretaxpay', taxtype: '税前', calculationmethod: '增' },
  { name: '税后补款', field: 'aftertaxpay', taxtype: '税后', calculationmethod: '增' },
  { name: '税前扣款', field: 'pretaxdebit', taxtype: '税前', calculationmethod: '减' },
  { name: '税后扣款', field: 'aftertaxdebit', taxtype: '税后', calculationmethod: '减' },
] as const
export const withholdings = [
  { name: '个税代扣', field: 'personaltax' },
  { name: '社保代扣', field: 'socialsecuritypersonal' },
  { name: '公积金代扣', field: 'accumulationfundpersonal' },
] as const
export type FloatTotal = (typeof floatTotals)[number]
export type Withholding = (typeof withholdings)[number]

/**
 * The last part of the union builds names such as "personaltaxadjust". withheldTotal reads those
 * fields by the same pattern, so a new withholding also needs its adjust field in the answer.
 */
type Amounts = FloatTotal['field'] | Withholding['field'] | `${Withholding['field']}adjust`
export interface Payslip extends Record<Amounts, number> {
  month: string
  staffname: string
  finalpaying: number
  total: number
  totaldebit: number
  workageamount: number
  fullattendamount: number
  fixedwage: PayslipItem[]
  subsidy: PayslipItem[]
  debit: PayslipItem[]
  floatwage: FloatWageItem[]
}

export const readPayslip = async (id: string) =>
  orEmpty(await getRecord<Payslip>('/api/hr/StaffManage/SalaryBenefits/Detail', { id }), {
    ...{ month: '', staffname: '' },
    ...{ fixedwage: [], subsidy: [], debit: [], floatwage: [] },
  })

/** The sum of the withholdings. It includes adjustments, which are in no row. */
export const withheldTotal = (payslip: Payslip) =>
  sumMoney(withholdings.flatMap(({ field }) => [payslip[field], payslip[`${field}adjust`]]))

/**
 * Both marks must match, so an entry marked 税前 and 减 counts towards pretaxdebit and not towards
 * pretaxpay.
 */
export const entriesOf = ({ floatwage }: Payslip, { taxtype, calculationmethod }: FloatTotal) =>
  floatwage.filter((entry) => entry.taxtype === taxtype && entry.calculationmethod === calculationmethod)

/** The rows of a payslip by card. `behind` has the rows that make up each of the three totals. */
export function rowsOf(payslip: Payslip) {
  // Copies the table row and adds the amount. The field and marks stay on it, which lets a
  // floating row be passed on to entriesOf.
  const withAmount = <Row extends FloatTotal | Withholding>(row: Row) => ({ ...row, amount: payslip[row.field] })
  const pay = [...payslip.fixedwage, { name: '工龄奖', amount: payslip.workageamount }, ...payslip.subsidy]
  const floating = floatTotals.map(withAmount)
  const bonus = { name: '全勤奖', amount: payslip.fullattendamount }
  const withheld = withholdings.map(withAmount)
  // The slices depend on the order of floatTotals: its first two entries are additions, the last
  // two deductions. Reordering that table would put amounts under the wrong total.
  const behind: Record<string, PayslipItem[]> = {
    工资合计: [...pay, ...floating.slice(0, 2), bonus],
    工资扣款: [...floating.slice(2), ...payslip.debit],
    代扣缴费: withheld,
  }
  // The full attendance bonus and the debits appear both in the attendance card and in `behind`,
  // so adding up the two would count them twice.
  return { pay, floating, attendance: [bonus, ...payslip.debit], withheld, behind }
}
