/** The bodies of the calls for an entry. Income and expense have other keys, and each call has its own. */
import type { EntryInput } from './entryForm'

/** Copies of the lines' fields. Their keys end in the position of the line. */
const copies = <Line>(lines: Line[], keys: (line: Line, i: number) => object): object =>
  Object.assign({}, ...lines.map(keys))
/**
 * Null and undefined become an empty text, not the words "null" and "undefined"; 0 becomes "0".
 */
const text = (amount: string | number) => String(amount ?? '')

/**
 * Two subject lines with the ids 7 and 9 give `ProjectId0: 7` and `ProjectId1: 9`. Amounts go out
 * as the form holds them, whereas the edit bodies turn them into text.
 */
const copiesOfNew = ({ detail, accounts }: EntryInput) => ({
  ...copies(detail, (line, i) => ({ [`ProjectId${i}`]: line.projectid, [`ProjectAmount${i}`]: line.projectamount })),
  ...copies(accounts, (line, i) => ({ [`AccountId${i}`]: line.accountid, [`Amount${i}`]: line.amount })),
})
/**
 * Covers the subjects only, because the copies of the accounts are spelt differently when a stored
 * entry is edited: `AccountId0` for income, `accountid0` for expense.
 */
const subjectCopiesOfStored = ({ detail }: EntryInput) =>
  copies(detail, (line, i) => ({ [`projectid${i}`]: line.projectid, [`projectamount${i}`]: text(line.projectamount) }))

/** The lines of a stored entry. Added ones have the id 0. */
const storedLines = ({ detail, accounts }: EntryInput) => ({
  Detail: detail.map((line) => ({ id: 0, ...line })),
  Accounts: accounts.map((line) => ({ id: 0, ...line })),
})
/** A draft may be incomplete, but its amounts must be numbers. */
const zeroFilled = (form: EntryInput): EntryInput => ({
  ...form,
  detail: form.detail.map((line) => ({ ...line, projectamount: line.projectamount || 0 })),
  accounts: form.accounts.map((line) => ({ ...line, amount: line.amount || 0 })),
})

export type EntryBodies = Record<'create' | 'edit' | 'draftCreate' | 'draftEdit', (form: EntryInput) => object>

const incomeHead = (form: EntryInput) => ({
  Number: form.number,
  ServiceDate: form.servicedate,
  BrokerageId: form.brokerageid,
  CustomerId: form.relationid,
  Remarks: form.remarks,
})
/**
 * The lines go out with the form's own lower-case keys, while newExpense renames them.
 */
const newIncome = (form: EntryInput) => ({ ...incomeHead(form), Detail: form.detail, Accounts: form.accounts })

export const incomeBodies: EntryBodies = {
  create: (form) => ({ ...newIncome(form), Files: form.Files, ...copiesOfNew(form) }),
  // In storedLines a line's own id overrides the 0 in front of it, so existing lines keep their
  // ids. The copies are built from the same form as the lines, so both have the same order and
  // count.
  edit: (form) => ({
    Id: form.id,
    ...incomeHead(form),
    ...storedLines(form),
    Files: form.Files,
    ...subjectCopiesOfStored(form),
    ...copies(form.accounts, (line, i) => ({ [`AccountId${i}`]: line.accountid, [`Amount${i}`]: text(line.amount) })),
  }),
  // The amounts are filled before the body is built: an empty one goes out as 0. Unlike `create`,
  // a draft sends no copies of the lines.
  draftCreate: (form) => ({ ...newIncome(zeroFilled(form)), Files: '' }),
  // The partner's id goes out twice, as `CustomerId` from the head and as `RelationId`.
  draftEdit: (form) => ({
    Id: form.id,
    ...incomeHead(form),
    ...storedLines(zeroFilled(form)),
    RelationId: form.relationid,
  }),
}

const expenseHead = (form: EntryInput) => ({
  Number: form.number,
  ServiceDate: form.servicedate,
  BrokerageId: form.brokerageid,
  SupplierId: form.relationid,
  Remarks: form.remarks,
})
/**
 * `Remarks` must stay after the spread, since it replaces the head's value: an empty text becomes
 * undefined. The lines are rebuilt key by key, so a field added to a line isn't sent until it is
 * listed here.
 */
const newExpense = (form: EntryInput) => ({
  ...expenseHead(form),
  Remarks: form.remarks || undefined,
  SupplierName: form.relationname,
  BrokerageName: form.brokeragename,
  Detail: form.detail.map((line) => ({
    ProjectId: line.projectid,
    ProjectName: line.projectname,
    ProjectAmount: line.projectamount,
    ProjectRemark: line.projectremark,
  })),
  Accounts: form.accounts.map((line) => ({
    AccountId: line.accountid,
    AccountName: line.accountname,
    Amount: line.amount,
  })),
})

export const expenseBodies: EntryBodies = {
  create: (form) => ({ ...newExpense(form), Files: form.Files, ...copiesOfNew(form) }),
  // The lines go out as the form holds them, not through storedLines, so no id 0 is added. The
  // head's remarks stay as they are, even if empty.
  edit: (form) => ({
    Id: form.id,
    ...expenseHead(form),
    SupplierName: form.relationname,
    BrokerageName: form.brokeragename,
    Detail: form.detail,
    Accounts: form.accounts,
    Files: form.Files,
    ...subjectCopiesOfStored(form),
    ...copies(form.accounts, (line, i) => ({ [`accountid${i}`]: line.accountid, [`amount${i}`]: text(line.amount) })),
  }),
  draftCreate: (form) => ({ ...newExpense(zeroFilled(form)), Files: '' }),
  // Here the lines do pass through storedLines, after their amounts are filled, and keep their
  // lower-case keys.
  draftEdit: (form) => ({
    Id: form.id,
    ...expenseHead(form),
    ...storedLines(zeroFilled(form)),
    RelationId: form.relationid,
  }),
}
