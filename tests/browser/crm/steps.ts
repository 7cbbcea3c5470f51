import { openApp, type App } from '../app'
import { isAt, said, take, tap, top } from '../steps'

/** The sales manager, who holds all rights of the module, and a salesman who may only look at customers. */
export const manager = '13800000003'
export const salesman = '13800000005'

/** The app on a page below `pages/crm/`. */
export const openAt = (address: string, as?: string) => openApp({ at: `pages/crm/${address}`, as })

export const section = (app: App, name: string) => top(app).getByRole('region', { name, exact: true })
export const shows = (app: App, name: string, text: string | RegExp) =>
  section(app, name).getByText(text).first().waitFor()

/** Saves, and waits until the page below is there again. */
export async function saveTo(app: App, page: string, done = '保存成功') {
  await app.settled()
  await tap(app, '保存')
  await said(app, done)
  await isAt(app, `crm/${page}`)
}
export async function backTo(app: App, page: string) {
  await tap(app, '返回')
  await isAt(app, `crm/${page}`)
}
export async function addGoods(app: App, ...names: string[]) {
  await tap(app, '添加商品')
  await take(app, ...names)
  await tap(app, '选好了')
}
