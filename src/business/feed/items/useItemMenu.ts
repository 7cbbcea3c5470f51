/*
 * Builds the entries of an item's menu as a computed list and runs the action behind each one.
 * `item` is a getter that each action calls afresh, so requests carry the id of the item shown at
 * that moment. Following and ending write the service's answer into that item, which the labels
 * are read from, while removing from the collection calls `reload` instead.
 */
import { computed } from 'vue'
import { confirm, toast } from '@/platform/dialogs'
import { openPage } from '@/platform/pages'
import type { MenuItem } from '@/util/actions'
import { ajaxawait, unwrap } from '@/util/request'
import { useAction } from '@/composables/useAction'
import { usePick } from '@/composables/usePick'
import SendRange from '@/components/pickers/SendRange.vue'
import { kinds } from '../kinds'
import PosterSheet from '../poster/PosterSheet.vue'
import { includesMe } from '../talk/post'
import { sendFollow, usePostActions } from '../talk/usePostActions'
import { feedForum, complete, type FeedItem } from './item'

/** The menu of an item's page. */
export function useItemMenu(item: () => FeedItem, reload: () => unknown) {
  const pick = usePick()
  const { remind, remove } = usePostActions(feedForum, reload)

  const { act: forward } = useAction(async () => {
    // A falsy pick ends the action here, before anything is sent.
    const range = await pick(SendRange, { need: '请选择转发范围' })
    if (!range) return
    const data = { id: item().id, SendRangeStaff: range.staffids, SendRangeDepartment: range.departmentids }
    await ajaxawait({ url: '/api/oa/forward', data, stores: true })
    toast('转发成功', 'success')
  })
  const collect = () => openPage('/pages/oa/collect/collect', { id: item().id })
  const { act: uncollect } = useAction(async () => {
    if (!(await confirm('确定要取消收藏这条信息吗？'))) return
    await ajaxawait({ url: '/api/oa/collection', method: 'get', data: { id: item().id, collection: false } })
    toast('取消成功', 'success')
    await reload()
  })
  const { act: setFollow } = useAction(async (follow: boolean) => {
    const followers = await sendFollow(follow, {
      url: '/api/oa/follow',
      method: 'get',
      data: { id: item().id, follow },
    })
    // The new ids decide the label: once they include the user, the entry reads "取消关注" without a
    // reload.
    item().followstaffid = followers
  })
  const { act: end } = useAction(async (question: string, url: string, done: string) => {
    if (!(await confirm(question))) return
    const answer = await ajaxawait<FeedItem>({ url, method: 'get', data: { id: item().id } })
    // Merged into the existing object, because `item` is only a getter and can't be given a new
    // one. The toast comes after, so a throw while unwrapping skips it.
    Object.assign(item(), complete(unwrap(answer)))
    toast(done, 'success')
  })
  function share() {
    const { modular, title, remarks, createddatetime } = item()
    return pick(PosterSheet, { name: modular === 'share' ? '分享' : title, detail: remarks, time: createddatetime })
  }

  /** The menu has at most one of these: cancel, refuse or delete. */
  function ending({ id, type, modular, cancelstate, allowdelete, allowcancel }: FeedItem): MenuItem[] {
    const cancel = () => end(`您确定取消该${type}吗？`, '/api/oa/cancel', '取消成功')
    const refuse = () => end('您确定拒绝该任务吗？', '/api/oa/Refuse', '拒绝成功')
    const drop = () => remove(type, { url: '/api/oa/delete', method: 'get', data: { ids: id } })
    // The order decides. A task with `cancelstate` 1 and `allowdelete` gets only "取消任务"; with
    // `cancelstate` 0 it gets "删除". A directive that allows both gets "删除".
    if (modular === 'task' && cancelstate === 1) return [{ text: '取消任务', run: cancel }]
    if (modular === 'task' && cancelstate === 2) return [{ text: '拒绝任务', run: refuse }]
    if (allowdelete) return [{ text: '删除', run: drop }]
    return modular === 'directive' && allowcancel ? [{ text: '取消指令', run: cancel }] : []
  }
  return computed((): MenuItem[] => {
    // Read once per computation, so the label and the value that its entry sends can't disagree.
    const follows = includesMe(item().followstaffid)
    return [
      ...ending(item()),
      { text: '转发', run: forward },
      includesMe(item().collectionstaffid) ? { text: '取消收藏', run: uncollect } : { text: '收藏', run: collect },
      { text: follows ? '取消关注' : '关注', run: () => setFollow(!follows) },
      { text: '提醒', run: () => remind(item()) },
      { text: '分享', show: !!kinds[item().modular]?.poster, run: share },
    ]
  })
}
