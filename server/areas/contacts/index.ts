/*
 * Lets people browse and search their colleagues, by list or by department, and mark favourites.
 * Both views filter the company's people at each request and pass them through entry, so that only
 * the id, name, face and mobile go out. The marks are kept in memory per person, and the list, the
 * favourite check and the toggle all reach them through favouritesOf.
 */
import { holds, type Ask, type MakeArea, type Person } from '../../frame/company'
import { liesUnder, lineage } from '../../frame/tree'

/** The company's people as colleagues see them, and whom each of them has marked as a favourite. */
const contacts: MakeArea = (company) => {
  const favourites = new Map<number, Set<number>>()
  // Hands out the live set, made empty at first use, so a change by the caller is kept without
  // storing it back.
  const favouritesOf = ({ id }: Person) => {
    if (!favourites.has(id)) favourites.set(id, new Set())
    return favourites.get(id)!
  }
  const { people, departments } = company
  const childrenOf = (id: number) => departments.rows.filter(({ pid }) => pid === id)
  const within = (department: number) =>
    people.rows.filter(({ departmentid }) => liesUnder(departments, departmentid, department))
  const entry = ({ id, name, face = '', mobile }: Person) => ({ id, name, face, mobile })
  const found = (ask: Ask) => (person: Person) => holds(ask.text('key').trim(), person.name, person.mobile)

  return {
    routes: {
      'POST AddressList/List': (ask) => {
        const own = favouritesOf(ask.me)
        const rows = within(ask.int('departmentid'))
          .filter(({ id }) => !ask.flag('iscollect') || own.has(id))
          .filter(found(ask))
        const size = ask.int('pagesize')
        // Pages count from 1: page 2 with a size of 20 starts at row 20. The total is taken before
        // the cut.
        const from = (ask.int('pageindex') - 1) * size
        return { rows: rows.slice(from, from + size).map(entry), total: rows.length }
      },
      // a search reaches down into the departments below
      'POST AddressList/GetAddressList': (ask) => {
        // Without a department, the first one at the top is opened, so at least one with a pid of
        // 0 must exist.
        const id = ask.int('departmentid') || childrenOf(0)[0].id
        const key = ask.text('key').trim()
        return {
          departlist: childrenOf(id)
            .filter(({ name }) => holds(key, name))
            .map((row) => ({ id: row.id, name: row.name, count: within(row.id).length })),
          departpath: lineage(departments, id).map(({ id, name }) => ({ id, name })),
          staff: (key ? within(id) : people.rows.filter(({ departmentid }) => departmentid === id))
            .filter(found(ask))
            .map(entry),
        }
      },
      'CALL AddressList/IsFavourite': (ask) => favouritesOf(ask.me).has(ask.int('id')),
      'GET hr/staff/Collection': (ask) => {
        const { id } = people.get(ask.int('id'))
        const own = favouritesOf(ask.me)
        // Set.delete tells whether the id was there. A marked person is thus unmarked, an unmarked
        // one added, and the answer is the new standing.
        if (!own.delete(id)) own.add(id)
        return own.has(id)
      },
    },
  }
}
export default contacts
