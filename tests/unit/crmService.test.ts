import { afterAll, expect, test } from 'vitest'
import { startService } from '../../server/service'

let now = new Date('2026-05-12T10:00:00+08:00')
const service = await startService({ now: () => now })
afterAll(service.stop)
const [company] = service.companies
/**
 * The owner is the first person and the manager the third; the second is skipped.
 */
const [owner, , manager] = company.people.rows
const call = <Answer>(route: string, sent: object, me = owner) => company.call<Answer>(me, route, sent)
const claim = (id: number) => call('GET crm/Sea/Receive', { id }, manager)
const pool = () => call<{ rows: { id: number }[] }>('POST crm/Sea/list', {}).rows.map(({ id }) => id)

test('the stand-in gives out and takes back pool customers by the rules of their group', () => {
  const group = { Id: 1, Name: '浙江公海', ContinuousCount: 7, CustomerRecoveryRuleId: 2, RecoveryFollowDay: 30 }
  call('POST crm/SeaManagement/Edit', { ...group, Participant: ['1'], ObtainCount: 1 })
  // The manager is not yet among the participants, so the claim fails before any limit counts.
  expect(() => claim(22)).toThrow('成员')
  call('POST crm/SeaManagement/Edit', { ...group, Participant: ['3'], ObtainCount: 1 })
  claim(22)
  expect(() => claim(22)).toThrow('已被领取')
  // ObtainCount is 1 and customer 22 already fills it.
  expect(() => claim(23)).toThrow('领取上限')
  call('GET crm/Customer/ToSea', { SeaId: 1, Customerid: 22 })
  // Having just given 22 back, the manager is barred from it for the 7 days of ContinuousCount.
  // The place in the quota is free again, though, so 23 can be claimed next.
  expect(() => claim(22)).toThrow('7天内')
  claim(23)
  expect(pool()).not.toContain(23)
  // 31 days without a follow-up exceed the 30 of RecoveryFollowDay, so 23 falls back into the
  // pool. Later tests start from this date.
  now = new Date('2026-06-12T10:00:00+08:00')
  expect(pool()).toContain(23)
})

test('a customer with documents is neither deleted nor merged away', () => {
  expect(() => call('GET crm/customer/delete', { ids: '1' })).toThrow('已被使用')
  // Customer 1 would vanish into 20, but with documents it may only be the one that remains.
  expect(() => call('GET crm/customer/merge', { ids: '1,20', masterId: 20 })).toThrow('只能作为主客户')
})

test('a sales order that is written with a contract locks it, until the order is voided', () => {
  type Data = { name: string; customerid: number; warehouseid: number; goods: object[]; amount: number }
  const { customerid, warehouseid, goods, amount } = call<Data>('GET crm/Contract/GetContractData', { Id: 1 })
  const contract = () => call('GET crm/contract/view', { Id: 1 })
  const offered = () =>
    call<{ rows: { id: number }[] }>('POST psi/Relaction/GetContractList', { RelationId: customerid }).rows
  const order = {
    ...{ number: 'XS-1', servicedate: company.today(), brokerageid: 1, customerid, warehouseid, contractid: 1 },
    ...{ detail: goods, amounttype: '其他', accounts: [{ accountid: 1, amount }], ignorewarning: true },
  }
  const { id } = call<{ id: number }>('POST psi/Sales/create', order)
  expect(contract()).toMatchObject({ relationsalesid: id })
  // A contract that already has an order is no longer offered for another.
  expect(offered()).not.toContainEqual(expect.objectContaining({ id: 1 }))
  expect(() => call('POST crm/contract/GenerateSales', { ContractId: 1 })).toThrow('不能生成销售单')
  call('POST psi/Sales/Examine', { ids: id })
  expect(contract()).toMatchObject({ status: '成功结束' })
  call('GET psi/Sales/ToVoid', { ids: id })
  // Voiding resets the link to 0 and reopens the status, which the second order below depends on.
  expect(contract()).toMatchObject({ relationsalesid: 0, status: '执行中' })

  // the others are told to review the next one, not who has made it
  const next = call<{ id: number }>('POST crm/contract/GenerateSales', { ...order, number: 'XS-2' })
  // Takes the top reminder of each person, as the new order should head the list of whoever has to
  // review it.
  const told = [owner, manager].map(
    (person) => call<{ rows: object[] }>('POST Remind/RemindList', { module: 'psi', type: 2 }, person).rows[0],
  )
  expect(told).toEqual([
    expect.not.objectContaining({ relationid: next.id }),
    expect.objectContaining({ relationid: next.id }),
  ])
  call('POST psi/Sales/Examine', { ids: next.id })
  // Voided again because the next test expects exactly the two ordered contracts of the demo.
  call('GET psi/Sales/ToVoid', { ids: next.id })
})

