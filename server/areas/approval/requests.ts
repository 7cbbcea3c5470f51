import { refuseIf } from '../../frame/checks'
import type { Ask, Company, Message, Person, Row } from '../../frame/company'
import { makeRanges, rangeOf, type Range } from '../../frame/ranges'
import { storedFiles } from '../../frame/records'
import { approversOf, typeOf, type Code } from './types'

export type State = '待审批' | '同意' | '不同意' | '撤回'
/** What can happen to a request, with its icon in the flow. */
const stepIcons = {
  发起申请: 'flow-start',
  待审批: 'flow-waiting',
  同意: 'flow-agree',
  不同意: 'flow-disagree',
  撤回: 'flow-back',
  申请撤销: 'flow-back',
  同意撤销: 'flow-agree',
  拒绝撤销: 'flow-disagree',
  更换审批人: 'flow-change',
  评论: 'flow-comment',
}
export interface Step {
  personid: number
  apvstate: keyof typeof stepIcons
  createddatetime: string
  remarks: string
  files: string
}
export interface Request extends Row {
  modular: Code
  number: string
  applyid: number
  createpersonid: number
  createddatetime: string
  state: State
  /** 1: a revocation waits for its decision; 2: it was refused. */
  isrevoke: 0 | 1 | 2
  approverid: number
  copies: Range
  remarks: string
  files: string
  /** The type's own fields, as its detail page reads them, and `staffchanges` for when it is agreed. */
  details: Record<string, unknown>
  flow: Step[]
  /** The call by which the area that started it hears of each change of its state. */
  notify?: string
  /** Takes back what the agreement changed in the staff records. */
  undo?: () => unknown
}
export type NewRequest = Pick<Request, 'modular' | 'applyid' | 'approverid' | 'remarks' | 'details'> & Partial<Request>

export const reminders = { toDecide: 300, decided: 301, copied: 302, commented: 303 }
/** What a step says to the approver, and to who has asked. */
const handedOver: Partial<Record<Step['apvstate'], string>> = {
  发起申请: '等待您审批',
  同意: '等待您审批',
  申请撤销: '申请撤销，等待您审批',
}
const decided: Partial<Record<Step['apvstate'], string>> = {
  同意: '已同意',
  不同意: '未被同意',
  拒绝撤销: '被拒绝撤销',
}
export const isWaiting = ({ state, isrevoke }: Request) => state === '待审批' || isrevoke === 1
export const isOwn = (me: Person, { applyid, createpersonid }: Request) => [applyid, createpersonid].includes(me.id)

export const flagsOf = (me: Person, request: Request) => {
  const own = isOwn(me, request)
  const decides = isWaiting(request) && request.approverid === me.id
  return {
    allowedit: decides,
    allowrevoke: own && request.state === '待审批',
    // a payroll that was agreed may have been paid
    successrevoke: own && request.state === '同意' && !request.isrevoke && request.modular !== 'salarybenefits',
    allowdel: own && ['撤回', '不同意'].includes(request.state),
    allowchangeapprover: decides || (own && isWaiting(request)),
  }
}
/** For the appeals' history: 0 may be withdrawn, 1 may be deleted. */
export const isdelandrevoke = ({ state }: Request) => ({ 待审批: 0, 撤回: 1, 不同意: 1, 同意: 2 })[state]

