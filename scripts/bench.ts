/*
 * Measures how fast the built app opens pages, takes typed letters and returns to long lists, then
 * prints each figure beside its goal. The build lies in a temporary folder and is served together
 * with the service's answers; one browser drives it. The folder, the service and the browser are
 * shared by every measurement and are given up only at the end, while each measurement works on
 * phones of its own. Nearly all of them go through `time`, which runs an act inside the page and
 * waits for a selector. The measurements run one after another, since two at once would slow each
 * other.
 */
import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { gzipSync } from 'node:zlib'
import { chromium, type CDPSession, type Page } from 'playwright-core'
import { build } from 'vite'
import { startService } from '../server/service'
import { standInOnly } from '../server/standInOnly'
import { needChromium } from './chromium'
import { site } from './site'

/** How the app does on a phone that is four times slower than this machine, the answers' own time left out. */
const rounds = 5
/**
 * A folder of its own for each run, so the build doesn't touch `dist`.
 */
const folder = await mkdtemp(join(tmpdir(), 'bench-'))
standInOnly()
await build({ mode: 'test', logLevel: 'error', build: { outDir: folder, emptyOutDir: true } })
const service = await startService({ people: 10_000, others: site(folder) })
// the picker that is measured lists only those who may keep the books
for (const person of service.companies[0].people.rows) person.rights = [...person.rights, '记账']
const browser = await chromium.launch({ executablePath: needChromium() })

/**
 * A context of its own for each phone: storage and cache start empty, so no measurement profits
 * from an earlier one. Without `mobile` nobody is signed in.
 */
async function phone(mobile?: string) {
  const context = await browser.newContext({
    viewport: { width: 390, height: 844 },
    hasTouch: true,
    isMobile: true,
    reducedMotion: 'reduce',
    bypassCSP: true, // what is measured is handed in as text
  })
  const page = await context.newPage()
  await page.addInitScript('globalThis.__name = (f) => f') // the runner's compiler names functions through it
  const session = mobile && service.signIn(mobile)
  // Init scripts run before the page's own at every load, so the app finds the record as soon as
  // it starts.
  await page.addInitScript((record) => {
    localStorage.setItem('launchFlag', 'true')
    if (record) localStorage.setItem('StaffData', JSON.stringify(record))
  }, session)
  const devtools = await context.newCDPSession(page)
  return { page, devtools }
}
/**
 * Sorts the given array in place. Of 11 times it takes index 5, the sixth; of an even number, the
 * upper of the two in the middle.
 */
const middle = (times: number[]) => Math.round(times.sort((a, b) => a - b)[Math.floor(times.length / 2)])

/** A time, and how many times the other it is. */
const beside = (took: number, other: number) => `${took} ms (${(took / other).toFixed(1)} ×)`

/** From an act in the page until what it leads to has been painted, less the time that the service took. */
async function time(page: Page, act: string, until: string) {
  // All of it runs inside the page: the way between this script and the browser would otherwise
  // count, and the resource timings use the same clock as `performance.now()`.
  return page.evaluate(
    async ([act, until]) => {
      // Leaves only the requests that follow the act to be counted below.
      performance.clearResourceTimings()
      const start = performance.now()
      // The act comes as text and is run as code, which a content security policy could forbid;
      // hence `bypassCSP` in `phone`.
      new Function(act)()
      // If a match is visible already, as with a letter typed into an open panel, the loop ends at
      // once. What is measured then is the act's own work and the next painting.
      const there = () => [...document.querySelectorAll(until)].some((element) => element.checkVisibility())
      while (!there()) {
        if (performance.now() > start + 20_000) throw new Error(`${until} never came after ${act}`)
        await new Promise(requestAnimationFrame)
      }
      // Taken before the wait for the painting, so that requests which run on past this moment
      // don't count as waiting beyond it.
      const end = performance.now()
      // A frame's callback runs before that frame is painted; the timeout set within it comes
      // after.
      await new Promise((painted) => requestAnimationFrame(() => setTimeout(painted)))
      const asked = performance.getEntriesByType('resource').filter(({ name }) => name.includes('/api/'))
      const spans = (asked as PerformanceResourceTiming[])
        .map(({ requestStart, responseEnd }) => [requestStart, Math.min(responseEnd, end)])
        .sort(([a], [b]) => a - b)
      // Adds up the time in which at least one request was under way, counting overlaps once.
      // Spans of 10–50, 30–70 and 90–100 give 40 + 20 + 10 = 70. This needs them sorted by their
      // start. One that began after `end` has a negative length and adds 0.
      let waited = 0
      let at = 0
      for (const [from, to] of spans) {
        waited += Math.max(0, to - Math.max(from, at))
        at = Math.max(at, to)
      }
      return performance.now() - start - waited
    },
    [act, until],
  )
}
/** Opens a page as the app's own code does: a link may open less. */
const go = (address: string) => `history.pushState({ given: [] }, '', ${JSON.stringify(`#${address}`)})
  dispatchEvent(new PopStateEvent('popstate', { state: history.state }))`

/**
 * `button` goes to Playwright and to `document.querySelector` alike, so it must be plain CSS.
 * `from` is what follows the `#` of the address.
 */
