/*
 * Checks the accounts of the service's demo company through its routes. All the tests share one
 * running service, and what they record stays there for the next. So they compare with figures
 * read just before, or with a second route, instead of fixed sums.
 */
import { afterAll, expect, test } from 'vitest'
import { startService } from '../../server/service'

const service = await startService()
afterAll(service.stop)
const [company] = service.companies
const call = <Answer>(route: string, sent: object) => company.call<Answer>(company.people.rows[0], route, sent)
/**
 * Amounts arrive as texts; whole cents make sums and differences exact.
 */
const cents = (amount: string) => Math.round(Number(amount) * 100)

test("in the demo, an account's balance is its opening amount and what the two funds flows list", () => {
  const { rows } = call<{ rows: { id: number; initialamount: string; balance: string }[] }>('POST fs/Account/List', {})
  for (const { id: AccountId, initialamount, balance } of rows) {
    // Both books move the same account, so each flow is netted and the two are added to the
    // opening amount.
    const [fs, psi] = ['fs', 'psi'].map((book) => {
      const flow = call<{ inamount: string; outamount: string }>(`POST ${book}/FundsFlow/list`, { AccountId })
      return cents(flow.inamount) - cents(flow.outamount)
    })
    expect(cents(initialamount) + fs + psi).toBe(cents(balance))
  }
})

test('what is collected today counts in this month, also on a debt from an earlier one', () => {
  // Swapping the last two characters of the date for 01 gives the first of the month, so
  // 2026-05-12 becomes 2026-05-01.
  const [first, today] = [company.today().replace(/..$/, '01'), company.today()]
  const days = { BusinessDate1: first, BusinessDate2: today }
  const collected = () => cents(call<{ recpayamount: string }>('POST fs/Receivable/list', days).recpayamount)
  const { rows } = call<{ rows: { id: number; servicedate: string }[] }>('POST fs/Receivable/list', { PageSize: 99 })
  // Dates in this form sort as texts. The demo data must hold a debt from before this month.
  const old = rows.find(({ servicedate }) => servicedate < first)!
  const before = collected()
  const collection = { ReceivableId: old.id, Number: 'SK-1', AccountId: 1, PayAmount: 5, BelongerId: 1 }
  // Recording takes two steps: the answer of CreateDetails is what Examine receives.
  call('GET fs/Receivable/Examine', call<object>('POST fs/Receivable/CreateDetails', collection))
  // The 5 paid are 500 cents, counted although the debt itself lies outside the dates asked for.
  expect(collected() - before).toBe(500)
})

test('a debt counts among those that have arisen also when it is paid', () => {
  type Debts = { rows: { id: number; unpaidamount: string }[]; recdifferenceamount: string }
  const listed = () => call<Debts>('POST fs/Receivable/list', { PageSize: 99 })
  const { rows, recdifferenceamount } = listed()
  // The first debt is paid in full, by exactly its unpaid amount.
  const [{ id: ReceivableId, unpaidamount: PayAmount }] = rows
  const collection = { ReceivableId, Number: 'SK-2', AccountId: 1, PayAmount, BelongerId: 1 }
  call('GET fs/Receivable/Examine', call<object>('POST fs/Receivable/CreateDetails', collection))
  // The paid debt leaves the rows, yet the sum beside them stays as it was.
  expect(listed()).toMatchObject({ rows: rows.slice(1), recdifferenceamount })
})

test.each([
  ['IncomeDaily', 'Customer', 'Receivable', 'recunpaidamount'],
  ['PayDaily', 'Supplier', 'Payable', 'payunpaidamount'],
])('a surplus on one %s settles nothing else: the form says what the list does', (entry, partner, debts, total) => {
  // The partner's name forms the key, so the same steps serve customers and suppliers.
  const id = { [`${partner}Id`]: 1 }
  const written = {
    ...id,
    servicedate: company.today(),
    brokerageid: 1,
    detail: [{ projectid: 3, projectamount: 100 }],
  }
  // Each entry is worth 100: paying 40 leaves 60 owed, paying 150 leaves 50 over. That surplus
  // must not lower what the form reports below the list's total.
  for (const amount of [40, 150]) {
    const sent = { ...written, number: `D-${amount}`, accounts: [{ accountid: 1, amount }] }
    call(`POST fs/${entry}/Examine`, { ids: call<{ id: number }>(`POST fs/${entry}/create`, sent).id })
  }
  const owed = cents(call<Record<string, string>>(`POST fs/${debts}/list`, id)[total])
  // Without this, two zeros would also agree.
  expect(owed).toBeGreaterThan(0)
  expect(cents(call(`GET fs/${entry}/Get${partner}UnpaidAmount`, id))).toBe(owed)
})
