import { onPageShow } from '@/platform/pages'
import type { ListFilter } from '@/composables/useFilter'
import type { PagedList } from '@/composables/usePagedList'

/** The list is unfiltered whenever its page is shown again. If it was so before, the user finds the place again. */
export function resetOnShow(list: Pick<PagedList<object>, 'load' | 'refresh'>, filter: ListFilter<object>) {
  onPageShow((how) => {
    if (how.inPlace) return list.refresh(how)
    const read = filter.active.value ? list.load : list.refresh
    filter.reset()
    return read()
  })
}
