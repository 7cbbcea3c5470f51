/*
 * Writes to the staff files, for personnel, for employees themselves and for approvals. A form is
 * flattened, checked and then taken over into the person and the file, field by field in the types
 * already there. The routes run their work inside `change`, which compares the record before and
 * after it to fill the file's log. Personnel's calls reach it through `official`, which demands
 * the right and goes through the named ids one by one. `checkForm` has to run before `takeForm`,
 * which relies on a known role.
 */
import { fileOf, subLists, type StaffFile, type SubRecord } from '../../data/staffFiles'
import { positions, roles } from '../../data/staffSettings'
import { askedIds, isKnown, refuseIf } from '../../frame/checks'
import type { Area, Ask, Company, Person } from '../../frame/company'
import { nameIn } from '../../frame/lookups'
import { recordOf } from './reading'

const edit = '人事.员工档案.编辑'
type Sent = Record<string, unknown>
/**
 * Where a key stands both at the top and in `detail`, the value from `detail` wins.
 */
const flatOf = ({ sent }: Ask): Sent => ({ ...sent, ...(sent.detail as Sent) })

/** Takes over the values that were sent for the keys that `into` has, each in the type that it has there. */
function take<T extends Sent>(into: T, sent: Sent) {
  // The value already there decides the type. Where it is a number, '12' becomes 12, '' becomes 0,
  // and 'x' becomes NaN and is refused. Sent keys that `into` lacks are ignored, and keys left out
  // keep their value. Values are written as the loop goes, so a refusal leaves the earlier ones
  // changed.
  for (const [key, old] of Object.entries(into)) {
    if (sent[key] === undefined) continue
    const value =
      typeof old === 'number' ? Number(sent[key]) : typeof old === 'boolean' ? !!sent[key] : String(sent[key] ?? '')
    refuseIf([Number.isNaN(value), '数字格式不正确'])
    Object.assign(into, { [key]: value })
  }
}
/** The service may lose what a form leaves out: here it is emptied. */
const whole = (fields: object, form: Sent): Sent => ({
  ...Object.fromEntries(Object.keys(fields).map((key) => [key, ''])),
  ...form,
})
/**
 * Drops what isn't a number, and zero: ['3', '', 'x'] gives [3]. The argument has to be an array.
 */
const idsIn = (sent: unknown) => (sent as unknown[]).map(Number).filter(Boolean)

function takeLists({ lists }: StaffFile, sent: Sent) {
  for (const kind of subLists) {
    const rows = (sent[kind] ?? []) as SubRecord[]
    // Counts on from the highest id among the stored and the sent rows, so a new row doesn't get
    // the id of one that this form removes. With 1 to 4 stored, and 2 and a new row sent, the new
    // one gets 5.
    let last = Math.max(0, ...[...lists[kind], ...rows].map(({ id }) => Number(id) || 0))
    // The sent rows replace the stored ones: a row that isn't sent is gone, and a list that isn't
    // sent becomes empty.
    lists[kind] = rows.map(({ options: _buttons, ...row }) => ({ ...row, id: row.id ?? ++last }))
  }
}
/** What an employee may say of themselves. */
function takeOwn(person: Person, file: StaffFile, sent: Sent) {
  take(file.details, whole(file.details, sent))
  takeLists(file, sent)
  person.name = String(sent.name).trim()
  person.email = String(sent.email ?? '')
  person.sex = sent.sex === '女' ? '女' : '男'
  person.workingtel = String(sent.workingtel ?? '')
}
function takeTerms({ terms }: StaffFile, sent: Sent) {
  // on a copy, so that a refused number leaves the others as they were
  const changed = { ...terms }
  take(changed, sent)
  // a month is kept as its first day
  if (changed.benefiestime.length === 7) changed.benefiestime += '-01'
  Object.assign(terms, changed)
}

/** Refuses a staff form that can't be kept. */
export function checkForm(company: Company, ask: Ask, person?: Person) {
  const { people, departments } = company
  // The person being edited is left out, or their own number would count as taken. For a new
  // colleague `person` is undefined and nobody is left out.
  const others = people.everybody().filter((other) => other !== person)
  refuseIf(
    [!ask.text('Name').trim(), '请填写姓名'],
    [!ask.text('Number'), '请填写编号'],
    [others.some(({ number }) => number === ask.text('Number')), '该工号已存在'],
    [!isKnown(departments, ask.int('DepartmentId')), '请选择部门'],
    [!isKnown({ rows: roles }, ask.int('RoleId')), '请选择角色'],
    [person && ask.int('SuperiorId') === person.id, '直属上级不能是本人'],
  )
}
export function takeForm(person: Person, file: StaffFile, ask: Ask) {
  const sent = flatOf(ask)
  // Read before `takeTerms` overwrites them. The role is compared further down; the other two are
  // put under the sent values, since `whole` would otherwise blank them.
  const { roleid: roleBefore, taxcalculation, isopen } = file.terms
  // some versions of the service don't tell these two, and the form can't send them
  takeTerms(file, whole(file.terms, { taxcalculation, isopen, ...sent }))
  takeOwn(person, file, sent)
  person.number = ask.text('Number')
  person.departmentid = ask.int('DepartmentId')
  person.position = nameIn(positions, Number(sent.positionid))
  // Rights are reset to those of the role only when the role changes, so saving a form with the
  // same role keeps the rights the person has.
  if (file.terms.roleid !== roleBefore) person.rights = roles.find(({ id }) => id === file.terms.roleid)!.rights
  file.subsidyschemeids = idsIn(sent.subsidyschemeids)
  file.modules = sent.staffmodule as StaffFile['modules']
}

