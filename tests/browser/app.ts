import { chromium, type Browser, type BrowserContextOptions, type Page, type Request } from 'playwright-core'
import { expect, onTestFinished } from 'vitest'
import { findChromium } from '../../scripts/chromium'
import { site } from '../../scripts/site'
import { startService } from '../../server/service'
import type { ToldPhone } from '../../src/platform/told'

let browser: Browser | undefined
/** One browser serves all files of a worker, unless it crashes. Playwright closes it when the worker ends. */
async function openBrowser() {
  if (!browser?.isConnected()) browser = await chromium.launch({ executablePath: findChromium() })
  return browser
}

/** The service's clock stands at this moment, and the app's starts from it. */
export const now = new Date('2026-05-12T10:00:00+08:00')

/**
 * The running app with a service of its own, signed in as the owner unless told otherwise, on the messages or on the
 * page that `at` names. All that it reads has come, and the service can push. An error in the console fails the test.
 */
export async function openApp({
  as = '13800000001' as string | undefined,
  at = '',
  people = 0,
  /** The folder with the built app. */
  folder = process.env.SITE!,
  /** What the phone is said to find out; what would leave the app is noted there as `sent`. */
  phone = undefined as ToldPhone | undefined,
  context: options = {} as BrowserContextOptions,
  /** Only there does Chromium count how much room saved files take. */
  onDisk = false,
} = {}) {
  const service = await startService({ people, now: () => now, others: site(folder) })
  const settings: BrowserContextOptions = {
    viewport: { width: 390, height: 844 },
    hasTouch: true,
    isMobile: true,
    locale: 'zh-CN',
    timezoneId: 'Asia/Shanghai',
    reducedMotion: 'reduce',
    ...options,
  }
  const context = onDisk
    ? await chromium.launchPersistentContext('', { executablePath: findChromium(), ...settings })
    : await (await openBrowser()).newContext(settings)
  context.setDefaultTimeout(Number(process.env.PATIENCE ?? 30_000))
  context.on('page', watchRequests)
  const page = await context.newPage()
  // not frozen: Vue would hand an event to its first listener only
  await page.clock.setSystemTime(now)
  const problems = watchProblems(page)
  onTestFinished(async () => {
    // the test may have seen enough before an answer of its own has been given
    // eslint-disable-next-line no-restricted-syntax -- nothing that the app asks now is waited for
    await Promise.all(context.pages().map((tab) => tab.unrouteAll({ behavior: 'ignoreErrors' })))
    await context.close()
    await service.stop()
    expect(problems).toEqual([])
  })
  // the pages that a test names are opened as the app's own code does it: a link may open less
  await page.addInitScript(() => {
    if (self === top && !history.state) history.replaceState({ given: [] }, '')
  })
  if (phone) await page.addInitScript((record) => Object.assign(globalThis, { phone: record }), phone)
  if (as) {
    const session = service.signIn(as)
    await page.addInitScript((record) => {
      if (self !== top || sessionStorage.length) return // only the app, and only at its first start
      sessionStorage.setItem('started', 'yes')
      localStorage.setItem('launchFlag', 'true')
      localStorage.setItem('StaffData', JSON.stringify(record))
    }, session)
  }
  await Promise.all([listens(page), page.goto(`${service.url}/${at && `#/${at}`}`)])
  // beneath it lies the first tab, which is drawn first and may show the same words
  const [shown] = (at || 'pages/news/news').split('?')
  if (as) await page.locator(`[data-page="${shown}"]:visible`).waitFor()
  await settled(page)
  return { page, service, context, settled: () => settled(page) }
}
export type App = Awaited<ReturnType<typeof openApp>>

let starts = 0
/** Somebody else takes the phone, and starts the app anew: by mobile number, or by id among the demo's people. */
export async function become({ page, service }: App, who: string | number, at = 'pages/news/news') {
  const mobile = typeof who === 'string' ? who : `138${String(who).padStart(8, '0')}`
  await page.evaluate((session) => localStorage.setItem('StaffData', JSON.stringify(session)), service.signIn(mobile))
  await page.goto(`${service.url}/?${++starts}#/${at}`)
  await page.locator(`[data-page="${at.split('?')[0]}"]:visible`).waitFor()
}

/** No timer of the app fires until the returned function is called. */
export async function holdTime({ clock }: Page) {
  await clock.setFixedTime(now)
  await clock.pauseAt(now)
  return async () => {
    await clock.setSystemTime(now)
    await clock.resume()
  }
}

/** Resolves once the app, which is just being started, gets what the service pushes. */
export const listens = (page: Page) => page.waitForResponse(/\/push\?/)

/** What each window asks for right now, and how often it has asked. */
const traffic = new WeakMap<Page, { underWay: Set<Request>; asked: number }>()
function watchRequests(page: Page) {
  const mine = { underWay: new Set<Request>(), asked: 0 }
  traffic.set(page, mine)
  page.on('request', (request) => {
    if (request.resourceType() === 'eventsource') return
    mine.underWay.add(request)
    mine.asked++
  })
  page.on('requestfinished', (request) => mine.underWay.delete(request))
  page.on('requestfailed', (request) => mine.underWay.delete(request))
}

/**
 * Resolves once no request is under way, and what the answers led to has asked nothing more. What hasn't happened by then
 * doesn't come.
 */
export async function settled(page: Page) {
  const mine = traffic.get(page)!
  for (let before = -1; before !== mine.asked;) {
    before = mine.asked
    await expect.poll(() => [...mine.underWay].map((request) => request.url())).toEqual([])
    await page.evaluate(() => new Promise((drawn) => requestAnimationFrame(() => requestAnimationFrame(drawn))))
  }
}

/** Errors that the app has let through, and Vue's warnings; a refused request is none. */
export function watchProblems(page: Page) {
  const problems: string[] = []
  page.on('pageerror', (error) => problems.push(String(error)))
  page.on('console', (line) => {
    const text = line.text()
    const isError = line.type() === 'error' && !text.startsWith('Failed to load resource')
    if (isError || text.startsWith('[Vue warn]')) problems.push(text)
  })
  return problems
}
