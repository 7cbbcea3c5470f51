import { directory, type DirectoryDepartment } from './directory'
import { idList } from './ids'

interface Named {
  id: number
  name: string
}
export const search = <Row extends Named>(rows: Row[], key: string) => {
  const wanted = key.trim().toLowerCase()
  return wanted ? rows.filter(({ name }) => name?.toLowerCase().includes(wanted)) : rows
}

const namesOf = (rows: Named[], ids: number | string) => {
  const wanted = new Set(idList(ids))
  return wanted.size ? rows.filter(({ id }) => wanted.has(id)).map(({ name }) => name) : []
}
export const staffNames = (ids: number | string = '') => namesOf(directory.staff, ids).join(',')
/** Departments first. */
export const rangeName = ({ departmentids = '', staffids = '' }) =>
  [...namesOf(directory.department, departmentids), ...namesOf(directory.staff, staffids)].join(',')

/** How many people each department holds, those of the departments below it included. */
export function headcounts(people: { path: string }[]) {
  const byPath = new Map<string, number>()
  for (const { path } of people) byPath.set(path, (byPath.get(path) ?? 0) + 1)
  const counts = new Map<number, number>()
  for (const [path, count] of byPath) for (const id of idList(path)) counts.set(id, (counts.get(id) ?? 0) + count)
  return counts
}
/** From the root down to the department itself. */
export const ancestry = (departments: DirectoryDepartment[], { path }: DirectoryDepartment) =>
  idList(path).flatMap((id) => departments.find((row) => row.id === id) ?? [])
