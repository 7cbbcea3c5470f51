/*
 * Takes a monthly pay sheet from its making through computing and approval to payment. `inState`
 * guards the steps that change an existing sheet, while `sheets` does the computing and
 * `figuresOf` sums the payslips for the approver. The approval itself runs behind `CALL apv/Start`
 * and comes back through `CALL hr/Payroll/Decided`, which finds the sheet by the `approvalid`
 * stored at the start.
 */
import dayjs from 'dayjs'
import { refuseIf } from '../../frame/checks'
import type { Area, Ask, Company } from '../../frame/company'
import { sum } from '../../frame/records'
import { totalsOf, type Period } from './payslip'
import { state, type Sheet, type Sheets } from './sheets'

export const payslipReminder = 501
export const paidText = ({ month }: Sheet) => `${month}工资条已发放，请查收`

/** A refused sheet can be corrected. */
const unsettled = [state.open, state.refused]

/** A sheet's way: made, recomputed, approved, paid. */
export function run(company: Company, sheets: Sheets): Area['routes'] {
  const { table, payslipsOf } = sheets
  // The state is tested before a step changes anything, so a repeated request is refused: once
  // granted, a sheet is paid and no longer agreed.
  function inState(ask: Ask, states: number[], id = ask.int('id')) {
    ask.need('人事.薪酬福利.管理')
    const sheet = table.get(id)
    refuseIf([!states.includes(sheet.stateid), '工资表状态已变化，不能执行该操作'])
    return sheet
  }
  function periodOf(ask: Ask): Period {
    const [month, start, end] = ['month', 'start', 'end'].map(ask.text)
    refuseIf([!/^\d{4}-\d\d$/.test(month), '请选择月份'])
    return { month, start, end, designatedperiod: ask.flag('designatedperiod') }
  }
  // Refuses anything but a list of numbers other than 0. An empty list passes, so a caller that
  // needs someone chosen has to test the length itself.
  function staffIds(ask: Ask) {
    const ids = ask.sent.staffids
    refuseIf([!Array.isArray(ids) || ids.some((id) => !Number(id)), '参数错误'])
    return ask.ids('staffids')
  }
  // Without a sheet the figures are those of no payslips. `cost` is what the employer bears: 10000
  // in pay, 500 in debits and 2000 in company contributions make 11500.
  function figuresOf(sheet?: Sheet) {
    const payslips = sheet ? payslipsOf(sheet) : []
    const all = totalsOf(payslips)
    const employer = sum([all.sscompany, all.afcompany])
    return {
      num: payslips.length,
      totalpay: all.totalpay,
      finalpaying: all.finalpaying,
      personal: sum([all.sspersonal, all.afpersonal, all.personaltax]),
      company: employer,
      cost: sum([all.totalpay, -all.totaldebit, employer]),
    }
  }
  function approverInfo(sheet: Sheet) {
    // The month before 2024-01 is 2023-12. If it has no sheet, the whole of the present figure
    // counts as the change; 12 payslips after 10 give a `lastmothnum` of 2.
    const before = dayjs(sheet.month).subtract(1, 'month').format('YYYY-MM')
    const figures = figuresOf(sheet)
    const last = figuresOf(table.rows.find(({ month }) => month === before))
    const keys = Object.keys(figures) as (keyof typeof figures)[]
    const changes = keys.map((key) => [`lastmoth${key}`, sum([figures[key], -last[key]])])
    return { salarybenefitsid: sheet.id, ...figures, ...Object.fromEntries(changes) }
  }

  return {
    'GET hr/StaffManage/SalaryBenefits/get': (ask) => {
      ask.need('人事.薪酬福利.查看')
      const { month, start, end, designatedperiod } = table.get(ask.int('id'))
      return { details: { month, start, end, designatedperiod } }
    },
    'POST hr/StaffManage/SalaryBenefits/GetStaff': (ask) => {
      ask.need('人事.薪酬福利.查看')
      const taxed = ask.int('id') ? table.get(ask.int('id')).staffids : []
      const period = periodOf(ask)
      // A designated period lacking either date falls back to the calendar month, so staff can be
      // listed before the dates are filled in.
      period.designatedperiod &&= !!period.start && !!period.end
      return sheets.staffOf(period).map(({ id, name }) => ({ id, name, taxcalculation: taxed.includes(id) }))
    },
    'POST hr/StaffManage/SalaryBenefits/Save': (ask) => {
      ask.need('人事.薪酬福利.查看')
      const old = ask.int('id') ? inState(ask, unsettled) : undefined
      const fresh = { ...periodOf(ask), staffids: staffIds(ask) }
      // All checks come before the sheet is touched, so a refused save leaves the old one as it
      // was. A month may have one sheet only, since `approverInfo` looks up the previous one by
      // month; leaving out `old` lets an edited sheet keep its own.
      refuseIf(
        [table.rows.some((sheet) => sheet !== old && sheet.month === fresh.month), `${fresh.month}的工资表已存在`],
        [fresh.designatedperiod && !(fresh.start && fresh.start <= fresh.end), '结束时间不能早于开始时间'],
        [!sheets.staffOf(fresh).length, '该账期内没有在职员工'],
      )
      // `Object.assign` changes the stored sheet in place and answers that same object, so its id
      // and state are kept when it is handed on for recomputing.
      sheets.recompute(old ? Object.assign(old, fresh) : table.add({ ...fresh, stateid: state.open }))
    },
    'GET HR/StaffManage/SalaryBenefits/Accountings': (ask) => void sheets.recompute(inState(ask, unsettled)),
    'POST hr/StaffManage/SalaryBenefits/PartialAccounting': (ask) => {
      const sheet = inState(ask, unsettled)
      refuseIf([!staffIds(ask).length, '请选择员工'])
      sheets.recompute(sheet, staffIds(ask))
    },
    'GET hr/StaffManage/SalaryBenefits/GetSalaryApproverInfo': (ask) => {
      ask.need('人事.薪酬福利.管理')
      return approverInfo(table.get(ask.int('Id')))
    },
    'POST hr/StaffManage/SalaryBenefits/SalaryApprover': (ask) => {
      const sheet = inState(ask, unsettled, ask.int('SalaryBenefitsId'))
      const details = approverInfo(sheet)
      // Compares the final pay the sender saw with the present one, so a total that was recomputed
      // in between is not put up for approval.
      refuseIf([Number(ask.text('FinalPaying')) !== details.finalpaying, '工资表已重新核算，请重新打开后提交'])
      // The fixed fields follow the spread, so values sent under the same names cannot replace
      // them.
      const request = { ...ask.sent, modular: 'salarybenefits', details, notify: 'CALL hr/Payroll/Decided' }
      // The state changes after the call, so if starting the approval throws, the sheet stays open
      // to correction.
      sheet.approvalid = company.call<{ id: number }>(ask.me, 'CALL apv/Start', request).id
      sheet.stateid = state.waiting
    },
    'CALL hr/Payroll/Decided': (ask) => {
      const sheet = table.rows.find(({ approvalid }) => approvalid === ask.int('id'))
      // A decision counts only while the sheet is waiting; one that matches no sheet, or comes
      // later, changes nothing. Any answer but `同意` means refused, and a refused sheet can be
      // saved and submitted again.
      if (sheet?.stateid === state.waiting) sheet.stateid = ask.text('state') === '同意' ? state.agreed : state.refused
    },
    'GET HR/StaffManage/SalaryBenefits/Grant': (ask) => {
      const sheet = inState(ask, [state.agreed])
      sheet.stateid = state.paid
      const remarks = paidText(sheet)
      // Each payslip gets its own reminder, with that payslip's id as `relationid`, so it leads to
      // the person's own slip and not to the sheet.
      for (const { id, staffid } of payslipsOf(sheet))
        company.call(ask.me, 'CALL Remind/Send', { staffid, type: payslipReminder, relationid: id, remarks })
    },
  }
}