interface Way {
  from: string
  button: string
  until: string
  mobile?: string
}
/** From a tap on a button of one page to the next page; twice. */
async function openTwice({ from, button, until, mobile }: Way) {
  const { page, devtools } = await phone(mobile)
  await page.goto(`${service.url}/#${from}`)
  await page.locator(button).first().waitFor()
  // Whatever the start page still loads would compete with the tap.
  await page.waitForLoadState('networkidle')
  // Slowed only now, so that loading the start page takes no longer than it must.
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: 4 })
  const tap = `document.querySelector(${JSON.stringify(button)}).click()`
  const first = await time(page, tap, until)
  await page.goBack()
  await page.locator(button).first().waitFor()
  await page.waitForTimeout(300) // nobody taps sooner, and the way back isn't what is measured
  // The page wasn't reloaded in between, so scripts that the first opening fetched are still in
  // memory.
  const again = await time(page, tap, until)
  await page.context().close()
  return { first, again }
}
/** The ways take turns, so that a busy spell of the machine falls on all of them. */
async function opened(...ways: Way[]) {
  const times = ways.map(() => ({ first: [] as number[], again: [] as number[] }))
  // With 5 rounds each way is gone 11 times; the odd number gives a true middle.
  for (let round = 0; round < 2 * rounds + 1; round++)
    for (const [i, way] of ways.entries()) {
      const { first, again } = await openTwice(way)
      times[i].first.push(first)
      times[i].again.push(again)
    }
  return times.map(({ first, again }) => [middle(first), middle(again)])
}

async function startSize() {
  const { page } = await phone()
  const files: Promise<Buffer>[] = []
  // Listening begins before the page is opened, or the first files would be missed.
  page.on('response', (response) => {
    if (/\.(js|css)$/.test(response.url())) files.push(response.body())
  })
  await page.goto(service.url)
  await page.getByPlaceholder('请输入密码').waitFor()
  // The bodies must be read before the context closes. Each file is compressed by itself, as
  // `site` sends them uncompressed.
  const sizes = (await Promise.all(files)).map((file) => gzipSync(file).length)
  await page.context().close()
  return Math.round(sizes.reduce((sum, size) => sum + size, 0) / 1024)
}

