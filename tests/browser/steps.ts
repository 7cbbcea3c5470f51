import type { FileChooser, Locator, Page, Route } from 'playwright-core'
import { expect } from 'vitest'
import type { Service } from '../../server/service'
import type { ToldPhone } from '../../src/platform/told'
import { settled } from './app'

/** The steps of a walk take the app, or only its page. */
type Where = Page | { page: Page }
const pageOf = (where: Where) => ('page' in where ? where.page : where)

/** The page that the user sees. */
export const top = (where: Where) => pageOf(where).locator('[data-page]:visible').last()

/** Follows a link in the app's own window, or types its address there. */
export const followLink = (where: Where, address: string) =>
  pageOf(where).evaluate((to) => location.assign(to), `#/${address}`)

/** Opens an address such as "pages/fs/menu/menu?id=2" over the present page, before what it reads has come. */
export async function hurryTo(where: Where, address: string) {
  const page = pageOf(where)
  await page.evaluate((to) => {
    history.pushState({ given: [] }, '', to)
    dispatchEvent(new PopStateEvent('popstate', { state: history.state }))
  }, `#/${address}`)
  await page
    .locator(`[data-page="${address.split('?')[0]}"]:visible`)
    .last()
    .waitFor()
}
/** Opens an address over the present page, as the app's own code does, and waits for all that it reads. */
export async function go(where: Where, address: string) {
  await hurryTo(where, address)
  await settled(pageOf(where))
}

/** Waits until the page on top is this one, named by its path below `pages/`. */
export const isAt = (where: Where, path: string | RegExp) =>
  expect
    .poll(() => top(where).getAttribute('data-page'))
    .toEqual(typeof path === 'string' ? `pages/${path}` : expect.stringMatching(path))

/** Leaves the page, and waits until it has gone. */
export async function back(where: Where) {
  const pages = pageOf(where).locator('[data-page]')
  const depth = await pages.count()
  await tap(where, '返回')
  await expect.poll(() => pages.count()).toBe(depth - 1)
}

/** Presses the back key while a cover shows: what the user waited for is called off. */
export async function liftCover(where: Where) {
  const cover = pageOf(where).locator('#app > .wait')
  await cover.waitFor()
  await pageOf(where).goBack()
  await cover.waitFor({ state: 'detached' })
}

/** Leaves the page without waiting for what covers it: the back key lifts the cover first. */
export async function leaveEarly(where: Where) {
  await liftCover(where)
  await back(where)
}

