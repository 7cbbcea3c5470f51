import {
  computed,
  inject,
  markRaw,
  nextTick,
  onBeforeMount,
  onScopeDispose,
  ref,
  shallowReactive,
  shallowRef,
  type Component,
  type InjectionKey,
} from 'vue'
import { entryPagePath, openToLinks, routes, type Route } from '@/app.config'
import { followAddress, startPlace, type Place } from './address'
import { closeDialog, confirm, dropQuestions, liftCover, openDialogs, toast, wait } from './dialogs'
import { whenIdle } from './idle'

export type Query = Record<string, string | number | boolean | object | undefined>
type Run = () => unknown
/** How a page is shown. */
export interface Show {
  /** The user stood on it already, as after a return to the app: whatever was set there stays as it is. */
  inPlace: boolean
}
type ShowRun = (show: Show) => unknown

/** What lies over a page, the topmost last. The back key closes the last one. */
export interface Layer {
  close: () => void
}
export interface Overlay extends Layer {
  key: number
  view: Component
  props: object
}
export interface Page {
  key: number
  route: Route
  address: string
  view: Component
  props: Record<string, unknown>
  /** The whole records among its props. */
  given: object
  closers: Layer[]
  overlays: Overlay[]
  shows: Set<ShowRun>
  pullDowns: Set<Run>
  titleButtons: Set<(index: number) => unknown>
  /** How many changes were begun on it, and how many have ended. */
  begun: number
  ended: number
  /** What it shows was read during a change: at its end it is read once more. */
  outdated?: boolean
  /** It was left by the back key. */
  abandoned?: boolean
}

const tabPages = shallowReactive<Page[]>([])
const tab = shallowRef<Page>()
const stack = shallowReactive<Page[]>([])

/** Every page that is alive: the tabs that were visited, and what was opened over them. */
export const livePages = computed(() => [...tabPages, ...stack])
export const topPage = computed(() => stack.at(-1) ?? tab.value)
/** What the back key comes by: the tab, and what was opened over it. */
export const reachable = () => (tab.value ? [tab.value, ...stack] : stack)
/** What stands on the tabs, by their position. */
export const tabBadges = shallowReactive<(string | undefined)[]>([])
/** How the last change moved: what comes slides in, what goes slides out, a tab or a restart just shows. */
export const motion = ref<'open' | 'back' | 'none'>('none')

function show(page: Page | undefined, how: Show) {
  if (!page) return
  page.outdated = page.begun > page.ended
  page.shows.forEach((run) => run(how))
}
function move(way: typeof motion.value, change: () => void) {
  const before = topPage.value
  motion.value = way
  change()
  if (topPage.value === before) return
  dropQuestions() // they were the former page's
  show(topPage.value, { inPlace: false })
}
/** The page on top reads what it shows once more. */
export const showAgain = () => show(topPage.value, { inPlace: true })

let loadView: (path: string) => Promise<Component>
let mayOpen: (path: string) => boolean
/** `load` fetches the code of the page at a path; `allowed` tells whether it may be opened now. */
export function startPages(load: typeof loadView, allowed: typeof mayOpen) {
  loadView = load
  mayOpen = allowed
  followAddress({
    waysBack: () => {
      const pages = reachable()
      return pages.length - 1 + pages.flatMap(({ closers }) => closers).length + openDialogs()
    },
    place() {
      const page = topPage.value
      // the entry page leads on to what was asked for, also after a reload
      const leadsOn = livePages.value.length === 1 && page?.route.path === entryPagePath && startPlace.value.address
      return leadsOn ? startPlace.value : (page ?? { address: '' })
    },
    onBack: backKey,
    onVisit: visit,
  })
}