/** The script's objects and functions apart from compiled code, which grows for a while although nothing is kept. */
async function heap(devtools: CDPSession) {
  // What is merely waiting to be collected would otherwise count as kept.
  await devtools.send('HeapProfiler.collectGarbage')
  let text = ''
  // The snapshot arrives as pieces of one JSON text, which can be parsed only when all have come.
  const gather = ({ chunk }: { chunk: string }) => (text += chunk)
  devtools.on('HeapProfiler.addHeapSnapshotChunk', gather)
  await devtools.send('HeapProfiler.takeHeapSnapshot')
  devtools.off('HeapProfiler.addHeapSnapshotChunk', gather)
  const { snapshot, nodes: cells } = JSON.parse(text) as {
    snapshot: { meta: { node_fields: string[]; node_types: [string[]] } }
    nodes: number[]
  }
  const { node_fields: fields, node_types: types } = snapshot.meta
  const found = { objects: 0, code: 0 }
  // The cells are one flat list, in which each node fills as many places as there are fields: with
  // seven fields, the third starts at 14. The type comes first, as an index into the list of type
  // names.
  for (let at = 0; at < cells.length; at += fields.length) {
    const type = types[0][cells[at]]
    if (type === 'object' || type === 'closure') found.objects++
    if (type === 'code') found.code += cells[at + fields.indexOf('self_size')]
  }
  const { nodes } = await devtools.send('Memory.getDOMCounters')
  return { ...found, nodes }
}
/**
 * Returns what 30 visits left behind in total, not for each page: objects, DOM nodes, and compiled
 * code in KB.
 */
async function kept() {
  const { page, devtools } = await phone('13800000001')
  await page.goto(service.url)
  await page.waitForURL(/news/)
  const walk = async (count: number) => {
    for (let i = 0; i < count; i++) {
      // Only the waiting matters here; the time is dropped.
      await time(page, go(`/pages/fs/incomedaily/list/list?round=${i}`), '.row')
      await page.goBack()
      await page.waitForURL(/news/)
    }
  }
  await walk(20) // by then the browser has a template for each object that the script writes out
  const before = await heap(devtools)
  await walk(30)
  const after = await heap(devtools)
  await page.context().close()
  return [after.objects - before.objects, after.nodes - before.nodes, Math.round((after.code - before.code) / 1024)]
}

async function staffPicker() {
  const { page, devtools } = await phone('13800000001')
  await page.goto(service.url)
  await page.waitForURL(/news/)
  await page.waitForLoadState('networkidle')
  await page.evaluate(go('/pages/fs/incomedaily/create/create'))
  await page.getByRole('button', { name: '业务日期与经手人' }).click()
  await page.getByRole('button', { name: /^经手人/ }).waitFor()
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: 4 })
  const panel = '[role=dialog][aria-label=经手人]'
  const tap = `[...document.querySelectorAll('button')].find((b) => b.textContent.startsWith('经手人')).click()`
  // Must listen before the first tap, or the answer could pass unseen. It is awaited only after
  // the rounds, to check how many people the list held.
  const offered = page.waitForResponse(/GetByModulePermission/).then((answer) => answer.json() as Promise<unknown[]>)
  const open: number[] = []
  const letters: number[] = []
  for (let round = 0; round < rounds; round++) {
    open.push(await time(page, tap, `${panel} :is(.row, .blank)`))
    // Narrows the list, narrows it further, widens it and empties the field: four times a round,
    // 20 in all.
    for (const text of ['李', '李伟', '李', ''])
      letters.push(
        await time(
          page,
          `const i = document.querySelector('${panel} input'); i.value = '${text}'; i.dispatchEvent(new Event('input'))`,
          `${panel} :is(.row, .blank)`,
        ),
      )
    await page.goBack()
    // The next tap must open the panel anew, not find the old one still there.
    await page.locator(panel).waitFor({ state: 'detached' })
  }
  const { length } = await offered
  // With fewer people the figures would look good without meaning anything.
  if (length < 10_000) throw new Error(`The picker that was measured held ${length} people`)
  await page.context().close()
  return [middle(open), middle(letters)]
}

