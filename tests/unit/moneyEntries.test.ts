/*
 * Checks what income and expense entries send to the service, how their totals are worked out and
 * what an incomplete entry is told. One form factory feeds all the tests, and the expected bodies
 * are put together from shared fragments, because the requests differ in key spelling, row ids and
 * treatment of empty fields. A change to the factory's defaults therefore reaches nearly every
 * expectation.
 */
import { expect, test } from 'vitest'
import { expense, income, type EntryKind } from '@/business/money/entries/entries'
import { entryRules, entryValues, totals, type EntryInput } from '@/business/money/entries/entryForm'
import { checkRules } from '@/util/form'

/**
 * The second subject has no amount on purpose: it shows how empty amounts are sent and makes the
 * default entry incomplete.
 */
const form = (change: Partial<EntryInput> = {}): EntryInput => ({
  number: 'SR001',
  servicedate: '2026-05-12',
  brokerageid: 2,
  brokeragename: '陈静',
  relationid: 7,
  relationname: '砥墨',
  detail: [
    { projectid: 3, projectname: '收入/服务', projectamount: '100', projectremark: '首付' },
    { projectid: 4, projectname: '收入/租金', projectamount: '', projectremark: '' },
  ],
  accounts: [{ accountid: 1, accountname: '现金', amount: 80 }],
  remarks: '',
  Files: 'a.png',
  ...change,
})
/**
 * Merged into the form, this makes it an entry already saved, whose account row has an id of its
 * own.
 */
const stored = { id: 9, accounts: [{ id: 5, accountid: 1, accountname: '现金', amount: 80 }] }

/**
 * Kept without Remarks because a new expense with an empty remark does not send that field.
 */
const unremarked = { Number: 'SR001', ServiceDate: '2026-05-12', BrokerageId: 2 }
const head = { ...unremarked, Remarks: '' }
/**
 * Besides the row lists, some bodies repeat the ids and amounts as flat fields numbered from 0.
 */
const copies = { ProjectId0: 3, ProjectAmount0: '100', ProjectId1: 4, ProjectAmount1: '', AccountId0: 1, Amount0: 80 }
/**
 * A correction spells the subjects' flat fields in lower case, unlike a new entry.
 */
const corrected = { Id: 9, Files: 'a.png', projectid0: 3, projectamount0: '100', projectid1: 4, projectamount1: '' }
const names = { SupplierName: '砥墨', BrokerageName: '陈静' }
/**
 * Expenses capitalise the keys inside the rows too. The amount of the second row is a parameter
 * because a new entry sends it empty and a draft sends 0.
 */
const spelt = (second: string | number) => ({
  Detail: [
    { ProjectId: 3, ProjectName: '收入/服务', ProjectAmount: '100', ProjectRemark: '首付' },
    { ProjectId: 4, ProjectName: '收入/租金', ProjectAmount: second, ProjectRemark: '' },
  ],
  Accounts: [{ AccountId: 1, AccountName: '现金', Amount: 80 }],
})
const { detail, accounts } = form()
/**
 * Drafts replace an empty amount by 0.
 */
const filled = [detail[0], { ...detail[1], projectamount: 0 }]
/**
 * The row is spread after the default, so a stored id wins and a row without one gets 0.
 */
const known = <Row extends object>(rows: Row[]) => rows.map((row) => ({ id: 0, ...row }))

// Both corrections send the account amount as the text '80', but income spells its flat account
// fields with capitals and expense without. New drafts send an empty Files although the form has
// one, and a draft kept on sends the partner under SupplierId and RelationId.
test.each<[string, object, object]>([
  [
    'a new income',
    income.bodies.create(form()),
    { ...head, CustomerId: 7, Detail: detail, Accounts: accounts, Files: 'a.png', ...copies },
  ],
  [
    'a new expense',
    expense.bodies.create(form()),
    { ...unremarked, SupplierId: 7, ...names, ...spelt(''), Files: 'a.png', ...copies },
  ],
  [
    'a corrected income',
    income.bodies.edit(form(stored)),
    {
      ...{ ...head, ...corrected, CustomerId: 7, Detail: known(detail), Accounts: stored.accounts },
      ...{ AccountId0: 1, Amount0: '80' },
    },
  ],
  [
    'a corrected expense',
    expense.bodies.edit(form(stored)),
    {
      ...{ ...head, ...corrected, SupplierId: 7, ...names, Detail: detail, Accounts: stored.accounts },
      ...{ accountid0: 1, amount0: '80' },
    },
  ],
  [
    'an income put aside',
    income.bodies.draftCreate(form()),
    { ...head, CustomerId: 7, Detail: filled, Accounts: accounts, Files: '' },
  ],
  [
    'an expense put aside',
    expense.bodies.draftCreate(form({ remarks: '年后付' })),
    { ...head, Remarks: '年后付', SupplierId: 7, ...names, ...spelt(0), Files: '' },
  ],
  [
    'a draft kept on',
    expense.bodies.draftEdit(form(stored)),
    { ...head, Id: 9, SupplierId: 7, RelationId: 7, Detail: known(filled), Accounts: stored.accounts },
  ],
])('the service gets %s', (_, body, expected) => expect(body).toEqual(expected))

test.each([
  [['0.1', '0.2'], ['0.3'], { total: 0.3, paid: 0.3, arrears: '' }],
  [['100.1', '200.2'], ['287.8'], { total: 300.3, paid: 287.8, arrears: '12.50' }],
  [['12.346', 'x', ''], ['20'], { total: 12.35, paid: 20, arrears: '' }],
  [['1234567.89', '0.01'], ['1234567', 0.5], { total: 1234567.9, paid: 1234567.5, arrears: '0.40' }],
])('the totals of %j and %j', (subjects, money, expected) => {
  // One line and one account serve as patterns; just their amounts are replaced.
  const {
    detail: [line],
    accounts: [account],
  } = form()
  expect(
    totals({
      detail: subjects.map((projectamount) => ({ ...line, projectamount })),
      accounts: money.map((amount) => ({ ...account, amount })),
    }),
  ).toEqual(expected)
})

// The checks run from the head through the subjects to the accounts, so the empty second amount
// hides the empty account. A row's number appears in the message when there are several rows and
// is left out for a single one. A comma in an amount is a format error.
test.each<[EntryKind, Partial<EntryInput>, string | undefined]>([
  [income, { number: '', relationid: 0 }, '请填写单据编号'],
  [income, { relationid: 0 }, '请选择客户'],
  [expense, { relationid: 0 }, '请选择供应商'],
  [income, { accounts: [{ accountid: 0, accountname: '', amount: '' }] }, '科目2金额不能为空'],
  [income, { detail: [{ ...detail[0], projectid: 0 }] }, '请选择科目的科目选项'],
  [income, { detail: [{ ...detail[0], projectamount: '1,2' }] }, '科目金额格式错误'],
  [
    income,
    { detail: [detail[0]], accounts: [accounts[0], { ...accounts[0], accountid: 0 }] },
    '请选择结算账户2的账户选项',
  ],
  [income, { detail: [detail[0]] }, undefined],
  [income, { ...stored, detail: [detail[0]] }, undefined],
  [expense, { id: 9, detail: [detail[0]], accounts: [{ ...accounts[0], amount: '八十' }] }, '结算账户金额格式错误'],
])('what an entry lacks: %#', (kind, change, message) => {
  // The rules are built from the same entry as the values, since they depend on its rows.
  const entry = form(change)
  expect(checkRules(entryValues(entry), entryRules(kind, entry))).toBe(message)
})
