/*
 * Merges families into one area: the routes are copied once, at joining, while facts, uses,
 * messages and ready ask the families again at each call.
 */
import type { Area, Shared } from './company'
import type { Facts } from './facts'

type Family = Pick<Area, 'routes' | 'facts' | 'uses' | 'messages' | 'ready'>

/** Joins the routes and facts of several families to one area. */
export function joined(...families: Family[]): Family {
  const routes: Area['routes'] = {}
  for (const [route, run] of families.flatMap((family) => Object.entries(family.routes))) {
    // Otherwise the later family's handler would silently replace the earlier one.
    if (route in routes) throw new Error(`Two families answer ${route}`)
    routes[route] = run
  }
  const all =
    <K extends keyof Facts>(kind: K) =>
    () =>
      families.flatMap(({ facts }) => (facts?.[kind]?.() ?? []) as Facts[K][])
  const uses = () => {
    // Families without `uses` count as empty. An id used by two families appears twice.
    const used = families.map((family) => family.uses?.() ?? {})
    const of = (table: Shared) => used.flatMap((ids) => ids[table] ?? [])
    return {
      accounts: of('accounts'),
      subjects: of('subjects'),
      suppliers: of('suppliers'),
      customers: of('customers'),
    }
  }
  return {
    routes,
    facts: { money: all('money'), debt: all('debt'), stock: all('stock') },
    uses,
    messages: (me) => families.flatMap(({ messages }) => messages?.(me) ?? []),
    ready: () => families.forEach(({ ready }) => ready?.()),
  }
}