/** A digit typed into the quantity of one of an order's 50 lines. */
async function salesOrder() {
  const [company] = service.companies
  const [article] = company.goods.rows
  // Each line gets an article of its own, numbered 0 to 49, so that the last can be found by its
  // name.
  const detail = Array.from({ length: 50 }, (_, i) => ({
    goodsid: company.goods.add({ ...article, name: `${article.name} ${i}`, initdetail: [] }).id,
    goodsquantity: 1,
    goodsprice: article.retailprice,
  }))
  const { id } = company.call<{ id: number }>(company.people.get(1), 'POST psi/Sales/create', {
    ...{ number: 'XS50', servicedate: company.today(), brokerageid: 1, warehouseid: 1, amounttype: '其他' },
    ...{ detail, accounts: [{ accountid: 1, amount: 0 }], ignorewarning: true },
  })
  const { page, devtools } = await phone('13800000001')
  await page.goto(`${service.url}/#/pages/psi/sales/edit/edit?id=${id}`)
  await page.getByText(`${article.name} 49`).click()
  const box = '[role=dialog] [aria-label=数量]'
  await page.locator(box).focus()
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: 4 })
  const digits: number[] = []
  // The line starts with a quantity of 1, so counting from 2 makes every input a real change: 15
  // of them, 2 to 16.
  for (let count = 2; count < 2 + rounds * 3; count++) {
    const type = `const i = document.querySelector('${box}'); i.value = '${count}'; i.dispatchEvent(new Event('input'))`
    digits.push(await time(page, type, box))
    // The other 49 lines hold one piece each: a typed 2 makes 51. Waiting for the sum shows that
    // the digit has reached the order before the next one is typed.
    await page.getByText(`共${49 + count}件商品`).waitFor()
  }
  await page.context().close()
  return middle(digits)
}

/**
 * `at` is the page's address without the leading slash, `call` the path below `/api/`. `rows` must
 * name `.row` once, as `scrolled` derives the list's end from it.
 */
interface List {
  at: string
  call: string
  rows: string
  /** What of a row is tapped, and what then shows. */
  opens: string
  opened: string
}
const income = {
  at: 'pages/fs/incomedaily/list/list',
  call: 'fs/IncomeDaily/list',
  rows: 'main > .list > .row',
  opens: '.line',
  opened: '[data-page="pages/fs/incomedaily/views/views"] .card',
}
const work = {
  at: 'pages/oa/list/list',
  call: 'oa/list',
  rows: '[role=tabpanel] .list > .row',
  opens: '[role=link]',
  opened: '[data-page="pages/oa/detail/detail"] article',
}
/** A phone on which the list holds at least so many rows. */
async function scrolled({ at, call, rows }: List, count: number) {
  const { page, devtools } = await phone('13800000001')
  // the demo's own rows, over and over
  await page.route(`**/api/${call}`, async (route) => {
    // Every page is fetched from the start and its rows repeated to the size asked for, with ids
    // that stay distinct: the fourth row at offset 20 gets 100023. The total of 1000 keeps the
    // list asking for more.
    const { offset, ...asked } = route.request().postDataJSON() as Record<string, number>
    const answer = await route.fetch({ postData: { ...asked, offset: 0 } })
    const found = (await answer.json()) as { rows: object[] }
    const rows = Array.from({ length: asked.PageSize ?? asked.pageSize }, (_, i) => ({
      ...found.rows[i % found.rows.length],
      id: 100_000 + offset + i,
    }))
    await route.fulfill({ json: { ...found, rows, total: 1000 } })
  })
  // whichever is opened is the first
  await page.route(/api\/(oa\/get|fs\/IncomeDaily\/views)\?/i, async (route) =>
    route.fulfill({
      response: await route.fetch({
        url: route
          .request()
          .url()
          .replace(/(id=)\d+/i, '$11'),
      }),
    }),
  )
  await page.goto(`${service.url}/#/${at}`)
  await page.locator(rows).nth(9).waitFor()
  const held = () => page.locator(rows).count()
  // Turns `main > .list > .row` into `main > .list > i`, the element whose coming into view makes
  // the list load on.
  const toTheEnd = `document.querySelector('${rows.replace('.row', 'i')}').scrollIntoView()`
  // Counts the rows anew at each call and waits for the one after them: with 10 there, for the
  // 11th.
  const more = async () => time(page, toTheEnd, `${rows}:nth-child(${(await held()) + 1})`)
  while ((await held()) < count) await more()
  // Filling the list goes at full speed; only what the caller measures is slowed.
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: 4 })
  return { page, more }
}

