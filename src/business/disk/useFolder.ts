import { computed, ref, shallowReactive, shallowRef } from 'vue'
import { useReadSettled } from '@/platform/pages'
import { orEmpty } from '@/util/empty'
import { handOver } from '@/util/handOver'
import { idList, type Ids } from '@/util/ids'
import { ajaxawait, ajaxFail, Failure, unwrap } from '@/util/request'
import type { PagedList } from '@/composables/usePagedList'
import type { DiskItem } from './items'

/** The folder that the disk's list shows next: where items were moved to, or a favourite that was tapped. */
export const netDiskListId = handOver<number>()

export interface DiskListing {
  /** The folders from the top down to this one, and their names. */
  path: Ids[]
  dirpath: string[]
  /** The user may change what the folder holds. */
  readwrite: boolean
  dir: DiskItem[]
  file: DiskItem[]
}

const rowsOf = (items: DiskItem[], { isFile }: { isFile: boolean }) =>
  items.map((item) => shallowReactive({ ...item, isFile }))

/** Walks through the disk, a folder at a time. A folder is entered with its answer, so that nothing works on a wrong one. */
export function useFolder({ dirsOnly = false } = {}) {
  const readSettled = useReadSettled()
  const id = ref(0)
  const key = ref('')
  const rows = shallowRef<DiskItem[]>([])
  const answer = shallowRef<DiskListing>()
  const failure = shallowRef<Failure>()
  let turn = 0
  /** The folder that is shown, or on its way. */
  let wanted = 0

  async function load(folder: number, { isload = false } = {}) {
    const mine = ++turn
    wanted = folder
    const isHere = folder === id.value
    try {
      const listing = unwrap(
        await readSettled(() =>
          ajaxawait<DiskListing>({
            url: '/api/CloudStorage/netdisk/List',
            method: 'get',
            data: { id: folder, key: dirsOnly ? undefined : isHere ? key.value : '' },
            quiet: true,
            isload,
          }),
        ),
      )
      if (mine !== turn) return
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
      if (!problem.login) ajaxFail(problem)
      if (problem.refused) await refresh() // what has gone, or was closed to the user, leaves the list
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
    /** What the user searches for in this folder; `list.load` follows a change. */
    key,
    list,
    path: computed(() => idList(answer.value?.path.join()).map((id, i) => ({ id, name: answer.value!.dirpath[i] }))),
    readwrite: computed(() => !!answer.value?.readwrite),
    open: (folder: number) => load(folder, { isload: true }),
  }
}
export type Folder = ReturnType<typeof useFolder>
