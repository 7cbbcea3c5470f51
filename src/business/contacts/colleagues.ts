import { computed, markRaw, ref } from 'vue'
import { directory } from '@/util/people/directory'
import { usePagedList } from '@/composables/usePagedList'
import type { Colleague } from '@/components/lists/ColleagueRow.vue'

/** Everybody who matches the search, in one answer. The letters need the whole list. */
export function useColleagues(narrow: object = {}) {
  const key = ref('')
  let size = Math.ceil((directory.staff.length + 1) / 1000) * 1000
  const list = usePagedList<Colleague>({
    url: '/api/AddressList/List',
    page: () => ({ EmployState: 1, PageIndex: 1, PageSize: size }),
    query: () => ({ ...narrow, Key: key.value }),
    prepare: markRaw, // nothing changes in these rows, and there may be thousands
  })
  async function load() {
    await list.load()
    while (list.rows.value.length >= size) {
      size *= 2
      await list.load()
    }
  }
  const found = computed(() => ({
    rows: list.answer.value && list.rows.value,
    failure: list.failure.value,
    busy: list.loadingType.value === 'loading',
  }))
  return { key, found, load }
}
