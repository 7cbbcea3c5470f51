import type { MakeArea } from '../../frame/company'
import { totalsOf } from './payslip'
import { paidText, payslipReminder, run } from './run'
import { makeSheets, payday, payslipId, state, stateNames } from './sheets'
import { views } from './views'

/** Who pays out the demo's wages. */
const payrollClerk = 9

/** The monthly payroll, with its payslips and its contributions. */
const payroll: MakeArea = (company) => {
  const sheets = makeSheets(company)
  return {
    messages: ({ id }) =>
      sheets
        .newestFirst()
        .filter(({ stateid }) => stateid === state.paid)
        .slice(0, 3)
        .map((sheet) => ({
          ...{ type: payslipReminder, relationid: payslipId(sheet, id), remarks: paidText(sheet) },
          ...{ createpersonid: payrollClerk, time: `${payday(sheet.month)} 16:40` },
        })),
    lookups: { enumerations: { 'HR.HRSalaryBenefitsState': stateNames } },
    routes: {
      ...run(company, sheets),
      ...views(company, sheets),
      /** For the demo's books: what the latest sheets have cost, and when they were paid. */
      'CALL hr/Payroll/Paid': ({ int }) =>
        sheets
          .newestFirst()
          .filter(({ stateid }) => stateid === state.paid)
          .slice(0, int('months'))
          .map((sheet) => ({ month: sheet.month, day: payday(sheet.month), ...totalsOf(sheets.payslipsOf(sheet)) })),
    },
  }
}
export default payroll
