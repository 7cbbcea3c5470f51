import { openApp, type App } from '../app'
import { box, said, sheet, tap, top } from '../steps'

/** The sales manager, who holds all rights of the module, and a salesman who may only look at customers. */
export const manager = '13800000003'
export const salesman = '13800000005'

export const arrives = (app: App, page: string) => app.page.locator(`[data-page="pages/crm/${page}"]:visible`).waitFor()

/** The app on a page below `pages/crm/`. */
export async function openAt(address: string, as?: string) {
  const app = await openApp({ at: `pages/crm/${address}`, ...(as && { as }) })
  await arrives(app, address.split('?')[0])
  return app
}

export const section = (app: App, name: string) => top(app).getByRole('region', { name, exact: true })
export const shows = (app: App, name: string, text: string | RegExp) =>
  section(app, name).getByText(text).first().waitFor()
export const row = (app: App, text: string) => top(app).locator('.row', { hasText: text }).first()

export async function fill(app: App, texts: Record<string, string>) {
  for (const [label, text] of Object.entries(texts)) await box(app, label).last().fill(text)
}
export async function agree(app: App, question: string) {
  await app.page.getByRole('alertdialog').getByText(question, { exact: true }).waitFor()
  await tap(app, '确定')
}
export async function refused(app: App, message: string) {
  await tap(app, '保存')
  await said(app, message)
}
/** Saves, and waits until the page below is there again. */
export async function saveTo(app: App, page: string, done = '保存成功') {
  await tap(app, '保存')
  await said(app, done)
  await arrives(app, page)
}
export async function backTo(app: App, page: string) {
  await tap(app, '返回')
  await arrives(app, page)
}
/** Taps these entries of the picker that is open. */
export async function take(app: App, ...entries: string[]) {
  for (const entry of entries) await sheet(app).getByText(entry, { exact: true }).first().click()
}
export async function addGoods(app: App, ...names: string[]) {
  await tap(app, '添加商品')
  await take(app, ...names)
  await tap(app, '选好了')
}
