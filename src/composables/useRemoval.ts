import { confirm } from '@/platform/dialogs'
import { ajaxawait, type RequestOptions } from '@/util/request'
import { useAction } from './useAction'
import { useLeave } from './useLeave'

/** "删除" on a record's own page: asks first, deletes the record, says so and closes the page. */
export function useRemoval() {
  const leave = useLeave()
  const { act: remove, busy } = useAction(
    /** `delay` is how long "删除成功" is shown before the page closes, if it isn't the usual time. */
    async (question: string, request: RequestOptions, delay?: number) => {
      if (!(await confirm(question))) return
      await ajaxawait(request)
      await leave('删除成功', delay)
    },
  )
  return { remove, busy }
}
