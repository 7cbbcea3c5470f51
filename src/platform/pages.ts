import {
  computed,
  inject,
  nextTick,
  onBeforeMount,
  onScopeDispose,
  ref,
  shallowReactive,
  shallowRef,
  type InjectionKey,
} from 'vue'
import { entryPagePath, openToAll, openToLinks, routes } from '@/app.config'
import { followAddress, askedPage, type PageAddress } from './stack/address'
import { closeDialog, covers, dropQuestions, openDialogs, toast } from './dialogs'
import { fetchAhead, makePage, pathOf, resolve, takePagesFrom } from './stack/makePage'
import type { Page, Query, Run, Show, ShowRun } from './stack/page'

export type { Layer, Overlay, Page, Query, Show } from './stack/page'

const tabPages = shallowReactive<Page[]>([])
const tab = shallowRef<Page>()
const stack = shallowReactive<Page[]>([])

/** All pages that exist: the tabs that were visited, and the pages opened over them. */
export const livePages = computed(() => [...tabPages, ...stack])
export const topPage = computed(() => stack.at(-1) ?? tab.value)
/** The pages that the back key leads to: the current tab, and the pages opened over it. */
export const reachable = () => (tab.value ? [tab.value, ...stack] : stack)
/** The text on the badge of each tab, by its position. */
export const tabBadges = shallowReactive<(string | undefined)[]>([])
/** How the last change of pages looks: a new page slides in, a closed one slides out, a tab simply appears. */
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
  dropQuestions() // they belonged to the other page
  show(topPage.value, { inPlace: false })
}
/** The page on top reads its records again. */
export const showAgain = () => show(topPage.value, { inPlace: true })

/** The entry page leads on to the page that was asked for, also after a reload. Nothing opens over it. */
const leadsOn = () => livePages.value.length === 1 && topPage.value?.route.path === entryPagePath

export function startPages(...source: Parameters<typeof takePagesFrom>) {
  takePagesFrom(...source)
  followAddress({
    waysBack: () => {
      const pages = reachable()
      return (
        pages.length - 1 + pages.flatMap(({ closers }) => closers).length + openDialogs() + Math.min(covers.length, 1)
      )
    },
    current: () => (leadsOn() && askedPage.value.address ? askedPage.value : (topPage.value ?? { address: '' })),
    onBack: backKey,
    onVisit(page) {
      // there are no tabs until the user is in
      const opens = !!tab.value || openToAll.test(pathOf(resolve(page.address)))
      if (leadsOn() || !opens) askedPage.value = page
      else void visit(page)
    },
  })
}

const fromHere = (address: string) => resolve(address, topPage.value?.route.path)

/** Fetches the code of pages that the user is likely to open next. */
export const prefetchPages = (addresses: string[]) => fetchAhead(addresses.map((address) => pathOf(fromHere(address))))

/** Ends the wait for a page that is still being fetched: another one takes its place. */
let overtake = () => {}
/** A page that has to be fetched opens unless the user lifts the cover, or asks for another page, before it has come. */
async function bring(address: string, query: Query, add: (page: Page) => void) {
  overtake()
  const overtaken = new Promise<undefined>((resolve) => {
    overtake = () => resolve(undefined)
  })
  const page = await makePage(fromHere(address), query, overtaken)
  if (!page) return false
  add(page)
  return true
}

/**
 * Opens a page over the present one. The address may be relative to the present page, and may have a query of its own.
 * The page gets the entries of `query` that it declares as props. Texts and numbers also stand in its address, records
 * don't. Resolves to true if the page was opened.
 */
export async function openPage(address: string, query: Query = {}) {
  const path = pathOf(fromHere(address))
  if (routes.get(path)?.meta.isTabBar) return showTab(path)
  return bring(address, query, (page) => move('open', () => stack.push(page)))
}

