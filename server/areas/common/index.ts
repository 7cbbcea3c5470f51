/*
 * Serves the lookups, people, departments and running numbers that the screens share. Most routes
 * read the company's tables at each request and return short rows; the one state kept here is the
 * counter behind the numbers. Paths come from pathOf, but a person's path also has a comma at
 * either end, so that a search for ",4," cannot hit 14, while a department's path goes without.
 */
import { holds, paged, type Ask, type Company, type MakeArea } from '../../frame/company'
import { holdsRight } from '../../data/permissions'
import { named } from '../../frame/lookups'
import { choiceTree, lineage } from '../../frame/tree'

/** The lookups that every screen may ask for. */
const common: MakeArea = (company) => {
  // The last number given out, by prefix and day together. A new day has no entry yet, so its
  // count starts over at 1.
  const numbers = new Map<string, number>()
  /** From the top department down: "1,4". */
  const pathOf = (department: number) =>
    lineage(company.departments, department)
      .map(({ id }) => id)
      .join(',')
  return {
    lookups: { enumerations: { Sex: named('男 女') } },
    routes: {
      'GET common/departmentstaff/face': () =>
        company.people.rows.filter(({ face }) => face).map(({ id, face }) => ({ id, face })),
      'GET common/DepartmentStaff': () => ({
        staff: company.people.rows.map(({ id, name, departmentid }) => ({
          id,
          name,
          departmentid,
          path: `,${pathOf(departmentid)},`,
        })),
        department: company.departments.rows.map((row) => ({ ...row, path: pathOf(row.id) })),
      }),
      'POST Common/Enums/List': (ask) => company.lookup('enumerations', ask.text('name')),
      'POST Common/Category/List': (ask) => company.lookup('categories', ask.text('type')),
      'POST Common/Category/SysCategoryList': (ask) => company.lookup('systemCategories', ask.text('type')),
      'GET Common/Enums/GenerateNumber': (ask) => {
        const prefix = company.lookup('numberKinds', ask.text('type'))
        const day = company.today().replaceAll('-', '')
        const count = (numbers.get(prefix + day) ?? 0) + 1
        // The number is used up by being asked for, whether or not a document is saved with it.
        // The first of a day ends in 001; padStart never shortens, so the thousandth ends in 1000.
        numbers.set(prefix + day, count)
        return `${prefix}${day}${String(count).padStart(3, '0')}`
      },
      'POST common/ModuleStaff/List': (ask) => paged(found(company, ask), ask),
      'GET common/ModuleStaff/GetByModulePermission': (ask) => {
        // A permission of 0 asks for no right and lets everybody through.
        const right = ask.int('permission')
        return company.people.rows
          .filter((person) => !right || holdsRight(person, right))
          .map(({ id, name }) => ({ id, name }))
      },
      'GET common/ModuleStaff/GetTree': () => company.people.rows.map(({ id, name }) => ({ id, name })),
      'POST sys/Department/GetList': () => choiceTree(company.departments.rows),
    },
  }
}
const found = ({ people }: Company, ask: Ask) =>
  people.rows.filter(({ name }) => holds(ask.text('key'), name)).map(({ id, name }) => ({ id, name }))

export default common
