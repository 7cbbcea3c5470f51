import { reactive } from 'vue'
import { directory, type DirectoryDepartment } from './directory'
import { idList } from '@/util/ids'

interface Named {
  id: number
  name: string
}
/** Those whose name holds the text, whatever its case. */
export function search<Row extends Named>(rows: Row[], key: string) {
  const wanted = key.trim().toLowerCase()
  if (!wanted) return rows
  const caseless = wanted === wanted.toUpperCase() // Chinese: thousands of names need no folding
  return rows.filter(({ name }) => (caseless ? name : name?.toLowerCase())?.includes(wanted))
}

/** The tab, search texts and department of a picker. Opened with the same object again, it starts where it was left. */
export interface PickerPlace {
  tab: number
  key: string
  /** The search text among the departments. */
  keyDepart: string
  /** 0 is the root. */
  departmentid: number
}
export const pickerPlace = (): PickerPlace => reactive({ tab: 0, key: '', keyDepart: '', departmentid: 0 })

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
