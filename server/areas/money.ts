/*
 * Keeps income and expense entries in one table and builds the same set of routes for each kind.
 * Since both sets work on that table, a lookup by id must also check the kind. Partner names,
 * totals and the state label are derived from the entry on reading. Reviewing, rejecting and
 * voiding write marks onto the entry, which the label then ranks. Plain lists of accounts,
 * suppliers and customers complete the area.
 */
import { holds, paged, Refusal, type Ask, type MakeArea, type Row } from '../company'

/**
 * relationid points into customers for income and into suppliers for expense, so it means nothing
 * without kind. The three flags are independent and can be true together, as for an entry reviewed
 * and later voided.
 */
interface Entry extends Row {
  kind: 'income' | 'expense'
  number: string
  servicedate: string
  brokerageid: number
  relationid: number
  remarks: string
  detail: { projectid: number; projectname: string; projectamount: number; projectremark: string }[]
  accounts: { accountid: number; amount: number }[]
  isreview: boolean
  isreject: boolean
  isvoid: boolean
  rejectcontent: string
  createpersonid: number
  createddatetime: string
  reviewerid: number
  reviewertime: string
}
/**
 * Rounds once at the end, so 0.1 + 0.2 gives 0.3 and not 0.30000000000000004. Empty or null
 * amounts count as 0, and an empty list gives 0.
 */
const sum = (amounts: number[]) => Math.round(amounts.reduce((all, amount) => all + Number(amount || 0), 0) * 100) / 100

