import { computed, ref, shallowRef } from 'vue'
import { orEmpty } from '@/util/empty'
import { ajaxawait, unwrap } from '@/util/request'
import type { ItemIds } from './items'

/** An item that can't be moved or copied, because the target folder has one of the same name. */
export interface NameConflict {
  /** The id of the item that is moved or copied. */
  id: number
  /** The item in the target folder. */
  name: string
  size: string
  date: string
  /** The item that is moved or copied. */
  toname: string
  tosize: string
  todate: string
}
interface Outcome {
  /** The target folder. */
  id: number
  /** All conflicts that are still open. */
  dir: NameConflict[]
  file: NameConflict[]
}
export type Operation = '移动' | '复制'
/** What to do with an item whose name is taken, and the service's number for it. A skipped item stays where it is. */
const repeatTackle = { rename: 1, replace: 2 }
export type ConflictAnswer = keyof typeof repeatTackle | 'skip'

/**
 * Moves or copies items. If names are taken in the target folder, the user decides what to do: first about folders,
 * then about files.
 */
export function useTransfer(operation: Operation, pid: number, items: ItemIds, done: (target: number) => unknown) {
  const outcome = shallowRef<Outcome>()
  const kind = computed(() => (outcome.value?.dir.length ? 'dir' : 'file'))
  const conflicts = computed(() => outcome.value?.[kind.value] ?? [])
  /** The skipped folders. The service doesn't know of them, and sends them again with each answer. */
  const skipped = new Set<number>()
  const waiting = ref(false)

  function take({ id, dir, file }: Outcome) {
    outcome.value = { id, file, dir: dir.filter((conflict) => !skipped.has(conflict.id)) }
    if (!conflicts.value.length) return done(id)
  }
  async function ask(sent: Partial<ItemIds> & { toId: number; repeatTackle?: number }) {
    waiting.value = true
    const answer = await ajaxawait<Outcome>({
      url: `/api/CloudStorage/netdisk/${operation === '移动' ? 'move' : 'copy'}`,
      method: 'get',
      data: { pid, ...sent },
      isload: true,
      stores: true,
    }).finally(() => {
      waiting.value = false
    })
    return take(orEmpty(unwrap(answer), { dir: [], file: [] }))
  }
  const ids = (these: NameConflict[]) => these.map(({ id }) => id).join(',')
  return {
    kind,
    conflicts,
    /** A request is running. */
    waiting,
    start: (target: number) => ask({ ...items, toId: target }),
    /** Sends the user's answer for these conflicts. They are all folders, or all files. */
    async settle(these: NameConflict[], answer: ConflictAnswer) {
      if (answer !== 'skip')
        return ask({ [`${kind.value}ids`]: ids(these), toId: outcome.value!.id, repeatTackle: repeatTackle[answer] })
      these.forEach(({ id }) => skipped.add(id))
      return take(outcome.value!)
    },
  }
}
