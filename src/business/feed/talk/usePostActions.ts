import { toast } from '@/platform/dialogs'
import { openPage } from '@/platform/pages'
import { ajaxawait, type RequestOptions } from '@/util/request'
import { usePick } from '@/composables/usePick'
import { useRemoval } from '@/composables/useRemoval'
import { dataOf, type Forum, type Post } from './post'
import RemindPresets from './RemindPresets.vue'

/** The actions in the menus of both items and ballots. */
export function usePostActions(forum: Forum, reload: () => unknown) {
  const pick = usePick()

  async function remind(post: Post) {
    const wish = await pick(RemindPresets, {
      async send(type: number) {
        await ajaxawait({ url: forum.presetRemindUrl, data: { StaffIds: [], id: post.id, type }, stores: true })
        toast('提醒设置成功', 'success')
        reload()
      },
    })
    if (wish === 'custom') await openPage(forum.customRemindPage, { detail: post })
  }
  const { remove } = useRemoval()
  return { remind, remove: (name: string, request: RequestOptions) => remove(`确定删除该${name}吗？`, request) }
}

/** Follows a post or stops that. Gives the ids of all who follow it now. */
export async function sendFollow(follow: boolean, request: RequestOptions) {
  const followers = dataOf(await ajaxawait<string | null>(request))
  toast(follow ? '关注成功' : '取消成功', 'success')
  return String(followers ?? '')
}
