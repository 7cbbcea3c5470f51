import { computed, ref, watch } from 'vue'
import type { PagedList } from './usePagedList'
import { useBackStep } from './useBackStep'
import { useTicks } from './useTicks'
import { confirm, toast } from '@/platform/dialogs'
import { onPageShow } from '@/platform/pages'
import { ajaxawait } from '@/util/request'

/** Ticks over a list. The page decides what is done with the ticked rows; `remove` is the usual deletion. */
export function useBatch<Row extends { id?: number }>(
  list: PagedList<Row>,
  /** The ticks outlast the end of the batch, until the list is read again. */
  { keepsTicks = false } = {},
) {
  const action = ref<string>()
  const deleting = ref(false)
  const { picked: rows, has, toggle, clear } = useTicks(() => list.rows.value)
  const ids = computed(() => rows.value.map((row) => row.id).join(','))
  const end = () => {
    action.value = undefined
    if (!keepsTicks) clear()
  }
  watch(() => list.starts?.value, clear)
  onPageShow(({ inPlace }) => inPlace || clear())
  useBackStep(() => !!action.value, end)
  return {
    action,
    deleting,
    rows,
    end,
    ids,
    /** `name` stands on the button that runs it. */
    start: (name: string, { deletes = name === '删除' } = {}) => {
      deleting.value = deletes
      if (list.rows.value.length) action.value = name
      else toast('没有可供操作的数据')
    },
    toggle,
    has,
    /** Deletes what is ticked, or the ids in `which`, if the user is sure. */
    async remove(url: string, { question = '确定删除选中项？', which = ids.value } = {}) {
      if (!which) return toast('请选择需要删除的数据')
      if (!(await confirm(question))) return
      await ajaxawait({ url, method: 'get', data: { ids: which } })
      end()
      clear()
      toast('删除成功', 'success')
      await list.refresh()
    },
  }
}
