/*
 * Brings people into the company: one from a form, many from a list, or somebody who left before.
 * New people are checked completely before the first is added, and then pass through hire, which
 * links the account and stores the file under the person object. Rehiring keeps the old person and
 * file and just moves the person back among the staff. The demo company gets one leaver to try
 * this with.
 */
import { blankFile, fileOf, staffFiles, type StaffFile } from '../../data/staffFiles'
import { commonRights, wageItems } from '../../data/staffSettings'
import { accountFor, isMobile } from '../../frame/accounts'
import { askedIds, refuseIf } from '../../frame/checks'
import type { Area, Company, Person } from '../../frame/company'
import { checkForm, takeForm } from './writing'

/** Somebody who has left, and can be hired again. */
function addLeaver(company: Company) {
  const { people } = company
  const leaver = people.add({
    ...{ name: '何志远', number: '0998', userid: 0, mobile: '13800000998', email: '', sex: '男' },
    ...{ departmentid: people.get(4).departmentid, position: '销售代表', isadmin: false, rights: commonRights },
  })
  people.remove([leaver.id])
  people.left.push(leaver)
  const file = blankFile(company, 9, company.today(-900))
  const leavedate = company.time(-240, '18:00')
  file.log.unshift({ date: leavedate, typename: '离职', ovalue: '', cvalue: leavedate.slice(0, 10) })
  staffFiles.set(leaver, { ...file, leavedate, adjustments: [{ ...file.adjustments[0], wages: [4200, 1300] }] })
}

export function hiring(company: Company): Area['routes'] {
  const { people } = company
  if (company.demo) addLeaver(company)
  // The others are the earlier rows of a batch, which aren't among the people yet; without them a
  // batch could hold the same mobile or number twice.
  const isTaken = (key: 'mobile' | 'number', value: string, others: Partial<Person>[] = []) =>
    [...people.everybody(), ...others].some((person) => person[key] === value)
  const newcomer = (name: string, mobile: string, number: string, departmentid: number): Person => ({
    ...{ id: 0, userid: 0, name, mobile, number, departmentid },
    ...{ email: '', sex: '男', position: '', isadmin: false, rights: commonRights },
  })
  /** Who has an account already comes in with it. */
  function hire(person: Person, file: StaffFile) {
    // The first wage adjustment and the first log entry start with the employment, so its date
    // must be final in the terms before hire is called.
    const { employmentdate } = file.terms
    file.adjustments[0].date = employmentdate
    file.log[0].cvalue = employmentdate
    const { id, email } = accountFor(company.world, person.mobile)
    // The file is stored under the object that add returns, not under the one passed in. An email
    // that the person already has wins over the account's.
    staffFiles.set(people.add({ ...person, userid: id, email: person.email || email }), file)
  }

  return {
    'POST hr/Staff/create': (ask) => {
      ask.need('人事.员工档案.新建')
      checkForm(company, ask)
      const mobile = ask.text('Mobile')
      refuseIf([!isMobile(mobile), '手机格式不正确'], [isTaken('mobile', mobile), '该手机号码已存在'])
      const person = newcomer('', mobile, '', 0)
      const file = blankFile(company, ask.me.id)
      takeForm(person, file, ask)
      const sent = ask.sent.staffsalary as { wageid: number; amount: number | string }[]
      // Wages are kept by their position in wageItems, not by id. An item that wasn't sent counts
      // as 0.
      const wages = wageItems.map(({ id }) => Number(sent.find(({ wageid }) => wageid === id)?.amount ?? 0))
      // The negated comparison catches NaN as well as negative amounts.
      refuseIf([wages.some((amount) => !(amount >= 0)), '工资金额格式不正确'])
      file.adjustments[0].wages = wages
      hire(person, file)
    },
    /** All or none. Who is given no number gets one above the highest. */
    'POST hr/staff/BatchCreate': (ask) => {
      ask.need('人事.员工档案.批量新建')
      const rows = ask.sent.staff as Record<string, string>[]
      for (const [i, { name, mobile, number }] of rows.entries()) {
        // Names the row in the refusals: a third row without a name is called 第3位员工.
        const who = name?.trim() || `第${i + 1}位员工`
        refuseIf(
          [!name?.trim(), `${who}：请填写姓名`],
          [!isMobile(mobile), `${who}：手机格式不正确`],
          [isTaken('mobile', mobile, rows.slice(0, i)), `${who}：该手机号码已存在`],
          [number && isTaken('number', number, rows.slice(0, i)), `${who}：该工号已存在`],
        )
      }
      // Takes in the numbers given in this batch, so a generated one can't meet them. Text that
      // isn't a number counts as 0. If 0998 is the highest, the next is 999.
      let highest = Math.max(...[...people.everybody(), ...rows].map(({ number }) => Number(number) || 0))
      for (const { name, mobile, number, departmentid, employmentdate } of rows) {
        const department = Number(departmentid) || company.departments.rows[0].id
        const file = blankFile(company, ask.me.id)
        // Has to be set before hire, which copies it into the adjustment and the log.
        file.terms.employmentdate = employmentdate || company.today()
        hire(newcomer(name.trim(), mobile, number || String(++highest), department), file)
      }
    },
    'GET hr/staff/Reactivate': (ask) => {
      ask.need('人事.员工档案.员工返聘')
      const person = people.get(ask.int('id'))
      refuseIf([!people.left.includes(person), '该员工未离职'])
      people.left.splice(people.left.indexOf(person), 1)
      // The same object goes back into the rows, because files are found by the person object; a
      // copy would come without its file. The account is looked up again by mobile.
      people.rows.push(Object.assign(person, { userid: accountFor(company.world, person.mobile).id }))
      const file = fileOf(company, person)
      file.leavedate = ''
      file.terms.employmentdate = company.today()
      file.log.unshift({ date: company.time(), typename: '返聘', ovalue: '', cvalue: company.today() })
    },
    // this service sends no text messages and binds no phones
    'POST hr/Staff/Activate': (ask) => {
      ask.need('人事.员工档案.新建')
      for (const id of askedIds(ask, 'ids')) refuseIf([fileOf(company, people.get(id)).active, '该员工已激活'])
    },
    'GET HR/Staff/UnBindApp': (ask) => {
      ask.need('人事.员工档案.解绑手机设备')
      for (const id of askedIds(ask, 'ids')) people.get(id)
    },
  }
}
