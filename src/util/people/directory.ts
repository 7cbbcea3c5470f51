import { shallowRef, watch } from 'vue'
import { owner } from '@/platform/owner'
import { storage } from '@/platform/storage'
import { orEmpty } from '@/util/empty'
import { idList } from '@/util/ids'
import { storedAddress } from '@/util/files/address'

export interface DirectoryStaff {
  id: number
  name: string
  departmentid: number
  /** The ids of the person's department and of those above it, from the top. */
  path: string
  /** The names of these departments. */
  paths: string
}
export interface DirectoryDepartment {
  id: number
  pid: number
  name: string
  path: string
}
export interface StaffDirectory {
  staff: DirectoryStaff[]
  department: DirectoryDepartment[]
}
export interface FaceEntry {
  id: number
  face: string
}

/** A record in the browser's storage, which is read only once. */
function kept<T>(key: string, absent: T) {
  const held = shallowRef<T>()
  return {
    get: () => (held.value ??= storage.get<T>(key) ?? absent),
    set(value: T) {
      storage.set(key, value)
      held.value = value
    },
  }
}
const people = kept<StaffDirectory>('StaffAndDepartment', { staff: [], department: [] })
const faces = kept<FaceEntry[]>('face', [])

/** The people and departments of the present enterprise. These rows must not be changed. */
export const directory = {
  get staff() {
    return people.get().staff
  },
  get department() {
    return people.get().department
  },
}

export function keepDirectory(answer: StaffDirectory | null) {
  const { staff, department } = orEmpty(answer, { staff: [], department: [] })
  const names = new Map(department.map(({ id, name }) => [id, name]))
  people.set({
    department: department.map((row) => orEmpty(row, { name: '', path: '' })),
    staff: staff.map((person) => ({
      ...orEmpty(person, { name: '', path: '' }),
      paths: idList(person.path)
        .map((id) => names.get(id))
        .filter(Boolean)
        .join('/'),
    })),
  })
}

/** Finds rows by their ids. With an index, because there may be thousands. */
function finder<Row extends { id: number }>(rows: () => Row[]) {
  let index: { of: Row[]; found: Map<number, Row> } | undefined
  return (id: number | string) => {
    const now = rows()
    if (index?.of !== now) index = { of: now, found: new Map(now.map((row) => [Number(row.id), row])) }
    return index.found.get(Number(id))
  }
}
const staffOf = finder(() => directory.staff)
const faceOf = finder(() => faces.get())

/** The names of the person's departments from the top, without "全公司". */
export const fulldepartment = (staff: number | string) => (staffOf(staff)?.paths ?? '').replace('全公司/', '')

export const keepFaces = (rows: FaceEntry[] | null) => faces.set(rows ?? [])

// the ids of one enterprise's people name somebody else in the next, should its own not come
watch(
  owner,
  (_, before) => {
    if (!before) return // the app has just started
    keepFaces(null)
    keepDirectory(null)
  },
  { flush: 'sync' },
)

/** The picture of people who have none of their own. */
export const userpic = '/static/images/userpic.png'
export const face = {
  /** The address of a person's picture. `of` is the staff id, or the picture's name from the service. */
  format(of?: number | string | null) {
    const stored = String((/^\d+$/.test(String(of)) ? faceOf(of!)?.face : of) ?? '')
    return !stored || stored.includes('userpic') ? userpic : storedAddress(stored)
  },
}
