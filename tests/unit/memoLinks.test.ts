/*
 * Walks through the kinds of record that a memo can link and checks each against the running
 * service and the route table.
 */
import { expect, onTestFinished, test } from 'vitest'
import { routes } from '@/app.config'
import { linkedTexts, memoLinkKinds, type LinkedInfo } from '@/business/memo/links'
import { startService } from '../../server/service'

test('every kind of record that a memo can link is listed by the service, has a name, and opens a page', async () => {
  const service = await startService()
  onTestFinished(service.stop)
  const [company] = service.companies
  // The fixed count catches a kind that gets lost, which the loop would pass over.
  expect(memoLinkKinds).toHaveLength(17)
  for (const { moduleid, typeName, url, modular, viewurl } of memoLinkKinds) {
    const { rows } = company.call<{ rows: LinkedInfo[] }>(company.people.get(1), `POST ${url}`, { modular })
    // This needs at least one row of each kind in the service's data.
    expect(linkedTexts(moduleid, rows[0])[0], typeName).toBeTruthy()
    expect(routes.has(viewurl.slice(1)), typeName).toBe(true)
  }
})
