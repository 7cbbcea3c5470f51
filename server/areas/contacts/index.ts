import { holds, type Ask, type MakeArea, type Person } from '../../frame/company'

/** The company's people as colleagues see them, and whom each of them has marked as a favourite. */
const contacts: MakeArea = (company) => {
  const favourites = new Map<number, Set<number>>()
  const favouritesOf = ({ id }: Person) => {
    if (!favourites.has(id)) favourites.set(id, new Set())
    return favourites.get(id)!
  }
  const { people, departments } = company
  const childrenOf = (id: number) => departments.rows.filter(({ pid }) => pid === id)
  const andBelow = (id: number): number[] => [id, ...childrenOf(id).flatMap((child) => andBelow(child.id))]
  const within = (department: number) => {
    const ids = new Set(andBelow(department))
    return people.rows.filter(({ departmentid }) => ids.has(departmentid))
  }
  const entry = ({ id, name, face = '', mobile }: Person) => ({ id, name, face, mobile })
  const found = (ask: Ask) => (person: Person) => holds(ask.text('key').trim(), person.name, person.mobile)

  return {
    routes: {
      'POST AddressList/List': (ask) => {
        const own = favouritesOf(ask.me)
        const rows = (ask.int('departmentid') ? within(ask.int('departmentid')) : people.rows)
          .filter(({ id }) => !ask.flag('iscollect') || own.has(id))
          .filter(found(ask))
        const size = ask.int('pagesize')
        const from = (ask.int('pageindex') - 1) * size
        return { rows: rows.slice(from, from + size).map(entry), total: rows.length }
      },
      // a search reaches down into the departments below
      'POST AddressList/GetAddressList': (ask) => {
        const id = ask.int('departmentid') || childrenOf(0)[0].id
        const key = ask.text('key').trim()
        return {
          departlist: childrenOf(id)
            .filter(({ name }) => holds(key, name))
            .map((row) => ({ id: row.id, name: row.name, count: within(row.id).length })),
          departpath: company
            .pathOf(id)
            .split(',')
            .map((above) => ({ id: Number(above), name: departments.get(Number(above)).name })),
          staff: (key ? within(id) : people.rows.filter(({ departmentid }) => departmentid === id))
            .filter(found(ask))
            .map(entry),
        }
      },
      'CALL AddressList/IsFavourite': (ask) => favouritesOf(ask.me).has(ask.int('id')),
      'GET hr/staff/Collection': (ask) => {
        const { id } = people.get(ask.int('id'))
        const own = favouritesOf(ask.me)
        if (!own.delete(id)) own.add(id)
        return own.has(id)
      },
    },
  }
}
export default contacts
