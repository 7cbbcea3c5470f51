import { readdirSync } from 'node:fs'
import type { Request } from 'playwright-core'
import { expect, test } from 'vitest'
import { routes } from '../../src/app.config'
import { openApp, type App } from './app'

const built = readdirSync(new URL('../../src/pages/', import.meta.url), { recursive: true, encoding: 'utf8' })
  .filter((file) => file.endsWith('.vue'))
  .map((file) => `pages/${file.slice(0, -4)}`)

/** What a page can't be opened without. Every other page gets the id of a record that the demo company has. */
const queries: Record<string, string> = {
  'pages/main/main': 'isabout=true',
  'pages/fs/incomedaily/views/views': 'id=2',
  'pages/news/list/list': 'type=fs&title=记账',
  'pages/search/searchDetail': 'type=address',
  'pages/fs/incomedaily/edit/edit': 'id=2',
}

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

test('every page of the route table that is built opens with the demo data', { timeout: 600_000 }, async () => {
  expect(built.filter((path) => !routes.has(path))).toEqual([])
  const app = await openApp()
  const { page, service } = app
  await page.waitForURL(/news/)
  const settled = watchRequests(app)
  for (const path of built) {
    await page.evaluate((address) => location.assign(address), `#/${path}?${queries[path] ?? 'id=1'}`)
    const top = page.locator(`[data-page="${path}"]:visible`).last()
    await top.waitFor()
    await settled()
    await expect.poll(() => top.getByRole('status', { name: '正在加载中...' }).count(), { message: path }).toBe(0)
    const unknown = service.calls.filter(({ answer }) => answer === 404 || answer === 500)
    expect(unknown.map(({ route, answer }) => `${path}: ${answer} ${route}`)).toEqual([])
    expect(await top.getByRole('button', { name: '重试' }).count(), `${path} could not load`).toBe(0)
  }
})
