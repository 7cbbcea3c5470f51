/*
 * Starts the demo company at chosen moments and checks that its invented data agrees with itself.
 * Each test gets a service of its own from startedAt and asks it as the owner unless told
 * otherwise. The documents table ties every kind of bill to its list, its view, the right it needs
 * and the code of its reminder, and two tests walk through it. The rest compares payroll, books
 * and stock with one another.
 */
import { expect, test } from 'vitest'
import { startService } from '../../server/service'

type Row = Record<string, string | number>
/** The demo company as the owner finds it when the service starts at that time. */
async function startedAt(time: string) {
  const service = await startService({ now: () => new Date(time) })
  // The server can stop at once, since company.call reaches the routes without HTTP.
  await service.stop()
  const [company] = service.companies
  const ask = <Answer>(route: string, sent = {}, me = company.people.get(1)) => company.call<Answer>(me, route, sent)
  // The large page size keeps paging from hiding rows, unless a caller sends its own.
  const list = (route: string, sent = {}) => ask<{ rows: Row[] }>(route, { pagesize: 1000, ...sent }).rows
  return { company, ask, list }
}
/**
 * The last two kinds have no reminder code and are left out where reminders are checked.
 */
const documents: [list: string, view: string, right: string, reminder?: number][] = [
  ['POST fs/IncomeDaily/list', 'GET fs/IncomeDaily/views', '记账.收入管理', 600],
  ['POST fs/PayDaily/list', 'GET fs/PayDaily/views', '记账.支出管理', 601],
  ['POST fs/BillTransfer/list', 'GET fs/BillTransfer/views', '记账.账户转账', 602],
  ['POST psi/BillTransfer/list', 'GET psi/BillTransfer/views', '进销存.账户转账', 402],
  ['POST psi/Sales/list', 'GET psi/Sales/GetSalesData', '进销存.销售单', 405],
  ['POST psi/SalesReturn/list', 'GET psi/SalesReturn/GetSalresReturn', '进销存.销售退货', 406],
  ['POST psi/Stock/list', 'GET psi/Stock/Views', '进销存.进货单', 407],
  ['POST psi/StockReturn/list', 'GET psi/StockReturn/Views', '进销存.进货退货', 408],
  ['POST psi/InventoryAllocation/list', 'GET psi/InventoryAllocation/views', '进销存.库存调拨'],
  ['POST psi/InventoryCheck/list', 'GET psi/InventoryCheck/views', '进销存.库存盘点'],
]
const modules = ['oa', 'crm', 'apv', 'psi', 'hr', 'fs']

test.each([
  '2026-05-12T10:00',
  '2027-01-01T00:00',
  '2027-01-01T00:10',
  '2027-01-01T14:00',
  '2027-01-02T07:30',
  '2026-02-28T23:59',
  '2026-03-01T00:10',
  '2026-03-03T08:20',
  '2026-06-15T00:01',
  '2026-06-15T18:00',
  '2026-08-31T12:00',
  '2028-02-29T09:00',
])('started at %s, the demo is in the middle of its month, and nothing that has happened lies ahead', async (now) => {
  const { ask, list, company } = await startedAt(now)
  // Both books must show income and spending this month, even when it began only minutes ago.
  for (const book of ['fs', 'psi'])
    for (const figure of Object.values(ask<object>(`GET ${book}/BriefReport/GetInAndOutData`, { term: '本月' })))
      expect(figure).toBeGreaterThan(0)

  for (const [route, view] of documents) {
    const bills = list(route).map(({ id }) => {
      // Some views wrap the bill in data and others answer with the bill itself.
      const answer = ask<{ data?: Row } & Row>(view, { id })
      return answer.data ?? answer
    })
    // A number used twice would make the set smaller than the list.
    expect(new Set(bills.map(({ number }) => number)).size).toBe(bills.length)
    const times = bills.flatMap((bill) => [bill.createddatetime, bill.reviewertime, bill.servicedate])
    // The times are compared as text. A bill without a reviewertime passes, because comparing
    // undefined gives false.
    expect(times.filter((time) => time > company.time())).toEqual([])
  }
  const { broadcast } = ask<{ broadcast: Row[] }>('GET Remind/GetCount')
  const messages = modules.flatMap((module) => list('POST Remind/RemindList', { module }))
  const times = [...broadcast.map((row) => row.createddatetime), ...messages.map((row) => row.time)]
  expect(times.filter((time) => time > company.time())).toEqual([])
})

test('a reminder tells of its record who has written it and when, and he had the right to', async () => {
  const { company, ask, list } = await startedAt('2026-05-12T10:00')
  const messages = modules.flatMap((module) => list('POST Remind/RemindList', { module }))
  for (const [, view, right, code] of documents.filter(([, , , reminder]) => reminder)) {
    const own = messages.filter(({ type }) => type === code)
    // Without this the loop below would pass for a kind that has no reminders at all.
    expect(own).not.toHaveLength(0)
    for (const { relationid: id, createpersonid, time } of own) {
      const answer = ask<{ data?: Row } & Row>(view, { id })
      expect(answer.data ?? answer).toMatchObject({ createpersonid, createddatetime: time })
      // The right to create is the table's entry with 新建 behind it, such as 记账.收入管理.新建.
      expect(company.may(company.people.get(Number(createpersonid)), `${right}.新建`)).toBe(true)
    }
  }
})

test('the books hold what the payroll has paid, and the trade earns it', async () => {
  const { company, ask, list } = await startedAt('2026-05-12T10:00')
  // Takes the second payroll in the list; its payments are looked up in the books on 15 April.
  const [, { id }] = list('POST HR/StaffManage/SalaryBenefits/list')
  const pay = ask<Record<string, number>>('POST hr/StaffManage/SalaryBenefits/Payrolls', { id })
  const booked = list('POST fs/PayDaily/list', { servicedate1: '2026-04-15', servicedate2: '2026-04-15' })
  // Three payments are expected: the net wages, the social insurance and fund shares of staff and
  // company in one sum, and the income tax.
  const paid = [pay.finalpaying, pay.sspersonal + pay.sscompany + pay.afpersonal + pay.afcompany, pay.personaltax]
  const amounts = booked.map(({ payamount }) => Number(payamount))
  for (const amount of paid) expect(amounts).toContainEqual(expect.closeTo(amount))

  const sold = company.facts('stock').filter(({ type, date }) => type === '销售' && date.startsWith('2026-04'))
  const margins = sold.map(({ goodsid, quantity }) => {
    const { retailprice, stockprice } = company.goods.get(goodsid)
    // Sales carry negative quantities, hence the minus: -3 pieces with a margin of 20 earn 60.
    return -quantity * (retailprice - stockprice)
  })
  // Without a starting value reduce throws on an empty list, so a month without sales fails too.
  expect(margins.reduce((total, margin) => total + margin)).toBeGreaterThan(pay.finalpaying)
})

test('no warehouse has ever given out more than it held', async () => {
  const { company } = await startedAt('2026-05-12T10:00')
  const held = new Map<string, number>()
  // Within one date the arrivals go first: with +10 and -4 on the same day, the 10 are there
  // before the 4 leave.
  const moves = company.facts('stock').sort((a, b) => a.date.localeCompare(b.date) || b.quantity - a.quantity)
  for (const { goodsid, warehouseid, quantity } of moves) {
    const place = `${company.goods.get(goodsid).name} in ${warehouseid}`
    held.set(place, (held.get(place) ?? 0) + quantity)
    // Checked after every single move, since a final balance above zero could hide a shortage in
    // between.
    expect(held.get(place), place).toBeGreaterThanOrEqual(0)
  }
})
