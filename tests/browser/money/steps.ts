import { expect } from 'vitest'
import type { App } from '../app'
import { tap, top, wireTo } from '../steps'

export const thisMonth = (key: string) => ({ [`${key}1`]: '2026-05-01', [`${key}2`]: '2026-05-31' })

export const isAt = (app: App, address: string) =>
  expect.poll(() => top(app).getAttribute('data-page')).toBe(`pages/${address}`)
/** The latest body or query of that call, as the app spelt it. */
export const lastTo = (app: App, route: string) => expect.poll(() => wireTo(app, route).at(-1))

export async function agree(app: App, question: string, answer = '确定') {
  await app.page.getByText(question, { exact: true }).waitFor()
  await tap(app, answer)
}
export const stateIs = (app: App, state: string) =>
  top(app).getByRole('region', { name: '概要' }).getByText(state, { exact: true }).waitFor()

/** The totals above a ledger by their captions, once they have come. */
export async function totalsOf(app: App) {
  const cells = top(app).locator('.band > div')
  await cells.first().getByText(/\d/).waitFor()
  const texts = await cells.allInnerTexts()
  return Object.fromEntries(texts.map((text) => text.split(/：?\n+/)).map(([label, value]) => [label, Number(value)]))
}
