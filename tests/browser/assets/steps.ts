import type { App } from '../app'
import { box, tap, top } from '../steps'

/** Makes these batches the form's lines. */
export async function tickAssets(app: App, ...batches: string[]) {
  await tap(app, '选择资产')
  const chooser = app.page.getByRole('dialog', { name: /资产$/ })
  for (const batch of batches) await chooser.getByText(batch).click()
  await tap(app, '确定')
  await chooser.waitFor({ state: 'detached' })
}

/** Opens the sheet of the line that has this text, does something in it, and confirms. */
export async function inSheet(app: App, line: string, edit: () => Promise<unknown>) {
  await top(app).locator('main').getByText(line).first().click()
  await app.page.getByRole('dialog').waitFor()
  await edit()
  await tap(app, '确定')
  await app.page.getByRole('dialog').waitFor({ state: 'detached' })
}
export const setQuantity = (app: App, line: string, quantity: string) =>
  inSheet(app, line, () => box(app, '数量').fill(quantity))
