import { readdirSync } from 'node:fs'
import type { Request } from 'playwright-core'
import { expect, test } from 'vitest'
import { routes } from '../../src/app.config'
import { openApp, watchProblems, type App } from './app'

const built = readdirSync(new URL('../../src/pages/', import.meta.url), { recursive: true, encoding: 'utf8' })
  .filter((file) => file.endsWith('.vue'))
  .map((file) => `pages/${file.slice(0, -4)}`)

/** What a page can't be opened without, a file an area. Every other page gets the id of a demo record. */
const queries: Record<string, string> = Object.assign(
  {},
  ...Object.values(import.meta.glob('./queries/*.ts', { eager: true, import: 'default' })),
)

/** Resolves once no request is under way, and what the answers led to has asked nothing more. */
function watchRequests({ page }: App) {
  const underWay = new Set<Request>()
  let started = 0
  page.on('request', (request) => {
    if (request.resourceType() === 'eventsource') return
    underWay.add(request)
    started++
  })
  page.on('requestfinished', (request) => underWay.delete(request))
  page.on('requestfailed', (request) => underWay.delete(request))
  return async () => {
    for (let before = -1; before !== started;) {
      before = started
      await expect.poll(() => [...underWay].map((request) => request.url())).toEqual([])
      await page.evaluate(() => new Promise((drawn) => requestAnimationFrame(() => requestAnimationFrame(drawn))))
    }
  }
}

/** The pages by their module, the folder below `pages/`: `-t 'pages/fa '` walks one of them. */
const modules = [...new Set(built.map((path) => path.split('/', 2).join('/')))]

test('every page has its row in the route table', () => {
  expect(built.filter((path) => !routes.has(path))).toEqual([])
})

test.each(modules)('every page of %s opens with the demo data', { timeout: 600_000 }, async (module) => {
  const app = await openApp()
  const { page, service } = app
  await page.waitForURL(/news/)
  const problems = watchProblems(page)
  const settled = watchRequests(app)

  async function visit(path: string) {
    await page.evaluate((address) => location.assign(address), `#/${path}?${queries[path] ?? 'id=1'}`)
    const top = page.locator(`[data-page="${path}"]:visible`).last()
    await top.waitFor()
    await settled()
    await expect.poll(() => top.getByRole('status', { name: '正在加载中...' }).count()).toBe(0)
    if (await top.getByRole('button', { name: '重试' }).count()) throw new Error('could not load')
  }

  const faults: string[] = []
  for (const path of built.filter((path) => path.startsWith(`${module}/`))) {
    const callsBefore = service.calls.length
    await visit(path).catch((problem: Error) => problems.push(problem.message))
    for (const { route, answer } of service.calls.slice(callsBefore))
      if (answer === 404 || answer === 500) problems.push(`${answer} ${route}`)
    faults.push(...problems.splice(0).map((problem) => `${path}: ${problem}`))
  }
  expect(faults).toEqual([])
})