/** The work tab holds 300 items, and the user reaches their end. */
async function workTab() {
  const { page, more } = await scrolled(work, 300)
  const times: number[] = []
  for (let round = 0; round < rounds; round++) {
    // the user reads a little: the last cards' placeholders have gone
    await page.locator(`${work.rows} .skeleton`).first().waitFor({ state: 'detached' })
    times.push(await more())
  }
  await page.context().close()
  return middle(times)
}

/** From a record back to its list, until that has been read again: one page of rows, and 300. */
async function wayBack(list: List) {
  const phones = [await scrolled(list, 1), await scrolled(list, 300)]
  const times: number[][] = [[], []]
  for (let round = 0; round < rounds; round++)
    for (const [i, { page }] of phones.entries()) {
      // A page in the background may get no animation frames, and `time` waits for them.
      await page.bringToFront()
      // The fifth row from the end, so that the long list is left from far down.
      const tap = `[...document.querySelectorAll('${list.rows} ${list.opens}')].at(-5).click()`
      await time(page, tap, list.opened)
      await page.waitForTimeout(1000)
      // The rows alone don't suffice, as old ones may show while the list is `renewing`; the
      // selector matches once that class has gone.
      times[i].push(await time(page, 'history.back()', `[data-page="${list.at}"] .list:not(.renewing) > .row`))
      await page.waitForTimeout(1000)
    }
  for (const { page } of phones) await page.context().close()
  return beside(middle(times[1]), middle(times[0]))
}

const menu = { from: '/pages/fs/fsNavIndex/fsNavIndex', mobile: '13800000001' }
/**
 * The third way asks the service for nothing and is the yardstick for most of the figures below.
 */
const [[listFirst, listAgain], [formFirst, formAgain], [emptyFirst, emptyAgain]] = await opened(
  { ...menu, button: '.card .open', until: '.list .row' },
  { ...menu, button: '[aria-label=新建收入管理]', until: 'footer .fill' },
  { from: '', button: '.entrance label .link', until: '.entrance [placeholder*=验证码]' },
)
const [pickerOpen, pickerLetter] = await staffPicker()
const [keptObjects, keptNodes, compiled] = await kept()
/**
 * The remaining measurements run while this table is filled, in the order of its lines, each
 * awaited before the next.
 */
const rows: [what: string, found: string, goal: string][] = [
  ['script and style before the login page can be used, compressed', `${await startSize()} KB`, '80 KB'],
  ['the empty page, which asks nothing: first time; again', `${emptyFirst} ms; ${emptyAgain} ms`, ''],
  ['a list, opened the first time', beside(listFirst, emptyFirst), '1.5 ×'],
  ['a list, opened again', beside(listAgain, emptyAgain), '3.5 ×'],
  ['a form, opened the first time', beside(formFirst, emptyFirst), '1.5 ×'],
  ['a form, opened again', beside(formAgain, emptyAgain), '2 ×'],
  ['staff picker with 10,000 people, opened', beside(pickerOpen, emptyAgain), '150 ms'],
  ['staff picker with 10,000 people, each typed letter', beside(pickerLetter, emptyAgain), '50 ms'],
  ['a sales order of 50 lines, a typed digit', beside(await salesOrder(), emptyAgain), '50 ms'],
  ['the work tab with 300 items, ten more', beside(await workTab(), emptyAgain), '100 ms'],
  ['back to the work tab with 300 items, beside one page of them', await wayBack(work), '4 ×'],
  ['back to the income list with 300 rows, beside one page of them', await wayBack(income), '4 ×'],
  ['30 pages opened and left again: kept', `${keptObjects} objects, ${keptNodes} nodes`, '0 a page'],
  ['beside it: code that the browser compiled meanwhile', `${compiled} KB`, ''],
]
for (const [what, found, goal] of rows) console.log(what.padEnd(66), found.padStart(20), goal.padStart(9))

await browser.close()
await service.stop()
// Last, since the service gives out files from it until it stops.
await rm(folder, { recursive: true })
