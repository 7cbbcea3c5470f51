/*
 * Works out a person's payslip for a period, and the totals over many payslips. `computePayslip`
 * gathers the terms, the attendance counts and the floating items, then derives pay, debits,
 * contributions and tax in that order, as each step rests on the ones before. Nothing is stored
 * here, and the `Payslip` type follows from what the function answers, so a field changed there
 * changes for its users too.
 */
import dayjs from 'dayjs'
import { termsOf, type Terms } from '../../data/employment'
import type { Company, Person } from '../../frame/company'
import { sum, within } from '../../frame/records'

export interface Period {
  month: string
  start: string
  end: string
  designatedperiod: boolean
}
/**
 * `start` and `end` matter only for a designated period. Otherwise the calendar month counts:
 * 2024-02 runs from 2024-02-01 to 2024-02-29.
 */
export const daysOf = ({ month, start, end, designatedperiod }: Period) =>
  designatedperiod
    ? { from: start, to: end }
    : { from: `${month}-01`, to: dayjs(month).endOf('month').format('YYYY-MM-DD') }

interface Counts {
  latenum: number
  leaveearlynum: number
  leavenum: number
  missingcardnum: number
  lackattendnum: number
}
/**
 * A percentage rounded to two decimals: 7 percent of 1234.56 is 8641.92 before rounding, then
 * 8642, then 86.42. Calls with 100 percent use it for the rounding alone.
 */
const share = (base: number, percent: number) => Math.round(base * percent) / 100
const amounts = (items: { amount: number }[]) => items.map(({ amount }) => amount)

/** The monthly table, above the 5000 that are free. */
const incomeTax = (income: number) =>
  Math.max(
    0,
    ...[
      [3, 0],
      [10, 210],
      [20, 1410],
      [25, 2660],
    ].map(([percent, less]) => sum([share(income - 5000, percent), -less])),
  )

/** What comes and goes month by month in the demo: commission for those who sell, now and then a refund or a loss. */
function demoFloatWages({ id, position }: Person, month: string) {
  // `month()` counts from 0, so person 6 has turn 8 in March: overtime and the phone refund
  // appear, and a seller's commission is 1200 + 1 * 235 = 1435. The same person and month give the
  // same items at each recomputing.
  const turn = id + dayjs(month).month()
  const all: [when: boolean, taxtype: string, calculationmethod: string, name: string, amount: number, note: string][] =
    [
      [position.includes('销售'), '税前', '增', '销售提成', 1200 + (turn % 7) * 235, '按当月回款计提'],
      [turn % 4 === 0, '税前', '增', '加班费', 360, '周末盘点加班一天'],
      [turn % 4 === 0, '税后', '增', '话费报销', 100, '凭票报销'],
      [turn % 11 === 0, '税前', '减', '物品赔偿', 80, '门禁卡遗失补办'],
      [turn % 9 === 0, '税后', '减', '宿舍水电费', 126.5, '代扣代缴'],
    ]
  return all
    .filter(([when]) => when)
    .map(([, taxtype, calculationmethod, name, amount, note]) => ({ taxtype, calculationmethod, name, amount, note }))
}

type FloatWage = ReturnType<typeof demoFloatWages>[number]

/** Of the period's weekdays, the part that lies before the hiring or after the leaving. */
function partAway({ from, to }: ReturnType<typeof daysOf>, { hired, left }: Terms) {
  // The 1 added makes both end days count. Sunday is 0 and Saturday 6, so the remainder by 6 drops
  // both.
  const weekdays = Array.from({ length: dayjs(to).diff(from, 'day') + 1 }, (_, i) => dayjs(from).add(i, 'day'))
    .filter((day) => day.day() % 6)
    .map((day) => day.format('YYYY-MM-DD'))
  // With 11 of 22 weekdays before the hiring this is 0.5. A period without weekdays gives 0
  // instead of dividing 0 by 0.
  return weekdays.filter((day) => !within(day, hired, left)).length / (weekdays.length || 1)
}

