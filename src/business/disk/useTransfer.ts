import { computed, ref, shallowRef } from 'vue'
import { orEmpty } from '@/util/empty'
import { ajaxawait, unwrap } from '@/util/request'
import type { ItemIds } from './items'

/** Something of the same name lies at the target already. */
export interface NameConflict {
  /** The item on its way. */
  id: number
  /** What lies there. */
  name: string
  size: string
  date: string
  /** What is on its way. */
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
/** What becomes of an item whose name is taken, as the service knows it. What is skipped stays where it is. */
const repeatTackle = { rename: 1, replace: 2 }
export type ConflictAnswer = keyof typeof repeatTackle | 'skip'

/** Moves or copies; the service does what it can at once, the user decides about the rest, folders first. */
export function useTransfer(operation: Operation, pid: number, items: ItemIds, done: (target: number) => unknown) {
  const outcome = shallowRef<Outcome>()
  const kind = computed(() => (outcome.value?.dir.length ? 'dir' : 'file'))
  const conflicts = computed(() => outcome.value?.[kind.value] ?? [])
  /** The service isn't told of these and goes on naming them. */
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
    }).finally(() => {
      waiting.value = false
    })
    return take(orEmpty(unwrap(answer), { dir: [], file: [] }))
  }
  const ids = (these: NameConflict[]) => these.map(({ id }) => id).join(',')
  return {
    kind,
    conflicts,
    /** The service is at work. */
    waiting,
    start: (target: number) => ask({ ...items, toId: target }),
    /** For these conflicts, all of the present kind. */
    settle(these: NameConflict[], answer: ConflictAnswer) {
      if (answer !== 'skip')
        return ask({ [`${kind.value}ids`]: ids(these), toId: outcome.value!.id, repeatTackle: repeatTackle[answer] })
      these.forEach(({ id }) => skipped.add(id))
      return take(outcome.value!)
    },
  }
}
