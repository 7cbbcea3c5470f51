import { numbered, rowCopies, rowRules, type FormRule } from '@/util/form'
import { sumMoney } from '@/util/numbers'
import { accountRules, type AccountLine } from '../document/accounts'
import type { EntryKind, EntryRecord, LineField, SubjectLine } from './entries'

/** An entry while it is written. */
export interface EntryInput extends EntryRecord {
  /** The stored names of the attachments, joined by ",". */
  Files: string
}
export const freshSubject = (): SubjectLine => ({
  projectid: 0,
  projectname: '',
  projectamount: '',
  projectremark: '',
})
export const freshAccount = (): AccountLine => ({ accountid: 0, accountname: '', amount: '' })

/** What becomes of the form: a new entry, a corrected one, or a draft that is kept on. */
export interface Way {
  operation: '新建' | '编辑'
  /** The number may be changed, and the partner be made on the way. */
  fresh?: boolean
  /** What a single account line takes over from the total; without it the line keeps its own amount. */
  follow?: (total: number) => number | ''
  /** Needs nothing, has no files, and names no debts. */
  draft?: boolean
}
export const ways = {
  create: { operation: '新建', fresh: true, follow: (total) => total || '' },
  edit: { operation: '编辑', follow: (total) => total },
  draft: { operation: '编辑', draft: true },
} satisfies Record<string, Way>

export function totals({ detail, accounts }: Pick<EntryRecord, 'detail' | 'accounts'>) {
  const total = sumMoney(detail.map((line) => line.projectamount))
  const paid = sumMoney(accounts.map((line) => line.amount))
  return { total, paid, arrears: total > paid ? (total - paid).toFixed(2) : '' }
}

const spellings: Record<LineField, string> = {
  projectid: 'ProjectId',
  projectamount: 'ProjectAmount',
  accountid: 'AccountId',
  amount: 'Amount',
}
/** The name under which a copy such as `amount0` goes out. */
function copyName({ spelt }: EntryKind, { id }: EntryInput, copy: string) {
  const field = copy.replace(/\d+$/, '') as LineField
  return !id || spelt.includes(field) ? copy.replace(field, spellings[field]) : copy
}
/** Beside the lines go their ids and amounts once more, which the rules test; a correction sends amounts as text. */
function copies(kind: EntryKind, form: EntryInput) {
  const all = {
    ...rowCopies(form.detail, 'projectid', 'projectamount'),
    ...rowCopies(form.accounts, 'accountid', 'amount'),
  }
  return Object.fromEntries(
    Object.entries(all).map(([copy, value]) => [
      copyName(kind, form, copy),
      form.id && copy.includes('amount') ? String(value ?? '') : value,
    ]),
  )
}

const subjectRules = (lines: SubjectLine[]) =>
  rowRules(lines, numbered('科目'), (i, label): FormRule[] => [
    [`projectid${i}`, 'chosen', `请选择${label}的科目选项`],
    [`projectamount${i}`, 'notnull', `${label}金额不能为空`],
    [`projectamount${i}`, 'Decimal', `${label}金额格式错误`],
  ])
export const entryRules = (kind: EntryKind, form: EntryInput): FormRule[] => [
  ['Number', 'notnull', '请填写单据编号'],
  ['ServiceDate', 'notnull', '请选择业务日期'],
  [kind.partner.key, 'chosen', `请选择${kind.partner.label}`],
  ['BrokerageId', 'chosen', '请选择经手人'],
  ...[...subjectRules(form.detail), ...accountRules(form.accounts)].map(([copy, ...check]): FormRule => [
    copyName(kind, form, copy),
    ...check,
  ]),
]

const head = ({ partner }: EntryKind, form: EntryInput) => ({
  Id: form.id,
  Number: form.number,
  ServiceDate: form.servicedate,
  BrokerageId: form.brokerageid,
  [partner.key]: form.relationid,
  Remarks: form.remarks,
})
const names = ({ named }: EntryKind, form: EntryInput) =>
  named && { SupplierName: form.relationname, BrokerageName: form.brokeragename }

/** Lines added to a stored record carry the id 0. A new expense spells its lines like the record. */
function lines({ named }: EntryKind, { id, detail, accounts }: EntryInput) {
  if (id)
    return {
      Detail: detail.map((line) => ({ id: 0, ...line })),
      Accounts: accounts.map((line) => ({ id: 0, ...line })),
    }
  if (!named) return { Detail: detail, Accounts: accounts }
  return {
    Detail: detail.map((line) => ({
      ProjectId: line.projectid,
      ProjectName: line.projectname,
      ProjectAmount: line.projectamount,
      ProjectRemark: line.projectremark,
    })),
    Accounts: accounts.map((line) => ({
      AccountId: line.accountid,
      AccountName: line.accountname,
      Amount: line.amount,
    })),
  }
}

export const entryBody = (kind: EntryKind, form: EntryInput) => ({
  ...head(kind, form),
  ...names(kind, form),
  ...lines(kind, form),
  Files: form.Files,
  ...copies(kind, form),
})

/** A draft is kept as it stands; only its amounts have to be numbers. */
export function draftBody(kind: EntryKind, form: EntryInput) {
  const filled = {
    ...form,
    detail: form.detail.map((line) => ({ ...line, projectamount: line.projectamount || 0 })),
    accounts: form.accounts.map((line) => ({ ...line, amount: line.amount || 0 })),
  }
  return {
    ...head(kind, form),
    ...lines(kind, filled),
    ...(form.id ? { RelationId: form.relationid } : { ...names(kind, form), Files: '' }),
  }
}
