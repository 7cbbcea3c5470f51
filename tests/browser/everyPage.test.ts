import { afterAll, beforeAll, expect, test } from 'vitest'
import { routes } from '../../src/app.config'
import { openApp } from './app'
import { buildApp } from './build'
import { inspector } from './inspector'
import { go } from './steps'

const built = Object.keys(import.meta.glob('/src/pages/**/*.vue')).map((file) => file.slice('/src/'.length, -4))

/** What a page can't be opened without, a file an area. Every other page gets the id of a demo record. */
const queries: Record<string, string> = Object.assign(
  {},
  ...Object.values(import.meta.glob('./queries/*.ts', { eager: true, import: 'default' })),
)

/** The pages by their module, the folder below `pages/`: `-t 'pages/fa '` walks one of them. */
const modules = [...new Set(built.map((path) => path.split('/', 2).join('/')))]

test('the route table and the pages match', () => {
  expect(built.toSorted()).toEqual([...routes.keys()].sort())
})

/** Only a build for development warns of what Vue can't make sense of, and of rights that don't exist. */
let outspoken: Awaited<ReturnType<typeof buildApp>>
beforeAll(async () => {
  outspoken = await buildApp('development')
}, 180_000)
afterAll(() => outspoken.remove())

test.each(modules)('every page of %s opens with the demo data', { timeout: 600_000 }, async (module) => {
  const app = await openApp({ folder: outspoken.folder })
  const { inspect, faults } = inspector(app)
  for (const path of built.filter((path) => path.startsWith(`${module}/`))) {
    const address = `${path}?${queries[path] ?? 'id=1'}`
    await inspect(address, () => go(app, address), { refusals: 'allowed' })
  }
  expect(faults).toEqual([])
})
