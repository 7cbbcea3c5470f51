/*
 * Works out balances, unpaid totals and the brief report from the facts the company object
 * gathers, keeping no figures of its own. Balances add money facts to an account's starting
 * amount, while unpaid figures reduce debt facts through one shared sum. The other routes serve
 * choices: accounts with their balance, the default account, the subject tree and the partner
 * lists.
 */
import { holds, paged, type Account, type Ask, type Facts, type MakeArea, type Partner } from '../../frame/company'
import { inPeriod, sum } from '../../frame/records'

interface Branch {
  id: number
  text: string
  children: Branch[]
}
/**
 * Each debt gives two terms, its amount and its paid part negated. Debts of 100 with 30 paid and
 * 50 with 50 paid give 100 - 30 + 50 - 50 = 70; no debts give an empty list to sum.
 */
const unpaid = (debts: Facts['debt'][]) => sum(debts.flatMap(({ amount, paid }) => [amount, -paid]))

/** What follows from the documents of every module: balances, unpaid totals, the brief report. And what they choose from. */
const ledger: MakeArea = (company) => {
  const { accounts, customers, suppliers, subjects } = company
  // Amounts carry their sign, so a start of 100 with facts of 50 and -20 gives 130.
  const balance = ({ id, start }: Account) =>
    sum([
      start,
      ...company
        .facts('money')
        .filter(({ accountid }) => accountid === id)
        .map(({ amount }) => amount),
    ])
  // Partner ids are compared only after this narrowing, because a customer and a supplier may have
  // the same number.
  const debtsOf = (partner: Facts['debt']['partner']) =>
    company.facts('debt').filter((debt) => debt.partner === partner)
  // Starts at pid 0 and calls itself with each id as the next pid until no row matches, so a leaf
  // has an empty children array. A row whose parent is absent or of another accounttype is left
  // out together with its subtree.
  const branches = (accounttype: number, pid = 0): Branch[] =>
    subjects.rows
      .filter((row) => row.accounttype === accounttype && row.pid === pid)
      .map(({ id, name }) => ({ id, text: name, children: branches(accounttype, id) }))
  // Takes the rows array once, when the routes are built, so the handler sees later partners as
  // long as they are added to that same array.
  const partners =
    ({ rows }: { rows: Partner[] }) =>
    (ask: Ask) =>
      paged(
        rows.filter(({ name, number }) => holds(ask.text('key'), name, number)),
        ask,
      )

  return {
    routes: {
      'POST fs/Account/List': (ask) =>
        paged(
          accounts.rows
            .filter(({ name, isopen }) => holds(ask.text('key'), name) && (isopen || !ask.flag('showopen')))
            .map((account) => ({ ...account, balance: balance(account) })),
          ask,
        ),
      'GET fs/Account/GetDefault': () => accounts.rows.find(({ isdefault }) => isdefault) ?? { id: 0, name: '' },
      'GET fs/billproject/GetList': (ask) => branches(ask.int('accounttype')),
      'POST fs/Supplier/list': partners(suppliers),
      'POST crm/Customer/list': partners(customers),
      'POST psi/Relaction/GetCustomerList': partners(customers),

      'GET fs/IncomeDaily/GetCustomerUnpaidAmount': (ask) =>
        unpaid(debtsOf('customer').filter(({ partnerid }) => partnerid === ask.int('customerid'))),
      'GET fs/PayDaily/GetSupplierUnpaidAmount': (ask) =>
        unpaid(debtsOf('supplier').filter(({ partnerid }) => partnerid === ask.int('supplierid'))),
      'GET fs/BriefReport/GetAccountTotal': (ask) => {
        ask.need('记账.统计报表.记账简报')
        return sum(accounts.rows.map(balance))
      },
      'GET fs/BriefReport/GetInAndOutData': (ask) => {
        ask.need('记账.统计报表.记账简报')
        const inTerm = inPeriod(company, ask.text('term'))
        // Outgoing amounts are negative facts; sign -1 turns -80 and -20 into a reported 100.
        const moved = (type: string, sign: 1 | -1) =>
          sum(
            company
              .facts('money')
              .filter((money) => money.type === type && inTerm(money.date))
              .map(({ amount }) => sign * amount),
          )
        // The term selects debts by their own date. What has been paid on them is deducted in
        // full, whenever that happened.
        const owed = (partner: Facts['debt']['partner']) => unpaid(debtsOf(partner).filter(({ date }) => inTerm(date)))
        return {
          incomeamount: moved('收入管理', 1),
          payamount: moved('支出管理', -1),
          receivableamount: owed('customer'),
          payableamount: owed('supplier'),
        }
      },
    },
  }
}
export default ledger
