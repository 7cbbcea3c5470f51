import { markRaw, shallowReactive, type Component } from 'vue'
import { routes } from '@/app.config'
import { toast, underCover } from '../dialogs'
import { offerRestart } from '../parts'
import { whenIdle } from './idle'
import type { Page, Query } from './page'

let loadView: (path: string) => Promise<Component>
let mayOpen: (path: string) => boolean
/** `load` fetches the code of a page. `allowed` tells whether the page may be opened now. */
export function takePagesFrom(load: typeof loadView, allowed: typeof mayOpen) {
  loadView = load
  mayOpen = allowed
}

/** An address may be relative to the page `from`, such as "../create/create". "pages/…" means "/pages/…". */
export const resolve = (address: string, from = '') =>
  new URL(address.replace(/^pages\//, '/pages/'), `http://app/${from}`)
export const pathOf = ({ pathname }: URL) => pathname.slice(1)

const views = new Map<string, Component>()
/** Null if the code could not be fetched. */
async function fetchView(path: string) {
  try {
    views.set(path, markRaw(await loadView(path)))
  } catch (problem) {
    console.warn(problem)
  }
  return views.get(path) ?? null
}

/**
 * Fetches the code of these pages one by one, while the app has nothing else to do. It stops when the network is gone:
 * some browsers remember that a file was missing, and could not open the page later.
 */
export async function fetchAhead(paths: string[]) {
  for (const path of paths) {
    if (views.has(path) || !routes.has(path)) continue
    await whenIdle()
    if (!navigator.onLine || !(await fetchView(path))) return
  }
}

let nextKey = 0
/**
 * Undefined if the page can't be opened. The user is told why, unless he has lifted the cover while the code was fetched, or
 * has gone on to another page: then `overtaken` resolves.
 */
export async function makePage(address: URL, query: Query, overtaken: Promise<undefined>): Promise<Page | undefined> {
  const path = pathOf(address)
  const route = routes.get(path)
  const texts = address.searchParams
  for (const [key, value] of Object.entries(query))
    if (value !== undefined && typeof value !== 'object') texts.set(key, String(value))
  if (!route) return void toast('页面不存在')
  if (!mayOpen(path)) return
  const view = views.get(path) ?? (await underCover(Promise.race([fetchView(path), overtaken])))
  if (view === null) void offerRestart()
  if (!view) return
  const given = Object.fromEntries(Object.entries(query).filter(([, value]) => typeof value === 'object'))
  const passed: Query = { ...Object.fromEntries(texts), ...given }
  const declared = Object.keys((view as { props?: object }).props ?? {})
  return {
    key: nextKey++,
    route,
    // eslint-disable-next-line no-restricted-syntax -- `texts` are escaped already
    address: `/${path}?${texts}`.replace(/\?$/, ''),
    view,
    props: Object.fromEntries(declared.filter((key) => key in passed).map((key) => [key, passed[key]])),
    given,
    closers: shallowReactive([]),
    overlays: shallowReactive([]),
    shows: new Set(),
    begun: 0,
    ended: 0,
    pullDowns: shallowReactive(new Set()),
  }
}
