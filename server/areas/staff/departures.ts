/*
 * Plans departures, carries them out when their day has come, and undoes them. The plans live in a
 * map by person; an agreement enters one and runs catchUp at once, and catchUp is also returned so
 * that later days can be dealt with.
 */
import { fileOf } from '../../data/staffFiles'
import type { Area, Company, Person } from '../../frame/company'

/** Whose departure is agreed leaves on its day. */
export function departures(company: Company) {
  const { people } = company
  const planned = new Map<Person, string>()

  function leave(person: Person, day: string) {
    people.remove([person.id])
    people.left.push(person)
    const file = fileOf(company, person)
    file.leavedate = `${day} 18:00`
    file.log.unshift({ date: company.time(), typename: '离职', ovalue: '', cvalue: day })
  }
  function comeBack(person: Person) {
    people.left.splice(people.left.indexOf(person), 1)
    people.rows.push(person)
    const file = fileOf(company, person)
    file.leavedate = ''
    file.log.unshift({ date: company.time(), typename: '撤销离职', ovalue: '', cvalue: company.today() })
  }
  function catchUp() {
    for (const [person, day] of planned) {
      // Days are compared as text, which works because the year comes first and the month and day
      // have two digits.
      if (day > company.today()) continue
      // The plan is dropped even if nobody leaves, as with an administrator. A Map allows this
      // during its own loop.
      planned.delete(person)
      // a company keeps its administrator
      if (!person.isadmin && !people.left.includes(person)) leave(person, day)
    }
  }

  const routes: Area['routes'] = {
    /** For the approvals: an agreed departure, and its revocation. */
    'CALL hr/Staff/Depart': (ask) => {
      planned.set(people.get(ask.int('id')), ask.text('day'))
      catchUp()
    },
    'CALL hr/Staff/Stay': (ask) => {
      const person = people.get(ask.int('id'))
      // Revoking works before and after the day: the plan is deleted, and who has already left
      // comes back.
      planned.delete(person)
      if (people.left.includes(person)) comeBack(person)
    },
  }
  return { routes, catchUp }
}
