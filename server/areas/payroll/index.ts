import type { MakeArea } from '../../frame/company'
import { run } from './run'
import { makeSheets, stateNames } from './sheets'
import { views } from './views'

/** The monthly payroll, with its payslips and its contributions. */
const payroll: MakeArea = (company) => {
  const sheets = makeSheets(company)
  return {
    lookups: { enumerations: { 'HR.HRSalaryBenefitsState': stateNames } },
    routes: { ...run(company, sheets), ...views(company, sheets) },
  }
}
export default payroll