export type Payslip = ReturnType<typeof computePayslip>
export function computePayslip(company: Company, person: Person, period: Period, { taxed }: { taxed: boolean }) {
  const days = daysOf(period)
  const terms = termsOf(company, person, days.to)
  const { fixedwage, subsidy, socialbase, fundbase, hired, entered } = terms
  const monthly = sum(amounts([...fixedwage, ...subsidy]))
  const counts = company.call<Counts>(person, 'CALL hr/Attendance/Counts', { staffid: person.id, ...days })
  // The daily rate comes from the fixed wage without subsidies: 4350 gives 200 a day, so a day of
  // leave costs 100 and a day of missed attendance 200.
  const daily = sum(amounts(fixedwage)) / 21.75
  // Lines of 0 are dropped, as are all lines when there is no monthly pay. The full attendance
  // bonus depends on this, since it looks at whether the list is empty.
  const debit = [
    { name: '未在职天数扣款', amount: share(monthly * partAway(days, terms), 100) },
    { name: '迟到早退扣款', amount: (counts.latenum + counts.leaveearlynum) * 20 },
    { name: '缺卡扣款', amount: counts.missingcardnum * 30 },
    { name: '请假扣款', amount: share(daily * counts.leavenum, 50) },
    { name: '缺勤扣款', amount: share(daily * counts.lackattendnum, 100) },
  ].filter(({ amount }) => amount && monthly)

  const floatwage = [
    ...(company.demo && entered < days.from ? demoFloatWages(person, period.month) : []),
    ...company.call<FloatWage[]>(person, 'CALL apv/FloatWages', { staffid: person.id, ...days }),
  ]
  // The names on the left follow the order of the kinds on the right, so both must be changed
  // together.
  const [pretaxpay, aftertaxpay, pretaxdebit, aftertaxdebit] = ['税前增', '税后增', '税前减', '税后减'].map((kind) =>
    sum(amounts(floatwage.filter((item) => item.taxtype + item.calculationmethod === kind))),
  )
  // Only full years count: 3 years and 11 months give 150. A hiring after the period's end gives
  // 0, not a negative amount.
  const workageamount = terms.workage ? Math.max(dayjs(days.to).diff(hired, 'year'), 0) * 50 : 0
  const fullattendamount = monthly && !debit.length ? 200 : 0
  const total = sum([monthly, workageamount, pretaxpay, aftertaxpay, fullattendamount])
  const totaldebit = sum([...amounts(debit), pretaxdebit, aftertaxdebit])

  const socialsecuritypersonal = share(socialbase, 10.5)
  const accumulationfundpersonal = share(fundbase, 7)
  const beforeTax = sum([total, -totaldebit, -socialsecuritypersonal, -accumulationfundpersonal])
  // Pay and debits marked as after tax are part of `beforeTax`, so they are taken out again for
  // the tax. The highest bracket result is the tax: an income of 10000 gives 150, 290, -410 and
  // -1410, hence 290.
  const personaltax = taxed ? incomeTax(beforeTax - aftertaxpay + aftertaxdebit) : 0
  // The wage and subsidy lists are cloned so that the payslip shares no objects with the person's
  // terms, and a change to one does not reach the other.
  return {
    ...{ staffname: person.name, month: period.month, total, totaldebit, finalpaying: sum([beforeTax, -personaltax]) },
    ...structuredClone({ fixedwage, subsidy }),
    ...{ debit, floatwage, workageamount, fullattendamount, pretaxpay, aftertaxpay, pretaxdebit, aftertaxdebit },
    ...{ personaltax, socialsecuritypersonal, accumulationfundpersonal },
    ...{ personaltaxadjust: 0, socialsecuritypersonaladjust: 0, accumulationfundpersonaladjust: 0 },
    socialsecuritycompany: share(socialbase, 25.7),
    accumulationfundcompany: share(fundbase, 7),
  }
}

export function totalsOf(payslips: Payslip[]) {
  const all = (key: keyof Payslip) => sum(payslips.map((payslip) => payslip[key]))
  return {
    totalpay: all('total'),
    totaldebit: all('totaldebit'),
    finalpaying: all('finalpaying'),
    personaltax: all('personaltax'),
    sspersonal: all('socialsecuritypersonal'),
    sscompany: all('socialsecuritycompany'),
    afpersonal: all('accumulationfundpersonal'),
    afcompany: all('accumulationfundcompany'),
  }
}
