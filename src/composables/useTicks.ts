import { computed, shallowRef } from 'vue'
import { idList } from '@/util/ids'

/** Ticks, kept apart from the rows themselves. They stay through every search and every further page. */
export function useTicks<Row>(
  rows: () => readonly Row[],
  {
    /** What tells the rows apart: their id, which the service may send as a number or as a text. */
    keyOf = (row: Row): unknown => String((row as { id: unknown }).id),
    start = [] as readonly Row[],
  } = {},
) {
  const ticked = shallowRef<ReadonlyMap<unknown, Row>>(new Map())
  const has = (row: Row) => ticked.value.has(keyOf(row))
  function set(these: readonly Row[]) {
    ticked.value = new Map(these.map((row) => [keyOf(row), row]))
  }
  set(start)
  return {
    /** The ticked ones among the rows that are there, in their order. */
    picked: computed(() => rows().filter(has)),
    /** Also those that a search has hidden, in the order of ticking. */
    all: computed(() => [...ticked.value.values()]),
    has,
    set,
    clear: () => set([]),
    toggle(row: Row) {
      const now = new Map(ticked.value)
      if (!now.delete(keyOf(row))) now.set(keyOf(row), row)
      ticked.value = now
    },
  }
}

interface Named {
  id: number
  name: string
}
/** Ticks over people or departments, which come and go as ids and names joined by ",". */
export function useNamedTicks(rows: () => readonly Named[], start: number | string = '') {
  const ticks = useTicks<{ id: number }>(rows, { start: idList(start).map((id) => ({ id })) })
  const picked = computed(() => rows().filter(ticks.has))
  return {
    has: ticks.has,
    toggle: ticks.toggle,
    picked,
    ids: computed(() => picked.value.map(({ id }) => id).join(',')),
    names: computed(() => picked.value.map(({ name }) => name).join(',')),
  }
}
/** "张三", or "3人". */
export const countOf = (picked: Named[], unit: string) =>
  picked.length > 1 ? `${picked.length}${unit}` : (picked[0]?.name ?? '')