/** Opens a link. Anybody may have written it, so it opens only what `openToLinks` allows. */
export async function openLink(address: string) {
  if (openToLinks.test(address)) return openPage(address)
  const [path] = address.slice(1).split('?')
  toast(routes.has(path) ? '该页面无法通过链接打开，请从应用中进入' : '页面不存在')
  return false
}
/** Opens the page that the browser asks for. `given` shows that the app itself had opened it before. */
export const visit = ({ address, given }: PageAddress) => (given ? openPage(address, { ...given }) : openLink(address))

/** Closes all pages and opens this one. Resolves to true if it was opened. */
export const relaunch = (address: string, query: Query = {}) =>
  bring(address, query, (page) =>
    move('none', () => {
      stack.length = 0
      tabPages.length = 0
      tab.value = undefined
      if (page.route.meta.isTabBar) {
        tabPages.push(page)
        tab.value = page
      } else stack.push(page)
    }),
  )

/** Closes the pages over the tabs. The page of a tab stays alive once it was visited. */
export async function showTab(path: string) {
  const open = (page: Page) =>
    move('none', () => {
      stack.length = 0
      if (!tabPages.includes(page)) tabPages.push(page)
      tab.value = page
    })
  const page = tabPages.find(({ route }) => route.path === path)
  if (!page) return bring(`/${path}`, {}, open)
  overtake()
  open(page)
  return true
}

/** Closes so many pages. The first page always stays. */
export async function back(pages = 1) {
  const kept = Math.max(stack.length - pages, tab.value ? 0 : 1)
  if (kept === stack.length) return
  move('back', () => stack.splice(kept))
  await nextTick()
}

/** Closes this page only: pages that were opened over it stay. Resolves when the page has gone. */
export async function closePage(page: Page) {
  const at = stack.indexOf(page)
  if (at < 0 || reachable().length < 2) return
  move(page === topPage.value ? 'back' : 'none', () => stack.splice(at, 1))
  await nextTick()
}

/** Closes the question, cover, drawer or step that was opened last. Returns false if none is open. */
export function closeLayer() {
  if (closeDialog()) return true
  const layer = topPage.value?.closers.at(-1)
  layer?.close()
  return !!layer
}

/** Closes what was opened last, or else the page. Returns false if the back key should leave the app. */
export function backKey() {
  if (closeLayer()) return true
  if (reachable().length < 2) return false
  topPage.value!.abandoned = true
  void back()
  return true
}

export const pageKey: InjectionKey<Page> = Symbol('page')
/** The page that this component belongs to. */
export const usePage = () => inject(pageKey)!
/** `onTop()` tells whether the user is still on this page. Ask it after a slow answer, before you open something. */
export function useOnTop() {
  const page = usePage()
  return () => topPage.value === page
}
/** `changing(run)` runs something that changes records, and lets the page know while it does. */
export function useChanging() {
  const page = inject(pageKey, undefined)
  return async function changing<Result>(run: () => Promise<Result>) {
    if (!page) return run()
    page.begun++
    try {
      return await run()
    } catch (problem) {
      // the record may have changed before, and without an answer this change may have been made
      page.outdated = true
      throw problem
    } finally {
      page.ended++
      // after the back key, the page below was read before the change had ended
      if (page.abandoned || (page.outdated && page === topPage.value)) showAgain()
    }
  }
}
/** `readSettled(read)` reads again if a change of this page has ended meanwhile: the answer may be older than it. */
export function useReadSettled() {
  const page = inject(pageKey, undefined)
  return async function readSettled<Answer>(read: () => Promise<Answer>): Promise<Answer> {
    if (!page) return read()
    const { begun } = page
    let { ended } = page
    // a change that ends right now had its answer before this request was sent: it doesn't count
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
/** Runs now, each time the page comes to the top again, and when the user returns to the app. */
export function onPageShow(run: ShowRun) {
  whileAlive(usePage().shows, run)
  onBeforeMount(() => run({ inPlace: false }))
}
/**
 * Runs when the user pulls the page down. The indicator stays until it has ended. A page's own runs begin before those of
 * the list that it draws: with `onPullDown(filter.reset)` the list is read without its filter.
 */
export const onPullDown = (run: Run) => whileAlive(usePage().pullDowns, run)
