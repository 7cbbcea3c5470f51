import { markRaw, ref } from 'vue'
import { directory, type DirectoryStaff } from '@/util/directory'
import { usePagedList } from '@/composables/usePagedList'

/** One person as the contacts list them. */
export interface AddressEntry {
  id: number
  name: string
  /** The stored path of the picture. */
  face: string
  mobile: string
}

let index: { of: DirectoryStaff[]; paths: Map<number, string> } | undefined
/** The names of the departments down to the person's own, without the root that everybody is in. */
export function fulldepartment(id: number) {
  const { staff } = directory
  if (index?.of !== staff) index = { of: staff, paths: new Map(staff.map((row) => [row.id, row.paths])) }
  return (index.paths.get(Number(id)) ?? '').replace('全公司/', '')
}

/** Everybody whom the text in the search box finds, in one answer: the letters are of no use to half a list. */
export function useColleagues(narrow: object = {}) {
  const key = ref('')
  let size = Math.ceil((directory.staff.length + 1) / 1000) * 1000
  const list = usePagedList<AddressEntry>({
    url: '/api/AddressList/List',
    page: () => ({ EmployState: 1, PageIndex: 1, PageSize: size }),
    query: () => ({ ...narrow, Key: key.value }),
    prepare: markRaw, // nothing changes in these rows, and there may be thousands
  })
  async function load() {
    await list.load()
    const { total } = list.answer.value ?? { total: 0 }
    if (total <= size) return
    size = total
    await list.load()
  }
  return { key, list, load }
}
