import { computed, ref, watch } from 'vue'
import type { PagedList } from './usePagedList'
import { useBackStep } from './useBackStep'
import { toast } from '@/platform/dialogs'

/** Ticks over a list. What happens with them is the page's. */
export function useBatch<Row extends { id: number }>(list: PagedList<Row>) {
  const action = ref<string>()
  const ticked = ref(new Set<number>())
  const rows = computed(() => list.rows.value.filter((row) => ticked.value.has(row.id)))
  const end = () => {
    action.value = undefined
    ticked.value.clear()
  }
  watch(list.rows, (now, before) => {
    if (now[0] !== before[0]) ticked.value.clear() // a new first page; further pages leave the ticks alone
  })
  useBackStep(() => !!action.value, end)
  return {
    action,
    rows,
    end,
    ids: computed(() => rows.value.map((row) => row.id).join(',')),
    start: (name: string) => {
      if (list.rows.value.length) action.value = name
      else toast('没有可供操作的数据')
    },
    toggle: (row: Row) => ticked.value.delete(row.id) || ticked.value.add(row.id),
    has: (row: Row) => ticked.value.has(row.id),
  }
}
