import { computed, shallowRef } from 'vue'
import { idList } from '@/util/ids'

interface Named {
  id: number
  name: string
}
/** Ticks over rows that others own. They stay through every search; ids and names come in the order of the rows. */
export function useTicks<Row extends Named>(rows: () => Row[], start: number | string = '') {
  const ticked = shallowRef<ReadonlySet<number>>(new Set(idList(start)))
  const has = ({ id }: { id: number }) => ticked.value.has(Number(id)) // the service may send ids as texts
  const picked = computed(() => rows().filter(has))
  return {
    picked,
    ids: computed(() => picked.value.map(({ id }) => id).join(',')),
    names: computed(() => picked.value.map(({ name }) => name).join(',')),
    has,
    toggle({ id }: { id: number }) {
      const now = new Set(ticked.value)
      if (!now.delete(Number(id))) now.add(Number(id))
      ticked.value = now
    },
  }
}
/** "张三", or "3人". */
export const countOf = (picked: Named[], unit: string) =>
  picked.length > 1 ? `${picked.length}${unit}` : (picked[0]?.name ?? '')