/**
 * The keys are fields of what `recordOf` returns, the values the labels written to the log. A
 * field that isn't named here changes without a log entry.
 */
const logged = {
  name: '姓名',
  departmentname: '部门',
  positionname: '职位',
  rolename: '角色',
  superiorname: '直属上级',
  staffnaturename: '员工性质',
  attendancename: '考勤规则',
  socialsecurityschemename: '社保公积金方案',
} as const

export function writing(company: Company): Area['routes'] {
  /** Stamps the file, and notes in its log what has changed. */
  function change(ask: Ask, id: number, run: (file: StaffFile, person: Person) => void) {
    const person = company.people.get(id)
    const file = fileOf(company, person)
    // Has to be taken before `run`, which alters the person and the file in place. If `run`
    // refuses, neither the log nor the stamp is touched.
    const before = recordOf(company, person)
    run(file, person)
    const after = recordOf(company, person)
    for (const key of Object.keys(logged) as (keyof typeof logged)[])
      if (before[key] !== after[key])
        file.log.unshift({ date: company.time(), typename: logged[key], ovalue: before[key], cvalue: after[key] })
    file.updated = { by: ask.me.id, at: company.time() }
  }
  /** A call of personnel's about those whom `key` names. */
  const official = (key: string, run: (file: StaffFile, ask: Ask, person: Person) => void) => (ask: Ask) => {
    ask.need(edit)
    for (const id of askedIds(ask, key)) change(ask, id, (file, person) => run(file, ask, person))
  }
  // The terms that each `Type` of a batch edit may set. Other terms in the call are ignored, and
  // one of these that isn't sent keeps its value.
  const settingKeys: Record<number, string[]> = {
    1: ['dailywagesruleid'],
    2: ['socialsecurityschemeid', 'socialsecuritybase', 'taxbase', 'benefiestime'],
    3: ['attendanceid'],
  }

  return {
    'POST hr/Staff/edit': official('Id', (file, ask, person) => {
      checkForm(company, ask, person)
      takeForm(person, file, ask)
    }),
    'POST hr/My/Archives/Save': (ask) =>
      change(ask, ask.me.id, (file, person) => {
        // The lock stops employees here; personnel's edit doesn't look at it.
        refuseIf(
          [ask.int('Id') !== person.id, '没有权限'],
          [file.terms.lockedit, '档案已锁定，不能修改'],
          [!ask.text('Name').trim(), '请填写姓名'],
        )
        takeOwn(person, file, flatOf(ask))
      }),
    /** For the approvals: sets what an agreed request names, and answers with the former values under the same keys. */
    'CALL hr/Staff/Adjust': (ask) => {
      const person = company.people.get(ask.int('id'))
      // A copy made before the change, so it still holds the old values when the answer is put
      // together.
      const former: Sent = { ...person, ...fileOf(company, person).terms }
      change(ask, person.id, (file) => {
        takeTerms(file, ask.sent)
        person.position = ask.sent.position === undefined ? person.position : ask.text('position')
        // A department that is missing or 0 leaves the person where they are.
        person.departmentid = ask.int('departmentid') || person.departmentid
      })
      return Object.fromEntries(Object.keys(ask.sent).map((key) => [key, former[key]]))
    },
    'POST hr/staff/BatchEdit': official('Ids', (file, ask) => {
      const keys = settingKeys[ask.int('Type')]
      refuseIf([!keys, '参数错误'])
      takeTerms(file, Object.fromEntries(keys.map((key) => [key, ask.sent[key]])))
      if (ask.int('Type') === 1 && ask.sent.subsidyschemeids) file.subsidyschemeids = idsIn(ask.sent.subsidyschemeids)
    }),
    'GET hr/staff/UpdateWorkAgeRule': official('Id', ({ terms }, ask) => {
      terms.workageruleid = ask.int('WorkAgeRuleId')
    }),
    'GET hr/staff/LockEdit': official('Id', ({ terms }) => {
      // A toggle: a second call for the same person unlocks the file again.
      terms.lockedit = !terms.lockedit
    }),
    'GET hr/staff/LockAccount': official('StaffId', (file, _, person) => {
      refuseIf([person.isadmin, '不能锁定管理员的账号'])
      file.islock = true
    }),
    'GET hr/staff/unLockAccount': official('StaffId', (file) => {
      file.islock = false
    }),
  }
}
