import { computed, ref, shallowReactive, shallowRef } from 'vue'
import { underCover } from '@/platform/dialogs'
import { useReadSettled } from '@/platform/pages'
import { orEmpty } from '@/util/empty'
import { handOver } from '@/util/handOver'
import { idList, type Ids } from '@/util/ids'
import { ajaxFail, Failure, getRecord } from '@/util/request'
import type { PagedList } from '@/composables/usePagedList'
import type { DiskItem } from './items'

/** Another page leaves a folder's id here, and the list of the disk then opens it. */
export const netDiskListId = handOver<number>()

export interface DiskListing {
  /** The folders from the top down to this one, and their names. Each may be a list, or a text such as ",1,2,". */
  path: Ids | Ids[]
  dirpath: string | string[]
  /** The user may change the content of the folder. */
  readwrite: boolean
  dir: DiskItem[]
  file: DiskItem[]
}

function pathOf({ path, dirpath }: DiskListing) {
  const names = typeof dirpath === 'string' ? dirpath.split(',').filter(Boolean) : dirpath
  return idList(String(path)).map((id, i) => ({ id, name: names[i] }))
}
const rowsOf = (items: DiskItem[], { isFile }: { isFile: boolean }) =>
  items.map((item) => shallowReactive({ ...item, isFile }))

/**
 * The folder that is shown. Another one takes its place only when its content has come, so that no action is run in the
 * wrong folder.
 */
export function useFolder({ dirsOnly = false } = {}) {
  const readSettled = useReadSettled()
  const id = ref(0)
  const key = ref('')
  const rows = shallowRef<DiskItem[]>([])
  const answer = shallowRef<DiskListing>()
  const failure = shallowRef<Failure>()
  let turn = 0
  /** The id of the folder that was asked for last. */
  let wanted = 0

  /** Another folder is read under a cover. If the user lifts it, the present one stays. */
  async function load(folder: number) {
    const mine = ++turn
    wanted = folder
    const isHere = folder === id.value
    try {
      const query = { id: folder, key: dirsOnly ? undefined : isHere ? key.value : '' }
      const reading = readSettled(() => getRecord<DiskListing>('/api/CloudStorage/netdisk/List', query))
      const listing = await (isHere || !answer.value ? reading : underCover(reading))
      if (mine !== turn) return
      if (!listing) {
        wanted = id.value
        return
      }
      if (!isHere) key.value = ''
      id.value = folder
      answer.value = orEmpty(listing, { path: [], dirpath: [], dir: [], file: [] })
      rows.value = [
        ...rowsOf(answer.value.dir, { isFile: false }),
        ...(dirsOnly ? [] : rowsOf(answer.value.file, { isFile: true })),
      ]
      failure.value = undefined
    } catch (problem) {
      if (!(problem instanceof Failure)) throw problem
      if (mine !== turn) return
      if (isHere || !(answer.value || problem.refused)) {
        failure.value = problem
        return
      }
      wanted = id.value
      ajaxFail(problem)
      if (problem.refused) await refresh() // the folder has been deleted or locked: remove it from the list
    }
  }
  const refresh = () => load(wanted)

  const list: PagedList<DiskItem, DiskListing> = {
    rows,
    answer,
    failure,
    loadingType: ref('noMore'),
    showFooter: computed(() => false),
    load: refresh,
    refresh,
    retry: refresh,
    more: async () => {},
    clear: () => {},
  }
  return {
    id,
    /** The search text. After a change, call `list.load`. */
    key,
    endSearch() {
      if (!key.value) return
      key.value = ''
      void refresh()
    },
    list,
    path: computed(() => (answer.value ? pathOf(answer.value) : [])),
    readwrite: computed(() => !!answer.value?.readwrite),
    open: load,
  }
}
export type Folder = ReturnType<typeof useFolder>
