/*
 * Shared moves for the trade tests: picking a value for a row, filling in counts of goods, editing
 * a line, and a polled reading of the footer.
 */
import { expect } from 'vitest'
import type { App } from '../app'
import { input, sheet, tap, top } from '../steps'

export const [paper, pen] = ['A4复印纸 70g', '中性笔 0.5mm 黑色']

/**
 * The sums are read again until the matcher holds, so callers must await it. All whitespace is
 * removed, which is why the expected texts have none.
 */
export const foot = (app: App) =>
  expect.poll(async () => (await top(app).locator('footer .sums').innerText()).replace(/\s/g, ''))

export async function pickRow(app: App, field: string, name: string | RegExp) {
  await tap(app, new RegExp(`^${field}`))
  await sheet(app).getByText(name).first().click()
}

export async function chooseGoods(app: App, counts: Record<string, number>) {
  await app.settled()
  await tap(app, '选择商品')
  for (const [name, count] of Object.entries(counts))
    await app.page.getByRole('group', { name }).getByRole('textbox').fill(String(count))
  await tap(app, '选好了')
}

/** Types into the boxes of a line's editor, one text after the other. */
export async function editLine(app: App, name: string, ...typed: [label: string, text: string][]) {
  await app.settled()
  await top(app).getByRole('region', { name: '商品' }).getByText(name).click()
  for (const [label, text] of typed) await input(app, label).fill(text)
  await tap(app, '确定')
  // Waiting until the sheet is gone keeps the caller's next step from meeting it.
  await sheet(app).waitFor({ state: 'detached' })
}