export type Requests = ReturnType<typeof makeRequests>
export function makeRequests(company: Company) {
  const table = company.table<Request>()

  const ranges = makeRanges(company)
  const copiesIn = (ask: Ask) => ranges.asked(ask, 'SendRangeStaff', 'SendRangeDepartment')
  const concerns = (me: Person, request: Request) =>
    isOwn(me, request) ||
    request.approverid === me.id ||
    ranges.has(request.copies, me.id) ||
    request.flow.some(({ personid }) => personid === me.id)

  /** Stores it, and tells nobody. */
  function add(fresh: NewRequest) {
    const { createddatetime = company.time(), createpersonid = fresh.applyid, flow = [] } = fresh
    const request = table.add({
      number: '',
      state: '待审批',
      isrevoke: 0,
      copies: rangeOf(),
      files: '',
      ...fresh,
      createddatetime,
      createpersonid,
      flow: [{ personid: createpersonid, apvstate: '发起申请', createddatetime, remarks: '', files: '' }, ...flow],
    })
    request.number = `SP${createddatetime.slice(0, 10).replaceAll('-', '')}${String(request.id).padStart(3, '0')}`
    return request
  }

  /** Who hears of the outcome: those who have asked, and those who have a copy. */
  const hearers = ({ applyid, createpersonid, copies }: Request) => [applyid, createpersonid, ...ranges.members(copies)]

  /** "陈静的请假申请". */
  const titleOf = ({ applyid, modular }: Request) => `${company.nameOf(applyid)}的${typeOf(modular).name}`
  /** In the text, "{}" stands for the request's title. */
  function remind(me: Person, request: Request, type: number, people: number[], text: string) {
    const staffid = [...new Set(people)].filter((id) => id !== me.id).join(',')
    const remarks = text.replace('{}', titleOf(request))
    if (staffid) company.call(me, 'CALL Remind/Send', { staffid, type, relationid: request.id, remarks })
  }

  /** What that person got of it, as it went through its flow. */
  function messages(me: Person, request: Request): Message[] {
    const { id: relationid, approverid, copies, flow } = request
    const tell = (type: number, { personid: createpersonid, createddatetime: time }: Step, text: string) => [
      { type, relationid, createpersonid, time, remarks: titleOf(request) + text },
    ]
    const [filed, last] = [flow[0], flow.at(-1)!]
    // who has agreed and passed it on hasn't decided it
    const outcome = last.personid === approverid && decided[last.apvstate]
    const handed = flow.findLast(({ personid, apvstate }) => personid !== approverid && apvstate in handedOver)
    return [
      ...(handed && me.id === approverid ? tell(reminders.toDecide, handed, handedOver[handed.apvstate]!) : []),
      ...(outcome && hearers(request).includes(me.id) ? tell(reminders.decided, last, outcome) : []),
      ...(ranges.has(copies, me.id) ? tell(reminders.copied, filed, '抄送给您') : []),
    ]
  }

  function needApprover(ask: Ask, applyid: number) {
    const id = ask.int('Approver')
    refuseIf(
      [!id, '请选择审批人'],
      [!approversOf(company, applyid).some((one) => one.id === id), '该审批人不能审批此申请'],
    )
    return id
  }

  /** What a form, an appeal or a payroll sends beside its own fields. */
  function read(ask: Ask, applyid: number) {
    refuseIf([!ask.text('Remarks').trim(), '请填写情况说明'])
    return {
      applyid,
      createpersonid: ask.me.id,
      approverid: needApprover(ask, applyid),
      remarks: ask.text('Remarks'),
      files: ask.text('Files'),
      copies: copiesIn(ask),
    }
  }
  function file(me: Person, fresh: NewRequest) {
    const request = add(fresh)
    remind(me, request, reminders.toDecide, [request.approverid], '{}等待您审批')
    remind(me, request, reminders.copied, ranges.members(request.copies), '{}抄送给您')
    return request
  }

  function flowOf(request: Request) {
    const waiting = { personid: request.approverid, apvstate: '待审批', createddatetime: '', remarks: '', files: '' }
    return [...request.flow, ...(isWaiting(request) ? [waiting as Step] : [])].map(({ personid, files, ...step }) => ({
      ...step,
      createpersonname: company.nameOf(personid),
      icon: stepIcons[step.apvstate],
      files: storedFiles(company, files),
    }))
  }
  function shown(me: Person, request: Request) {
    const { id, modular, number, applyid, createddatetime, state, isrevoke, approverid, remarks, copies } = request
    const { name: type, icon: apvicon } = typeOf(modular)
    const departments = company.departments.rows.filter((row) => copies.departments.includes(row.id))
    const names = [...departments.map(({ name }) => name), ...copies.staff.map(company.nameOf)]
    return {
      ...{ id, modular, type, apvicon, number, applyid, createddatetime, state, isrevoke, approverid, remarks },
      ...flagsOf(me, request),
      applyname: company.nameOf(applyid),
      createpersonname: company.nameOf(request.createpersonid),
      approvername: company.nameOf(approverid),
      sendrangestr: names.length > 2 ? `${names.slice(0, 2).join('、')}等` : names.join('、'),
      sendrangename: names.join(','),
      files: storedFiles(company, request.files),
      approver: flowOf(request),
    }
  }

  /** Only for those whom it concerns. */
  function take(ask: Ask, id = ask.int('id')) {
    const request = table.get(id)
    refuseIf([!concerns(ask.me, request), '没有权限查看该审批'])
    return request
  }
  return { table, add, read, file, take, shown, titleOf, remind, hearers, ranges, copiesIn, needApprover, messages }
}
