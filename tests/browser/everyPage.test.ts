import { readdirSync } from 'node:fs'
import { expect, test } from 'vitest'
import { routes } from '../../src/app.config'
import { openApp, type App } from './app'

const built = readdirSync(new URL('../../src/pages/', import.meta.url), { recursive: true, encoding: 'utf8' })
  .filter((file) => file.endsWith('.vue'))
  .map((file) => `pages/${file.slice(0, -4)}`)

/** What a page can't be opened without. Every other page gets the id of a record that the demo company has. */
const queries: Record<string, string> = {
  'pages/fs/incomedaily/views/views': 'id=2',
  'pages/news/list/list': 'type=fs&title=记账',
  'pages/search/searchDetail': 'type=address',
  'pages/fs/incomedaily/edit/edit': 'id=2',
}

async function visit({ page, service }: App, path: string) {
  await page.evaluate(
    (address) => {
      location.hash = address
    },
    `/${path}?${queries[path] ?? 'id=1'}`,
  )
  await page.waitForFunction((wanted) => location.hash.startsWith(`#/${wanted}`), path)
  await page.waitForLoadState('networkidle')
  const unknown = service.calls.filter(({ answer }) => answer === 404 || answer === 500)
  expect(unknown.map(({ route, answer }) => `${path}: ${answer} ${route}`)).toEqual([])
  expect(await page.getByRole('button', { name: '重试' }).count(), `${path} could not load`).toBe(0)
}

test('every page of the route table that is built opens with the demo data', async () => {
  expect(built.filter((path) => !routes.has(path))).toEqual([])
  const app = await openApp()
  await app.page.waitForURL(/news/)
  for (const path of built.filter((path) => !/^pages\/(main|account)\//.test(path))) await visit(app, path)
})