test("the demo's ordered contracts stand as their orders do, and what was paid counts in the brief", () => {
  const { rows } = call<{ rows: { relationsalesid: number; status: string }[] }>('POST crm/contract/list', {})
  expect(rows.filter((row) => row.relationsalesid).map(({ status }) => status)).toEqual(['成功结束', '完成未结清'])
  const brief = call<{ contractpayamount: number }>('GET crm/Customer/Index', { type: '本年' })
  expect(brief.contractpayamount).toBeGreaterThan(0)
})

test('a follow-up that is left on the first state sets no customer back', () => {
  const after = (FollowStatusId: number) => {
    call('POST crm/Follow/create', { ModuleId: 1, RelationId: 2, ActionTypeId: 1, FollowStatusId })
    return call<{ followstatusname: string }>('GET crm/customer/view', { Id: 2 }).followstatusname
  }
  // The calls run from left to right: state 1 leaves 成交 standing, and state 5 then does change it
  // to 搁置.
  expect([after(1), after(5)]).toEqual(['成交', '搁置'])
})

test("a follow-up names its customer, or the lead that isn't one yet", () => {
  for (const ModuleId of [5, 3])
    call('POST crm/Follow/create', { ModuleId, RelationId: 1, ActionTypeId: 1, FollowStatusId: 1 })
  const { rows } = call<{ rows: { customername: string }[] }>('POST crm/Follow/list', {})
  // The two follow-ups just written are expected at the head of the list.
  expect(rows.slice(0, 2).map(({ customername }) => customername)).toEqual(['萧山雁坪物流园', '杭州岚舟贸易有限公司'])
})

test("a manager's list still has the customers of a subordinate who has left, as the reports do", () => {
  const customers = () =>
    call<{ total: number }>('POST crm/Customer/list', { SearchType: '我下属的客户' }, manager).total
  const before = customers()
  call('CALL hr/Staff/Depart', { id: 4, day: company.today() })
  expect(customers()).toBe(before)
  // Takes the departure back, so that the shared company has its staff again.
  call('CALL hr/Staff/Stay', { id: 4 })
})

test('a reminder becomes a message at its time, once', async () => {
  const reminder = { RelationId: 2, Remarks: '寄样品', RemindTime: company.time(1, '09:30:00'), RemindPeopleId: [12] }
  call('POST crm/Contract/Remind/Save', reminder)
  // The messages are fetched over HTTP with the token of person 12, whom the reminder is for.
  const headers = { Authorization: `Bearer ${service.signIn(company.people.get(12).mobile).token}` }
  async function toldAt(time: string) {
    now = new Date(time)
    const answer = await fetch(`${service.url}/api/Remind/RemindList?module=crm`, { method: 'POST', headers })
    return ((await answer.json()) as { rows: { remarks: string }[] }).rows.filter((row) => row.remarks === '寄样品')
  }
  // All three times are worked out before toldAt moves the clock, so they belong to the same day.
  const [early, due, later] = ['09:29', '09:30', '09:31'].map((clock) => company.time(1, clock))
  expect(await toldAt(early)).toEqual([])
  expect(await toldAt(due)).toMatchObject([{ type: 202, relationid: 2 }])
  // Asking again a minute later must not create a second message.
  expect(await toldAt(later)).toHaveLength(1)
})

test.each([
  ['GET crm/Clue/Dynamics', { id: 1 }],
  ['GET crm/Contract/Dynamics', { id: 1 }],
  ['GET crm/Customer/Dynamics', { id: 1 }],
  ['GET crm/follow/view', { Id: 1 }],
  ['POST crm/Customer/Participant/List', { Id: 1 }],
  ['GET crm/Clue/Participant/AllPartake', { Id: 1 }],
  ['GET crm/Contract/Participant/PartakeStaff', { Id: 1 }],
  ['GET crm/Opportunity/Participant/Follow', { Id: 1 }],
  ['GET crm/Customer/Remind/List', { Id: 1 }],
  ['GET crm/Contract/Goods/GetContractGoods', { Id: 1 }],
])('%s is refused to somebody without rights', (route, sent) => {
  // The spread makes a copy, so the manager in the shared company keeps his rights.
  expect(() => call(route, sent, { ...manager, isadmin: false, rights: [] })).toThrow('权限')
})