/** Opens an address below `pages/` over the present page, reads something off it, and comes back. */
export async function look<Seen>(where: Where, address: string, read: () => Promise<Seen>) {
  await go(where, `pages/${address}`)
  const seen = await read()
  await back(where)
  return seen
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

/** What the title bar's menu offers. */
export async function menuOf(where: Where) {
  const page = pageOf(where)
  await tap(where, '更多')
  const items = await page.getByRole('menuitem').allInnerTexts()
  await page.goBack()
  await page.getByRole('menu').waitFor({ state: 'detached' })
  return items
}

const callsTo = ({ calls }: Service, route: string) =>
  calls.filter((call) => call.route.toLowerCase().endsWith(route.toLowerCase()))

/** What was sent to the route that ends so, oldest first, with its keys in lower case. */
export const sentTo = ({ service }: { service: Service }, route: string) =>
  callsTo(service, route).map(({ sent }) => sent)

/** The same to the letter: the keys as the app spelt them. */
export const wireTo = ({ service }: { service: Service }, route: string) =>
  callsTo(service, route).map(({ wire }) => wire)

/** Expects something of the latest of these: `await lastTo(app, 'oa/create').toEqual(…)`. */
export const lastTo = (app: { service: Service }, route: string) => expect.poll(() => wireTo(app, route).at(-1))

/** A call that the owner makes on another phone. */
export function asOwner<Answer = Record<string, unknown>>(
  { service }: { service: Service },
  route: string,
  sent: object,
) {
  const [company] = service.companies
  return structuredClone(company.call<Answer>(company.people.get(1), route, sent))
}

/**
 * Answers the next so many requests to that address, or all until the returned function is called. The route itself
 * stays: when Playwright removes the last one, for `times` or `unroute`, a request that the app sends just then can hang.
 */
export async function bend(
  where: Where,
  address: Parameters<Page['route']>[0],
  answer: (route: Route) => unknown,
  { times = Infinity } = {},
) {
  await pageOf(where).route(address, (route) => (times-- > 0 ? answer(route) : route.fallback()))
  return () => void (times = 0)
}

/**
 * The next answer to the call that ends so is late: the service has `given` it, but the app gets it only once it is let
 * `go`. What happens in between it doesn't know.
 */
export async function delayAnswer(where: Where, call: string) {
  let arrive = () => {}
  let go = () => {}
  const given = new Promise<void>((done) => (arrive = done))
  const free = new Promise<void>((done) => (go = done))
  await bend(
    where,
    ({ pathname }) => pathname.toLowerCase().endsWith(call.toLowerCase()),
    async (route) => {
      const response = await route.fetch()
      arrive()
      await free
      await route.fulfill({ response })
    },
    { times: 1 },
  )
  return { given, go }
}

/** Code whose file has such a name is late. What is returned lets the file come that was asked for first. */
export async function delayCode(where: Where, name: RegExp) {
  const page = pageOf(where)
  const files: Route[] = []
  await bend(page, name, (route) => files.push(route))
  return async () => {
    await expect.poll(() => files.length).toBeGreaterThan(0)
    const file = files.shift()!
    const finished = page.waitForEvent('requestfinished', (request) => request === file.request())
    await file.continue()
    await finished
    await page.evaluate(() => new Promise((drawn) => requestAnimationFrame(() => requestAnimationFrame(drawn))))
  }
}

/** From now on the phone reports this. */
export const tellPhone = (where: Where, facts: ToldPhone) =>
  pageOf(where).evaluate((told) => void Object.assign((globalThis as { phone?: ToldPhone }).phone!, told), facts)

/** The user returns from another app. */
export const comeBack = (where: Where) =>
  pageOf(where).evaluate(() => document.dispatchEvent(new Event('visibilitychange')))

/** The app goes out of sight, or comes back. */
export const setSeen = (where: Where, seen: boolean) =>
  pageOf(where).evaluate((hidden) => {
    Object.defineProperty(document, 'hidden', { configurable: true, value: hidden })
    document.dispatchEvent(new Event('visibilitychange'))
  }, !seen)

/** The user looks elsewhere for so many seconds, or the phone sleeps. */
export async function lookAway(where: Where, seconds: number, meanwhile?: () => void) {
  await setSeen(where, false)
  meanwhile?.()
  const { clock } = pageOf(where)
  await clock.setSystemTime((await pageOf(where).evaluate(() => Date.now())) + 1000 * seconds)
  await setSeen(where, true)
}

/** A PNG of one pixel and 67 bytes. */
export const pixel = Buffer.from(
  'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAAAAAA6fptVAAAACklEQVR42mNoAAAAggCB2kUIOwAAAABJRU5ErkJggg==',
  'base64',
)

/** Hands these files to the phone's chooser, which `open` brings up. */
export async function answerChooser(
  where: Where,
  open: () => Promise<unknown>,
  files: Parameters<FileChooser['setFiles']>[0],
) {
  const [chooser] = await Promise.all([pageOf(where).waitForEvent('filechooser'), open()])
  await chooser.setFiles(files)
}

/** What the app has handed to the phone: calls, shares, notifications. */
export const leftThePhone = (where: Where) =>
  pageOf(where).evaluate(() => (globalThis as { phone?: ToldPhone }).phone!.sent ?? [])

/** The drawer or sheet that lies on top. */
export const sheet = (where: Where) => pageOf(where).getByRole('dialog').last()

/** Waits for that toast. */
export const said = (where: Where, text: string) =>
  pageOf(where).getByRole('alert').getByText(text, { exact: true }).waitFor()

/** Waits for that text on the page on top, in a toast or in a question. */
export const sees = (where: Where, text: string | RegExp) =>
  top(where)
    .or(pageOf(where).getByRole('alert'))
    .or(pageOf(where).getByRole('alertdialog'))
    .getByText(text)
    .filter({ visible: true })
    .first()
    .waitFor()

/** Waits for that question, and answers it. */
export async function agree(where: Where, question: string, answer = '确定') {
  const dialog = pageOf(where)
    .getByRole('alertdialog')
    .filter({ has: pageOf(where).getByText(question, { exact: true }) })
  await dialog.getByRole('button', { name: answer, exact: true }).click()
}

/** Tries to save a form before all that it needs is there, and is told what it waits for. */
export async function tooEarly(where: Where, message: string, button = '保存') {
  await tap(where, button)
  await said(where, message)
}
/** Tries to save a form, and is told why not. */
export async function refused(where: Where, message: string, button = '保存') {
  await settled(pageOf(where))
  await tooEarly(where, message, button)
}

/** Waits until the document that is shown has that state. */
export const stateIs = (where: Where, state: string) =>
  top(where).getByRole('region', { name: '概要' }).getByText(state, { exact: true }).waitFor()

/** The text box whose label begins so. */
export const box = (where: Where, name: string) => top(where).getByRole('textbox', { name: new RegExp(`^${name}`) })

/** The text box with just that label; of several, the last. */
export const input = (where: Where, label: string) =>
  top(where).getByRole('textbox', { name: label, exact: true }).last()

/** Types into text boxes, by the beginnings of their labels. */
export async function fill(where: Where, texts: Record<string, string>) {
  for (const [label, text] of Object.entries(texts)) await box(where, label).last().fill(text)
}

/** Types letters on a Chinese keyboard, into the box that has the focus, without choosing a word for them yet. */
export async function halfType(where: Where, letters: string) {
  const page = pageOf(where)
  const keyboard = await page.context().newCDPSession(page)
  const caret = { selectionStart: letters.length, selectionEnd: letters.length }
  await keyboard.send('Input.imeSetComposition', { text: letters, ...caret })
}

export const toggle = (where: Where, name: string) => top(where).getByRole('switch', { name }).click()

/** Taps these entries of the drawer that is open. */
export async function take(where: Where, ...entries: string[]) {
  for (const entry of entries) await sheet(where).getByText(entry, { exact: true }).first().click()
}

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
export const row = (where: Where, text: string) => top(where).locator('.row', { hasText: text }).first()
export const rowsOf = async (where: Where) => oneLine(await top(where).locator('main .row').allInnerTexts())

/** The first number that stands alone in that place. */
export const figureIn = async (place: Locator) =>
  Number(
    await place
      .getByText(/^-?[\d.]+$/)
      .first()
      .innerText(),
  )

/** From now on the service writes "1" for 1. */
export const sendTexts = ({ page }: { page: Page }) =>
  page.route('**/api/**', async (call) => {
    const response = await call.fetch()
    const body = JSON.stringify(await response.json(), (_, value) => (typeof value === 'number' ? `${value}` : value))
    await call.fulfill({ response, body })
  })

export async function middleOf(control: Locator) {
  await control.click({ trial: true })
  const { x, y, width, height } = (await control.boundingBox())!
  return { x: x + width / 2, y: y + height / 2 }
}

/** Waits until something keeps taps from the control. */
export const isOutOfReach = (control: Locator) =>
  expect
    .poll(() =>
      control.evaluate((one) => {
        const { x, y, width, height } = one.getBoundingClientRect()
        return one.contains(document.elementFromPoint(x + width / 2, y + height / 2))
      }),
    )
    .toBe(false)

/** Taps a control. What is returned is the second half of a double tap, however late it is called. */
export async function firstTap(where: Where, control: Locator) {
  const { mouse } = pageOf(where)
  const { x, y } = await middleOf(control)
  await mouse.click(x, y)
  return async () => {
    await mouse.down({ clickCount: 2 })
    await mouse.up({ clickCount: 2 })
  }
}

/** What is returned sets how fast animations run. 0 stops them. */
export async function animations(where: Where) {
  const page = pageOf(where)
  const phone = await page.context().newCDPSession(page)
  return (playbackRate: number) => phone.send('Animation.setPlaybackRate', { playbackRate })
}

/** Touches that place at that millisecond, on a phone that reports each tap of a double tap as a single one. */
export const touchAt = (where: Where, { x, y }: { x: number; y: number }, time: number) =>
  pageOf(where).evaluate(
    ({ x, y, time }) => {
      const target = document.elementFromPoint(x, y)!
      for (const type of ['pointerdown', 'mousedown', 'click']) {
        const touch = new PointerEvent(type, {
          bubbles: true,
          pointerType: 'touch',
          detail: 1,
          clientX: x,
          clientY: y,
        })
        target.dispatchEvent(Object.defineProperty(touch, 'timeStamp', { value: 1e9 + time }))
      }
    },
    { x, y, time },
  )
