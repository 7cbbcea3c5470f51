import { expect } from 'vitest'
import type { App } from '../app'
import { tap, top } from '../steps'

export const field = (app: App, label: string) =>
  top(app)
    .getByRole('button', { name: new RegExp(`^${label} `) })
    .last()

/** Opens a field's picker and taps those entries. Several are confirmed. */
export async function pick(app: App, label: string, ...entries: string[]) {
  await field(app, label).click()
  const picker = app.page.getByRole('dialog')
  for (const entry of entries) await picker.getByText(entry, { exact: true }).first().click()
  if (entries.length > 1) await tap(app, '确定')
  await picker.waitFor({ state: 'detached' })
}

/** Taps "确定", and waits until the page has gone. */
export async function submit(app: App) {
  const path = await top(app).getAttribute('data-page')
  await tap(app, '确定')
  await app.page.locator(`[data-page="${path}"]`).waitFor({ state: 'detached' })
}

/** What the page on top says, with single blanks between its pieces. */
export const shows = (app: App) => expect.poll(async () => (await top(app).innerText()).replace(/\s+/g, ' '))
