import { numbered, rowCopies, rowRules, type FormRule } from '@/util/form'
import { sumMoney } from '@/util/numbers'
import { accountRules, mayPay } from '@/business/document/accounts'
import type { EntryKind, EntryRecord, SubjectLine } from './entries'

/** The fields of the form. */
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

/** How the form is used: for a new entry, a stored one or a draft. */
export interface Way {
  operation: '新建' | '编辑'
  /** "+" creates a partner. */
  fresh?: boolean
  /** A draft has no required fields and no files, and shows no debts. */
  draft?: boolean
}
export const ways = {
  create: { operation: '新建', fresh: true },
  edit: { operation: '编辑' },
  draft: { operation: '编辑', draft: true },
} satisfies Record<string, Way>

export function totals({ detail, accounts }: Pick<EntryRecord, 'detail' | 'accounts'>) {
  const total = sumMoney(detail.map((line) => line.projectamount))
  const paid = sumMoney(accounts.map((line) => line.amount))
  return { total, paid, arrears: total > paid ? (total - paid).toFixed(2) : '' }
}

export const maySettle = ({ paid }: EntryKind, form: Pick<EntryRecord, 'detail' | 'accounts'>) =>
  mayPay(`${paid}金额`, { ...totals(form), debts: true })

/** The body that the rules check. It has copies of the lines' fields. */
export const entryValues = (form: EntryInput) => ({
  ...form,
  ...rowCopies(form.detail, 'projectid', 'projectamount'),
  ...rowCopies(form.accounts, 'accountid', 'amount'),
})
const subjectRules = (lines: SubjectLine[]) =>
  rowRules(lines, numbered('科目'), (i, label): FormRule[] => [
    [`projectid${i}`, 'chosen', `请选择${label}的科目选项`],
    [`projectamount${i}`, 'notnull', `${label}金额不能为空`],
    [`projectamount${i}`, 'Decimal', `${label}金额格式错误`],
  ])
export const entryRules = (kind: EntryKind, form: EntryInput): FormRule[] => [
  ['number', 'notnull', '请填写单据编号'],
  ['servicedate', 'notnull', '请选择业务日期'],
  ['relationid', 'chosen', `请选择${kind.partner.label}`],
  ['brokerageid', 'chosen', '请选择经手人'],
  ...subjectRules(form.detail),
  ...accountRules(form.accounts),
]
