/*
 * Checks that rows which come or go above the reader's place don't move the row being read, in a
 * list of records and in the contacts. Each test runs with the browser's own scroll anchoring on
 * and again with it off. openAt answers the list's route from a callback, so a test assigns a new
 * array first and then makes the app read again.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { openApp } from '../app'
import { back, comeBack, go, row, top } from '../steps'

/** A list that holds these records, by newest first, with the way in which the browser keeps its place. */
async function openAt(anchoring: string, path: string, route: RegExp, rows: () => object[]) {
  const app = await openApp({ people: 60 })
  const { page } = app
  await page.evaluate((value) => {
    const sheet = new CSSStyleSheet()
    sheet.replaceSync(`* { overflow-anchor: ${value} }`)
    document.adoptedStyleSheets = [sheet]
  }, anchoring)
  await page.route(route, (request) => request.fulfill({ json: { rows: rows(), total: rows().length } }))
  await go(app, `pages/${path}`)
  await top(app).locator('.row').first().waitFor()
  return app
}
/**
 * The first callback runs before a frame is painted, the second in the frame after it, so
 * corrections made in between are included when a row is measured.
 */
const settled = (page: Page) =>
  page.evaluate(() => new Promise((done) => requestAnimationFrame(() => requestAnimationFrame(done))))

test.each(['auto', 'none'])(
  'rows that come in above or go leave the one that is looked at where it is: overflow-anchor %s',
  async (anchoring) => {
    let entries = Array.from({ length: 30 }, (_, n) => ({ id: n + 1, projects: `第${n + 1}笔`, payamount: 1 }))
    const app = await openAt(anchoring, 'fs/incomedaily/list/list', /incomedaily\/list$/i, () => entries)
    const { page } = app
    const place = async (text: string) => Math.round((await row(app, text).boundingBox())!.y)
    const scrollTo = (to: number) =>
      top(app)
        .locator('main')
        .evaluate((main, y) => main.scrollTo(0, y), to)

    await scrollTo(300)
    const before = await place('第9笔')
    const more = [21, 22, 23].map((id) => ({ id, projects: `新${id}笔`, payamount: 1 }))
    entries = [...more, ...entries]
    await comeBack(page)
    await row(app, '新21笔').waitFor({ state: 'attached' })
    await settled(page)
    expect(await place('第9笔')).toBe(before)

    await go(app, 'pages/fs/fsNavIndex/fsNavIndex')
    // Drops 新21笔 and 新22笔 while another page covers the list; the reading on the way back has to
    // make up for both.
    entries = entries.slice(2)
    await back(app)
    await row(app, '新21笔').waitFor({ state: 'detached' })
    await settled(page)
    expect(await place('第9笔')).toBe(before)

    // At the very top the rule is another: the new row must be seen, not kept above the view.
    await scrollTo(0)
    entries = [{ id: 31, projects: '新31笔', payamount: 1 }, ...entries]
    await comeBack(page)
    await row(app, '新31笔').waitFor()
    expect(await place('新31笔')).toBeLessThan(200)
  },
)

test.each(['auto', 'none'])(
  'the contacts stay where they are when somebody has left the firm: overflow-anchor %s',
  async (anchoring) => {
    let people = Array.from({ length: 60 }, (_, n) => ({ id: n + 1, name: `王${n + 100}` }))
    const app = await openAt(anchoring, 'addresslist/addresslist', /AddressList\/List$/i, () => people)
    const { page } = app
    await top(app)
      .locator('main')
      .evaluate((main) => main.scrollTo(0, 1500))
    await row(app, '王125').waitFor()
    const place = async () => Math.round((await row(app, '王125').boundingBox())!.y)
    const before = await place()
    people = people.slice(3)
    const height = () =>
      top(app)
        .locator('main')
        .evaluate((main) => main.scrollHeight)
    const whole = await height()
    await comeBack(page)
    // The three who left, 王100 to 王102, take 3 × 64 = 192 pixels away. Only when the height shows
    // this has the new list been drawn, and 王125 can be measured.
    await expect.poll(height).toBe(whole - 3 * 64)
    await settled(page)
    expect(await place()).toBe(before)
  },
)
