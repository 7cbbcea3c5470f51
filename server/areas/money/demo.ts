import type { Company } from '../../frame/company'
import { subjectLine, sum } from '../../frame/records'
import { demoHead, type Head, type State } from '../../frame/reviewed'
import type { Entry, Kind } from './entries'

const stateOf = (daysAgo: number): State =>
  daysAgo < 5 ? '未审核' : daysAgo % 6 === 0 ? '已驳回' : daysAgo % 11 === 0 ? '已作废' : '已审核'

/** Two months of entries in every state, one a day; the latest still wait for their review. */
export function demoEntries(company: Company, kind: Kind): (Entry & Head)[] {
  const isIncome = kind === 'income'
  const partners = isIncome ? company.customers : company.suppliers
  const subjects = company.subjects.rows.filter((row) => row.pid && (row.accounttype === 0) === isIncome)
  const days = Array.from({ length: 64 }, (_, i) => i).filter((i) => i % 3 > 0 === isIncome)
  return days.map((i) => {
    const amounts = i % 5 ? [[1280, 99.9, 35600, 420.5, 7.2][i % 5]] : [1234567.89, 300.1, 0.2]
    const total = sum(amounts)
    return {
      ...demoHead(company, isIncome ? 'SR' : 'ZC', i, {
        state: stateOf(i),
        brokerageid: (i % 4) + 1,
        createpersonid: 2,
        remarks: i % 4 ? '' : '按合同约定分两次付清，余款月底前到账。',
        ispc: i % 5 === 4,
      }),
      relationid: (i % partners.rows.length) + 1,
      detail: amounts.map((amount, line) =>
        subjectLine(company, subjects[(i + line) % subjects.length].id, amount, line ? '' : '货款'),
      ),
      accounts: [{ accountid: (i % 4) + 1, amount: i % 7 ? total : Math.floor(total * 0.8) }],
    }
  })
}
