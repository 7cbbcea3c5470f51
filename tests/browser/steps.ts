import type { Page } from 'playwright-core'
import type { Service } from '../../server/service'
import type { ToldPhone } from '../../src/platform/told'

/** The steps of a walk take the app, or only its page. */
type Where = Page | { page: Page }
const pageOf = (where: Where) => ('page' in where ? where.page : where)

/** The page that the user sees. */
export const top = (where: Where) => pageOf(where).locator('[data-page]:visible').last()

/** Opens an address such as "pages/fs/menu/menu?id=2" over the present page. */
export async function go(where: Where, address: string) {
  const page = pageOf(where)
  await page.evaluate((to) => location.assign(to), `#/${address}`)
  await page
    .locator(`[data-page="${address.split('?')[0]}"]:visible`)
    .last()
    .waitFor()
}

/** Taps the button of that name; of several, the one that lies on top. */
export async function tap(where: Where, name: string | RegExp) {
  const page = pageOf(where)
  // under the cover still lies the page that is being left, perhaps with a button of the same name
  await page.locator('#app > .wait').waitFor({ state: 'detached' })
  await page.getByRole('button', { name, exact: true }).last().click()
}

/** Chooses from the title bar's menu. */
export async function choose(where: Where, item: string) {
  await tap(where, '更多')
  await pageOf(where).getByRole('menuitem', { name: item, exact: true }).click()
}

const callsTo = ({ calls }: Service, route: string) =>
  calls.filter((call) => call.route.toLowerCase().endsWith(route.toLowerCase()))

/** What was sent to the route that ends so, oldest first, with its keys in lower case. */
export const sentTo = ({ service }: { service: Service }, route: string) =>
  callsTo(service, route).map(({ sent }) => sent)

/** The same to the letter: the keys as the app spelt them. */
export const wireTo = ({ service }: { service: Service }, route: string) =>
  callsTo(service, route).map(({ wire }) => wire)

/** What the app has handed to the phone: calls, shares, notifications. */
export const leftThePhone = (where: Where) =>
  pageOf(where).evaluate(() => (globalThis as { phone?: ToldPhone }).phone!.sent ?? [])

/** The drawer or sheet that lies on top. */
export const sheet = (where: Where) => pageOf(where).getByRole('dialog').last()

/** Waits for that toast. */
export const said = (where: Where, text: string) =>
  pageOf(where).getByRole('alert').getByText(text, { exact: true }).waitFor()

/** The text box whose label begins so. */
export const box = (where: Where, name: string) => top(where).getByRole('textbox', { name: new RegExp(`^${name}`) })

/** Opens the field with that label and taps an entry of its drawer. */
export async function pickIn(where: Where, label: string, entry: string) {
  await tap(where, new RegExp(`^${label}`))
  await sheet(where).getByText(entry, { exact: true }).click()
}

export async function filterBy(where: Where, steps: () => Promise<unknown>) {
  await tap(where, '筛选')
  await steps()
  await tap(where, '确定')
}

export const oneLine = (texts: string[]) => texts.map((text) => text.replace(/\s+/g, ' ').trim())
export const rowsOf = async (where: Where) => oneLine(await top(where).locator('main .row').allInnerTexts())
