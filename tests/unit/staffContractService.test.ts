/*
 * Follows staff contracts through creation, signing, expiry and renewal on a service started
 * in-process. The clock is a variable of the test, so twenty years pass by assigning a new date.
 * The steps build on each other and must stay in this order.
 */
import { afterAll, expect, test } from 'vitest'
import { startService } from '../../server/service'

let now = new Date('2026-05-12T10:00:00+08:00')
/**
 * The service gets a function, not a date, so a later assignment to now moves its clock too.
 */
const service = await startService({ now: () => now })
afterAll(service.stop)
const [company] = service.companies
const call = <Answer>(id: number, route: string, sent: object) =>
  company.call<Answer>(company.people.get(id), route, sent)

test('only a contract with a fixed term needs a later end, and expires', () => {
  // as the form sends it when no term is chosen
  const day = { StartDate: '2026-05-12', EndDate: '2026-05-12' }
  const terms = { StaffId: 12, ...day, WorkLocation: '杭州', ContractWage: 8000 }
  const create = (kind: object) => call(1, 'POST hr/StaffContract/Create', { ...terms, ...kind })
  // Start and end are the same day: type 1 has a fixed term and is refused, while type 2 is
  // accepted below with the same dates.
  expect(() => create({ TypeId: 1, ContractId: 1 })).toThrow('合同结束日期必须晚于开始日期')
  create({ TypeId: 2, ContractId: 3 })

  const newest = (id: number) =>
    call<{ id: number; state: string }[]>(id, 'GET hr/StaffContract/GetContractData', { id })[0]
  call(12, 'GET hr/StaffContract/SignAndEnd', { id: newest(12).id, isSign: true })
  // By now any fixed term here has run out: the contract of person 3 is expired, while the
  // open-ended one of person 12 is still signed.
  now = new Date('2046-05-12T10:00:00+08:00')
  expect([newest(12), newest(3)]).toMatchObject([{ state: '已签署' }, { state: '已过期' }])

  // what has run out may go on without an end
  const { id: Id } = newest(3)
  call(1, 'POST hr/StaffContract/Edit', { ...terms, Id, IsRenew: true, TypeId: 2, ContractId: 3 })
  expect(newest(3)).toMatchObject({ state: '待签署' })
})
