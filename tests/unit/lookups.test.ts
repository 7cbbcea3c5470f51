/*
 * Asks the service's lookup routes for one key that is declared and one that is not, so that a
 * misspelt key fails loudly instead of yielding an empty list.
 */
import { afterAll, expect, test } from 'vitest'
import { startService } from '../../server/service'

const service = await startService()
afterAll(service.stop)
const [company] = service.companies
const call = (route: string, sent: object) => company.call(company.people.rows[0], route, sent)

test.each([
  ['POST Common/Enums/List', 'Name', 'remindTYPE'],
  ['POST Common/Category/List', 'Type', 'customerlevel'],
  ['POST Common/Category/SysCategoryList', 'Type', '42'],
  ['GET Common/Enums/GenerateNumber', 'Type', '记账收入'],
])('the stand-in answers %s only for what an area declares', (route, key, known) => {
  // toHaveLength accepts whatever has a length, so one check covers all the routes.
  expect(call(route, { [key]: known })).not.toHaveLength(0)
  expect(() => call(route, { [key]: 'misspelt' })).toThrow(expect.objectContaining({ status: 404 }))
})
