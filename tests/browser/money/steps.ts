import type { App } from '../app'
import { top } from '../steps'

export const thisMonth = (key: string) => ({ [`${key}1`]: '2026-05-01', [`${key}2`]: '2026-05-31' })

/** The totals above a ledger by their captions, once they have come. Their period is left out. */
export async function totalsOf(app: App) {
  const cells = top(app).locator('.band > div')
  await cells.first().getByText(/\d/).waitFor()
  const texts = await cells.allInnerTexts()
  return Object.fromEntries(
    texts
      .map((text) => text.replace(/（[今昨本上].+）/, '').split(/：?\n+/))
      .map(([label, value]) => [label, Number(value)]),
  )
}
