import { toast } from '@/platform/dialogs'
import { livePages, relaunch, usePage } from '@/platform/pages'
import type { FormRule } from '@/util/form'
import { pause } from '@/util/pause'
import { ajaxawait } from '@/util/request'
import { useForm } from '@/composables/useForm'
import { useLeave } from '@/composables/useLeave'

/**
 * Publishes an item. If the form was opened from "新建", the work tab then shows the new item. Otherwise the user goes
 * back.
 */
export function useItemForm<Body extends object>(body: () => Body, rules: () => FormRule<keyof Body>[]) {
  const below = livePages.value[livePages.value.indexOf(usePage()) - 1]
  const leave = useLeave()
  return useForm({
    body,
    rules,
    async send(data) {
      await ajaxawait({ url: '/api/oa/create', data, stores: true })
      toast('提交成功', 'success')
      await pause(500)
      const fromHub = below?.route.path === 'pages/oa/create/create'
      if (fromHub && leave.stayed()) await relaunch('/pages/oa/list/list')
      await leave() // also if the work tab could not be fetched: the item must not be published twice
    },
  })
}

/** Everybody but the user. */
export const colleagues = '/api/hr/staff/all?Oneself=false'
/** If there is no reminder, the body doesn't have this field. */
export const remindField = (names: string[]) => (names.length ? { RemindTime: names } : {})
