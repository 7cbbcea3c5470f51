import type { Locator } from 'playwright-core'
import { describe, expect, test } from 'vitest'
import { memoLinkKinds } from '../../../src/business/memo/links'
import { openApp, type App } from '../app'
import { inspector } from '../inspector'
import { go, top } from '../steps'

const pathOf = (app: App) => top(app).getAttribute('data-page') as Promise<string>
const nameOf = async (door: Locator) =>
  ((await door.getAttribute('aria-label')) ?? (await door.innerText())).replace(/\s+/g, ' ').slice(0, 30)

async function walk(as: string, at = 'pages/news/news') {
  const app = await openApp({ as, at, phone: {} })
  const { inspect, faults } = inspector(app)
  await inspect(at, () => app.page.locator(`[data-page="${at}"]`).waitFor())
  const layers = app.page.locator('[data-page]')
  const [company] = app.service.companies
  const me = company.people.rows.find(({ mobile }) => mobile === as)!

  /** Taps the door, does `inside` on the page that it opens, and comes back. */
  async function through(door: Locator, inside?: () => Promise<unknown>) {
    const [depth, name] = [await layers.count(), `${await pathOf(app)} “${await nameOf(door)}”`]
    await inspect(name, async () => {
      await door.click()
      await layers.nth(depth).waitFor()
    })
    if ((await layers.count()) > depth) await inside?.()
    // some pages open with a drawer, which takes the first press
    while ((await layers.count()) > depth) await inspect(`back from ${name}`, () => app.page.goBack())
  }
  const ask = <Answer>(route: string, sent?: object) => company.call<Answer>(me, route, sent)
  return { app, inspect, faults, through, ask }
}

/** Lists whose first row opens no page: a folder is entered in place. */
const leadNowhere = /netDisk/

describe.each([
  ['the owner', '13800000001'],
  ['a sales representative', '13800000004'],
  ['the cashier', '13800000010'],
])('%s', (_, as) => {
  test(
    'gets through every tile and menu row to its page, and from a list to its first record',
    { timeout: 900_000 },
    async () => {
      const { app, inspect, faults, through } = await walk(as, 'pages/application/application')
      const seen = new Set<string>()
      async function explore() {
        const path = await pathOf(app)
        if (seen.has(app.page.url())) return
        seen.add(app.page.url())
        const main = top(app).locator('main')
        if (/NavIndex|application/.test(path))
          for (const door of await main.getByRole('button').all()) await through(door, explore)
        else if (!leadNowhere.test(path)) {
          const row = main.locator('.list > .row[tabindex]').first()
          if (await row.count()) await through(row)
        }
      }
      await explore()
      // only the workbench leads there
      await inspect('assets', () => go(app, 'pages/fa/faNavIndex/faNavIndex'))
      await explore()
      expect(seen.size).toBeGreaterThan(15)
      expect(faults).toEqual([])
    },
  )

  test('opens every shortcut of the workbench, and a reminder of every kind', { timeout: 600_000 }, async () => {
    const { app, inspect, faults, through, ask } = await walk(as)
    for (const { appurl } of ask<{ list: { appurl: string }[] }>('POST sys/WorkingTable/MenuList').list)
      await inspect(appurl, () => go(app, appurl.slice(1)))
    for (const module of ['fs', 'psi', 'crm', 'oa', 'hr', 'apv']) {
      const { rows } = ask<{ rows: { type: number; remarks: string }[] }>('POST Remind/RemindList', { module, type: 2 })
      await inspect(module, () => go(app, `pages/news/list/list?type=${module}&title=${module}`))
      for (const { remarks } of new Map(rows.map((row) => [row.type, row])).values())
        await through(top(app).locator('.row').getByText(remarks).first())
    }
    expect(faults).toEqual([])
  })
})

test('a memo can be linked to a record of every kind, and the link opens it', async () => {
  const { app, inspect, faults, ask } = await walk('13800000001')
  for (const { typeName, url, viewurl, modular } of memoLinkKinds) {
    const [{ id }] = ask<{ rows: { id: number }[] }>(`POST ${url}`, { modular }).rows
    await inspect(typeName, () => go(app, `${viewurl.slice(1)}?id=${id}`))
  }
  expect(faults).toEqual([])
})

test.each(['pages/fs/fundsflow/list/list', 'pages/psi/Fundsflow/list/list'])(
  'each row of %s opens its document',
  async (ledger) => {
    const { app, faults, through } = await walk('13800000001', ledger)
    const rows = await top(app).locator('.list > .row').all()
    expect(rows.length).toBeGreaterThan(5)
    for (const row of rows) await through(row)
    expect(faults).toEqual([])
  },
)
