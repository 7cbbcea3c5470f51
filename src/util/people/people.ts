import { reactive } from 'vue'
import { directory, type DirectoryDepartment } from './directory'
import { idList } from '@/util/ids'

interface Named {
  id: number
  name: string
}
/** The people or departments whose name contains the text. */
export function search<Row extends Named>(rows: Row[], key: string) {
  const wanted = key.trim().toLowerCase()
  if (!wanted) return rows
  const caseless = wanted === wanted.toUpperCase() // Chinese has no capitals, which saves time with thousands of names
  return rows.filter(({ name }) => (caseless ? name : name?.toLowerCase())?.includes(wanted))
}

/** Where the user has left a picker: its tab, searches and department. It opens there again. */
export interface PickerPlace {
  tab: number
  key: string
  /** What was searched among the departments. */
  keyDepart: string
  /** The open department. 0 is the whole company. */
  departmentid: number
}
export const pickerPlace = (): PickerPlace => reactive({ tab: 0, key: '', keyDepart: '', departmentid: 0 })

const namesOf = (rows: Named[], ids: number | string) => {
  const wanted = new Set(idList(ids))
  return wanted.size ? rows.filter(({ id }) => wanted.has(id)).map(({ name }) => name) : []
}
export const staffNames = (ids: number | string = '') => namesOf(directory.staff, ids).join(',')
/** The names of the departments and people in a range, departments first. */
export const rangeName = ({ departmentids = '', staffids = '' }) =>
  [...namesOf(directory.department, departmentids), ...namesOf(directory.staff, staffids)].join(',')

/** The number of people in each department and all below it. */
export function headcounts(people: { path: string }[]) {
  const byPath = new Map<string, number>()
  for (const { path } of people) byPath.set(path, (byPath.get(path) ?? 0) + 1)
  const counts = new Map<number, number>()
  for (const [path, count] of byPath) for (const id of idList(path)) counts.set(id, (counts.get(id) ?? 0) + count)
  return counts
}
/** A department and those above it, from the top. */
export const ancestry = (departments: DirectoryDepartment[], { path }: DirectoryDepartment) =>
  idList(path).flatMap((id) => departments.find((row) => row.id === id) ?? [])