/** Bookkeeping: one ledger of entries, from which balances and unpaid totals follow. */
const money: MakeArea = (company) => {
  const { accounts, customers, suppliers, subjects } = company
  const start: Omit<Entry, 'id'>[] = []
  if (company.demo)
    for (let i = 0; i < 64; i++) {
      // Multiples of 3 are expenses and the others income, which makes 22 expenses and 42 incomes
      // out of 64.
      const kind = i % 3 ? 'income' : 'expense'
      // Only subjects with a parent are used, which the project name below relies on. Accounttype
      // 0 belongs to income and the other values to expense.
      const chosen = subjects.rows.filter((row) => row.pid && (row.accounttype === 0) === (kind === 'income'))
      // i = 7 gives the single amount 35600, since 7 % 5 is 2. Multiples of 5 get three lines
      // instead, adding up to 1234868.19.
      const amounts = i % 5 ? [[1280, 99.9, 35600, 420.5, 7.2][i % 5]] : [1234567.89, 300.1, 0.2]
      const total = sum(amounts)
      // Entries 0 to 4 carry no flag. From 5 on, multiples of 6 are rejected and the others
      // reviewed; of those, 11, 22, 33, 44 and 55 are void too. Multiples of 7 are paid to 80
      // percent, rounded down: i = 7 pays 28480 of 35600.
      start.push({
        kind,
        number: `${kind === 'income' ? 'SR' : 'ZC'}${company.today(-i).replaceAll('-', '')}001`,
        servicedate: company.today(-i),
        brokerageid: (i % 4) + 1,
        relationid: (i % (kind === 'income' ? customers : suppliers).rows.length) + 1,
        remarks: i % 4 ? '' : '按合同约定分两次付清，余款月底前到账。',
        detail: amounts.map((projectamount, line) => {
          // Adding line gives neighbouring lines different subjects where there are several, and
          // the remainder wraps round at the end of the list.
          const subject = chosen[(i + line) % chosen.length]
          const above = subjects.rows.find(({ id }) => id === subject.pid)
          return {
            projectid: subject.id,
            projectname: `${above?.name}/${subject.name}`,
            projectamount,
            projectremark: line ? '' : '货款',
          }
        }),
        accounts: [{ accountid: (i % 4) + 1, amount: i % 7 ? total : Math.floor(total * 0.8) }],
        isreview: i > 4 && i % 6 !== 0,
        isreject: i > 4 && i % 6 === 0,
        isvoid: i > 4 && i % 11 === 0 && i % 6 !== 0,
        rejectcontent: i % 12 ? '' : '金额与收据不符，请核对后重新提交',
        createpersonid: 2,
        createddatetime: company.time(-i, '09:12'),
        reviewerid: 1,
        reviewertime: company.time(-i, '17:40'),
      })
    }
  const entries = company.table<Entry>(start)
  // Picks the table by kind before searching, as the same id can occur in both. A partner that is
  // not found gives an empty name.
  const partnerOf = ({ kind, relationid }: Entry) =>
    (kind === 'income' ? customers : suppliers).rows.find(({ id }) => id === relationid)?.name ?? ''
  const total = ({ detail }: Entry) => sum(detail.map((line) => line.projectamount))
  // Paid comes from the account lines and the total from the detail lines, so the two differ for
  // an entry settled in part.
  const paid = (entry: Entry) => sum(entry.accounts.map((line) => line.amount))
  // The order decides where several flags are set: a reviewed entry that is also void shows as
  // 已作废.
  const state = ({ isvoid, isreview, isreject }: Entry) =>
    isvoid ? '已作废' : isreview ? '已审核' : isreject ? '已驳回' : '未审核'

  // entity goes into the paths and right into the permission names. The keys differ between the
  // two calls, so both results can be spread into one routes object without overwriting each
  // other.
  const family = (kind: Entry['kind'], entity: string, right: string) => {
    // key names the request field with the id, because some routes send id and others ids. An
    // expense asked for through an income route is refused.
    const one = (ask: Ask, key: string) => {
      const entry = entries.get(ask.int(key))
      if (entry.kind !== kind) throw new Refusal('数据不存在')
      return entry
    }
    return {
      // A filter left empty or 0 lets every entry of the kind through. Dates are compared as text,
      // which needs year-first dates of fixed width. Status counts from 1, so 3 selects 已驳回. Of a
      // project name such as A/B only B is shown.
      [`POST FS/${entity}/list`]: (ask: Ask) =>
        paged(
          entries.rows
            .filter((entry) => entry.kind === kind)
            .filter(({ servicedate }) => !ask.text('servicedate1') || servicedate >= ask.text('servicedate1'))
            .filter(({ servicedate }) => !ask.text('servicedate2') || servicedate <= ask.text('servicedate2'))
            .filter((entry) => holds(ask.text('key'), entry.number, partnerOf(entry), entry.remarks))
            .filter((entry) => !ask.int('relationid') || entry.relationid === ask.int('relationid'))
            .filter(
              (entry) =>
                !ask.int('status') || state(entry) === ['未审核', '已审核', '已驳回', '已作废'][ask.int('status') - 1],
            )
            .map((entry) => ({
              id: entry.id,
              statename: state(entry),
              projects: entry.detail.map(({ projectname }) => projectname.split('/').at(-1)).join('、'),
              ispc: entry.id % 5 === 0,
              relationname: partnerOf(entry),
              servicedate: entry.servicedate,
              payamount: paid(entry),
            })),
          ask,
        ),
      [`GET fs/${entity}/views`]: (ask: Ask) => {
        const entry = one(ask, 'id')
        // The stored entry is spread first, so that the account lines with names replace the plain
        // ones in the answer. The lines are copied, leaving the table as it was.
        return {
          ...entry,
          relationname: partnerOf(entry),
          brokeragename: company.nameOf(entry.brokerageid),
          accounts: entry.accounts.map((line) => ({ ...line, accountname: accounts.get(line.accountid).name })),
          totalamount: total(entry),
          payamount: paid(entry),
          files: [],
          createpersonname: company.nameOf(entry.createpersonid),
          reviewername: company.nameOf(entry.reviewerid),
        }
      },
      [`POST fs/${entity}/Examine`]: (ask: Ask) => {
        ask.need(`记账.${right}.审核`)
        const entry = one(ask, 'ids')
        // Without this a second review would overwrite the first reviewer and the time.
        if (entry.isreview) throw new Refusal('该单据已审核')
        Object.assign(entry, { isreview: true, reviewerid: ask.me.id, reviewertime: company.time() })
      },
      [`POST fs/${entity}/RejectHandle`]: (ask: Ask) => {
        ask.need(`记账.${right}.驳回`)
        Object.assign(one(ask, 'id'), { isreject: true, rejectcontent: ask.text('content') })
      },
      [`POST fs/${entity}/ToVoid`]: (ask: Ask) => {
        ask.need(`记账.${right}.作废`)
        // The entry stays in the table and in the list; only its state label changes, since void
        // outranks the other flags.
        one(ask, 'ids').isvoid = true
      },
    }
  }
  return {
    routes: {
      ...family('income', 'IncomeDaily', '收入管理'),
      ...family('expense', 'PayDaily', '支出管理'),
      'POST fs/Account/List': (ask) => paged(accounts.rows, ask),
      'POST fs/Supplier/list': (ask) =>
        paged(
          suppliers.rows.filter(({ name }) => holds(ask.text('key'), name)),
          ask,
        ),
      'POST crm/Customer/list': (ask) =>
        paged(
          customers.rows.filter(({ name }) => holds(ask.text('key'), name)),
          ask,
        ),
    },
  }
}
export default money