/** "../create/create" is read from the page on top, "pages/…" like "/pages/…". */
const whole = (address: string) =>
  new URL(address.replace(/^pages\//, '/pages/'), `http://app/${topPage.value?.route.path ?? ''}`)
const wholePath = (address: string) => whole(address).pathname.slice(1)

/** Not every browser asks again for a file that it could not have once, and a new version may have taken it away. */
async function offerRestart() {
  if (!navigator.onLine) toast('页面加载失败，请检查网络后重试')
  else if (await confirm('页面加载失败，是否重新打开应用？')) location.reload()
}

const views = new Map<string, Component>()
/** Undefined when the code can't be had. */
async function fetchView(path: string) {
  try {
    views.set(path, markRaw(await loadView(path)))
  } catch (problem) {
    console.warn(problem)
  }
  return views.get(path)
}

/**
 * Fetches the code of pages that the user is likely to open, one by one while the app has nothing else to do. Not
 * without network: a browser remembers a file that it could not have, and the page would then stay shut.
 */
export async function prefetchPages(addresses: string[]) {
  for (const path of addresses.map(wholePath)) {
    if (views.has(path) || !routes.has(path)) continue
    await whenIdle()
    if (!navigator.onLine || !(await fetchView(path))) return
  }
}

let nextKey = 0
async function makePage(address: string, query: Query): Promise<Page | undefined> {
  const path = wholePath(address)
  const route = routes.get(path)
  const texts = new URLSearchParams(address.split('?')[1])
  for (const [key, value] of Object.entries(query))
    if (value !== undefined && typeof value !== 'object') texts.set(key, String(value))
  if (!route) return void toast('页面不存在')
  if (!mayOpen(path)) return
  const view = views.get(path) ?? (await fetchView(path).finally(wait()))
  if (!view) return void offerRestart()
  const given = Object.fromEntries(Object.entries(query).filter(([, value]) => typeof value === 'object'))
  const told: Query = { ...Object.fromEntries(texts), ...given }
  const declared = Object.keys((view as { props?: object }).props ?? {})
  return {
    key: nextKey++,
    route,
    // eslint-disable-next-line no-restricted-syntax -- they escape themselves
    address: `/${path}?${texts}`.replace(/\?$/, ''),
    view,
    props: Object.fromEntries(declared.filter((key) => key in told).map((key) => [key, told[key]])),
    given,
    closers: shallowReactive([]),
    overlays: shallowReactive([]),
    shows: new Set(),
    begun: 0,
    ended: 0,
    pullDowns: new Set(),
    titleButtons: new Set(),
  }
}

/** Pages that the user waits for. */
const underWay = new Set<string>()
/** One page for a double tap; none when the user has gone another way before it was there. */
async function bring(address: string, query: Query, show: (page: Page) => void) {
  if (underWay.has(address)) return false
  underWay.add(address)
  try {
    const page = await makePage(address, query)
    if (!page || !underWay.has(address)) return false
    show(page)
    return true
  } finally {
    underWay.delete(address)
  }
}

/**
 * Opens a page over the present one. The address may be whole ("/pages/…") or relative to the present page, with or
 * without a query. A page receives the query's entries that it declares as props: texts as texts, whole records in
 * memory, never in the address. Resolves to whether the page was opened.
 */
export async function openPage(address: string, query: Query = {}) {
  const path = wholePath(address)
  if (routes.get(path)?.meta.isTabBar) return showTab(path)
  return bring(address, query, (page) => move('open', () => stack.push(page)))
}

/** Anybody can write a link: it may show something, and only the app itself opens what acts. */
export async function openLink(address: string) {
  const { pathname, search } = whole(address)
  if (openToLinks.test(pathname + search)) return openPage(pathname + search)
  toast(routes.has(pathname.slice(1)) ? '该页面无法通过链接打开，请从应用中进入' : '页面不存在')
  return false
}
/** Opens what the browser asks for: a page that the app's own code had opened there, or a link. */
export const visit = ({ address, given }: Place) => (given ? openPage(address, { ...given }) : openLink(address))

/** Closes everything and starts again on that page. */
export async function relaunch(address: string, query: Query = {}) {
  const page = await makePage(address, query)
  if (!page) return
  move('none', () => {
    underWay.clear()
    stack.length = 0
    tabPages.length = 0
    tab.value = undefined
    if (page.route.meta.isTabBar) {
      tabPages.push(page)
      tab.value = page
    } else stack.push(page)
  })
}

/** A tab page lives on once it was visited; what lies over the tabs is closed. */
export async function showTab(path: string) {
  const page = tabPages.find(({ route }) => route.path === path) ?? (await makePage(`/${path}`, {}))
  if (!page) return false
  move('none', () => {
    underWay.clear()
    stack.length = 0
    if (!tabPages.includes(page)) tabPages.push(page)
    tab.value = page
  })
  return true
}

/** Back by that many pages; the first page stays. */
export async function back(pages = 1) {
  const kept = Math.max(stack.length - pages, tab.value ? 0 : 1)
  if (kept === stack.length) return
  move('back', () => stack.splice(kept))
  await nextTick()
}

/** Takes that page away, and nothing that was opened over it meanwhile. Resolves once it has left. */
export async function closePage(page: Page) {
  const at = stack.indexOf(page)
  if (at < 0 || reachable().length < 2) return
  move(page === topPage.value ? 'back' : 'none', () => stack.splice(at, 1))
  await nextTick()
}

/** Closes what lies over the page last: a question, a drawer, a step. False when nothing does. */
export function closeLayer() {
  if (closeDialog()) return true
  const layer = topPage.value?.closers.at(-1)
  layer?.close()
  return !!layer
}

/** Closes what is open last, in the end the page. False when the user leaves the app. */
export function backKey() {
  if (closeLayer()) return true
  if (underWay.size) underWay.clear()
  else if (reachable().length < 2) return false
  else {
    topPage.value!.abandoned = true
    back()
  }
  liftCover()
  return true
}

export const pageKey: InjectionKey<Page> = Symbol('page')
/** The page that this control stands on. */
export const usePage = () => inject(pageKey)!
/** Tells whether the user stands on this page still: who has gone elsewhere during a slow answer is left alone. */
export function useOnTop() {
  const page = usePage()
  return () => topPage.value === page
}
/** `changing(run)` counts as a change of this page until the run has ended. */
export function useChanging() {
  const page = inject(pageKey, undefined)
  return async function changing<Result>(run: () => Promise<Result>) {
    if (!page) return run()
    page.begun++
    try {
      return await run()
    } finally {
      page.ended++
      // who has left by the back key stands on a page that was read too early
      if (page.abandoned || (page.outdated && page === topPage.value)) showAgain()
    }
  }
}
/**
 * `readSettled(read)` gives an answer that knows of every change that has ended on this page: if one has ended since the
 * question was sent, it is asked again.
 */
export function useReadSettled() {
  const page = inject(pageKey, undefined)
  return async function readSettled<Answer>(read: () => Promise<Answer>): Promise<Answer> {
    if (!page) return read()
    const { begun } = page
    let { ended } = page
    // a change that ends in this very moment had its answer before this question was sent
    setTimeout(() => {
      ended = page.ended
    })
    const answer = await read()
    if (page.ended !== ended) return readSettled(read)
    if (page.begun > begun && page.begun > page.ended) page.outdated = true
    return answer
  }
}

function whileAlive<R>(runs: Set<R>, run: R) {
  runs.add(run)
  onScopeDispose(() => runs.delete(run))
}
/** Now, each time the page comes to the top again, and in place when the user returns to the app. */
export function onPageShow(run: ShowRun) {
  whileAlive(usePage().shows, run)
  onBeforeMount(() => run({ inPlace: false }))
}
/** The user pulls the page down; the indicator stays until the run has ended. */
export const onPullDown = (run: Run) => whileAlive(usePage().pullDowns, run)
/** A button of the title bar that the route table gives the page. */
export const onTitleButton = (run: (index: number) => unknown) => whileAlive(usePage().titleButtons, run)
