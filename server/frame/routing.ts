import type { Area } from './company'

/** The same with all keys in lower case, however deep they lie. */
export const fold = (value: unknown): Record<string, unknown> => {
  const inner = (at: unknown): unknown => {
    if (Array.isArray(at)) return at.map(inner)
    if (!at || typeof at !== 'object') return at
    return Object.fromEntries(Object.entries(at).map(([key, value]) => [key.toLowerCase(), inner(value)]))
  }
  return inner(value) as Record<string, unknown>
}

/** Paths match without regard to case, with or without "/api/". */
const clean = (path: string) => path.replace(/^\/?api\/|\/$/gi, '').toLowerCase()
export function findRoute(areas: Area[], kind: 'routes' | 'open', route: string) {
  const blank = route.indexOf(' ') // the path may have more of them
  const [method, path] = [route.slice(0, blank), route.slice(blank + 1)]
  for (const area of areas)
    for (const [key, run] of Object.entries(area[kind] ?? {})) {
      const [itsMethod, itsPath] = key.split(' ')
      if (itsMethod !== method) continue
      if (clean(itsPath) === clean(path)) return { run, rest: '' }
      if (itsPath.endsWith('*') && clean(path).startsWith(clean(itsPath.slice(0, -1))))
        return {
          run,
          rest: path.slice(path.toLowerCase().indexOf(clean(itsPath.slice(0, -1))) + clean(itsPath).length - 1),
        }
    }
}
