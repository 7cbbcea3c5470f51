/*
 * Answers the requests that read payroll: lists of sheets, the payslips of one sheet, a single
 * payslip, and a person's own pay. Each route first checks a right or ownership, or looks only at
 * the asker's own payslips, and then takes its data from payslipsOf, which works out a sheet's
 * payslips when they are first read and keeps them on the sheet. The pay and contribution pages
 * share their filters and differ in the right they need and the columns they show. No route here
 * changes a sheet's state.
 */
import dayjs from 'dayjs'
import { isInAskedDepartment, needOwnOr, termsOf } from '../../data/employment'
import { isAsked } from '../../frame/checks'
import { paged, Refusal, type Area, type Ask, type Company } from '../../frame/company'
import { nameIn } from '../../frame/lookups'
import { sum } from '../../frame/records'
import { totalsOf } from './payslip'
import { payslipsPerSheet, state, stateNames, type Sheets } from './sheets'

/** What the owner of a payslip is told of its sheet, by the sheet's state. */
const payslipStates = ['预估', '待审批', '待发放', '预估', '已发放', '已发放']

/** Sheets, payslips and contributions as they are read. */
export function views(company: Company, { table, newestFirst, payslipsOf }: Sheets): Area['routes'] {
  // Status as it is asked for lies one above the stored state, so state 0 is asked for as 1 and
  // state 4 as 5.
  function sheetList(ask: Ask, right: string, count: 'num' | 'withheldnum') {
    ask.need(right)
    const { rows, total } = paged(
      newestFirst().filter(
        ({ month, stateid }) => isAsked(ask, 'Year', dayjs(month).year()) && isAsked(ask, 'Status', stateid + 1),
      ),
      ask,
    )
    // The payslips are counted after paging, so that those of the other sheets needn't be worked
    // out for this answer.
    return {
      total,
      rows: rows.map((sheet) => ({
        id: sheet.id,
        month: sheet.month,
        state: nameIn(stateNames, sheet.stateid),
        [count]: payslipsOf(sheet).length,
      })),
    }
  }
  // Returns everything that passes the filters, unpaged, because the callers total over it before
  // they cut out a page.
  function askedPayslips(ask: Ask, right: string) {
    ask.need(right)
    return payslipsOf(table.get(ask.int('id'))).filter(({ staffid }) => {
      const person = company.people.get(staffid)
      return (
        isInAskedDepartment(company, ask, person) && isAsked(ask, 'StaffNatureId', termsOf(company, person).natureid)
      )
    })
  }
  // Goes through the sheets from the newest, and gives each payslip the state of its sheet, which
  // the payslip itself lacks. The callers need it to name the state or to pick what has been paid.
  const payslipsFor = (owner: number) =>
    newestFirst().flatMap((sheet) =>
      payslipsOf(sheet)
        .filter(({ staffid }) => staffid === owner)
        .map(({ id, month, total, finalpaying }) => ({ id, month, total, finalpaying, stateid: sheet.stateid })),
    )

  return {
    'POST HR/StaffManage/SalaryBenefits/list': (ask) => sheetList(ask, '人事.薪酬福利.查看', 'num'),
    'POST HR/StaffManage/AccumulationFund/list': (ask) => sheetList(ask, '人事.社保公积金.查看', 'withheldnum'),
    'POST hr/StaffManage/SalaryBenefits/Payrolls': (ask) => {
      const payslips = askedPayslips(ask, '人事.薪酬福利.查看')
      const rows = payslips.map(({ id, staffname, total, finalpaying }) => ({ id, staffname, total, finalpaying }))
      return { ...paged(rows, ask), ...totalsOf(payslips), stateid: table.get(ask.int('id')).stateid }
    },
    'POST hr/StaffManage/AccumulationFund/Payrolls': (ask) => {
      const payslips = askedPayslips(ask, '人事.社保公积金.查看')
      const rows = payslips.map((payslip) => ({
        id: payslip.id,
        staffname: payslip.staffname,
        personaltax: payslip.personaltax,
        socialsecuritypersonal: payslip.socialsecuritypersonal,
        socialsecuritycompany: payslip.socialsecuritycompany,
        accumulationfundpersonal: payslip.accumulationfundpersonal,
        accumulationfundcompany: payslip.accumulationfundcompany,
      }))
      const { personaltax, sspersonal, sscompany, afpersonal, afcompany } = totalsOf(payslips)
      return { ...paged(rows, ask), totalcount: rows.length, personaltax, sspersonal, sscompany, afpersonal, afcompany }
    },
    'GET hr/StaffManage/SalaryBenefits/Detail': (ask) => {
      // The id is taken apart as payslipId put it together: 300012 is sheet 3 and staff id 12. The
      // owner is thus known, and the right checked, before the sheet is read.
      const id = ask.int('id')
      needOwnOr(company, ask, id % payslipsPerSheet, '人事.薪酬福利.查看')
      const payslip = payslipsOf(table.get(Math.floor(id / payslipsPerSheet))).find((other) => other.id === id)
      if (!payslip) throw new Refusal('工资条不存在')
      return payslip
    },
    'POST hr/my/wage/list': (ask) =>
      paged(
        payslipsFor(ask.me.id).map(({ stateid, ...row }) => ({ ...row, state: payslipStates[stateid] })),
        ask,
      ),
    'GET hr/my/wage/getStaffWage': (ask) => {
      const staffid = ask.int('StaffId') || ask.me.id
      needOwnOr(company, ask, staffid, '人事.薪酬福利.查看', '人事.员工档案.查看')
      const { fixedwage, raised } = termsOf(company, company.people.get(staffid))
      const year = company.today().slice(0, 4)
      // Both paid and closed sheets count, as their states are 4 and 5. The year is that of the
      // payslip's month, not of the payday, so December's pay counts for the old year though it
      // goes out in January.
      const paid = payslipsFor(staffid).filter(({ month, stateid }) => month.startsWith(year) && stateid >= state.paid)
      return {
        salary: sum(fixedwage.map(({ amount }) => amount)),
        latelydate: raised,
        interval: raised ? dayjs(company.today()).diff(raised, 'month') : 0,
        totalamount: sum(paid.map(({ total }) => total)),
      }
    },
  }
}
