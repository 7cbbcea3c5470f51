/*
 * Holds the logic that the detail pages of records share: reading, deleting, following, and
 * changing the state or the owner. The CrmKind supplies the addresses, texts and field names, so
 * nothing here is written for one kind. useFollowedRecord builds on useCrmRecord and adds the
 * feed, which is loaded again whenever another record object arrives. Small changes are written
 * into the loaded record after the service has answered; a change of owner reads the whole record
 * again.
 */
import { computed, watch } from 'vue'
import { confirm, toast, underCover } from '@/platform/dialogs'
import { onPageShow, openPage } from '@/platform/pages'
import { uri } from '@/platform/uri'
import type { MenuItem } from '@/util/actions'
import { readOptions } from '@/util/options'
import { ajaxawait, aloud, getQuietly, getRecord } from '@/util/request'
import { account } from '@/util/session/account'
import { useAction } from '@/composables/useAction'
import { usePick } from '@/composables/usePick'
import { useRecord } from '@/composables/useRecord'
import { useRemoval } from '@/composables/useRemoval'
import ListPicker from '@/components/pickers/ListPicker.vue'
import StaffRange from '@/components/pickers/StaffRange.vue'
import { may, type CrmKind, type CrmRecord, type FollowedKind } from '../kinds'
import { useFeed } from './useFeed'

/** The record of a detail page, and how it is deleted. It is read each time the page is shown. */
export function useCrmRecord<T extends CrmRecord>(kind: CrmKind, id: string) {
  const loaded = useRecord(() => getRecord<T>(kind.view(id)))
  onPageShow(loaded.load)
  const { remove } = useRemoval()
  const question = kind.removeQuestion ?? `确定删除该${kind.noun}？`
  // `as const` keeps the method as the literal 'get' instead of widening it to string.
  const request = { url: kind.remove, method: 'get', data: { ids: id } } as const
  return {
    loaded,
    record: loaded.record,
    remove: () => remove(question, request, kind.leavesAtOnce ? 0 : undefined),
  }
}

export interface FollowedRecord extends CrmRecord {
  belongerid: number
  belongername: string
  isfouse?: boolean
  isfollow?: boolean
  istransfer?: boolean
}

/** The same for the kinds that have a team. It can also follow the record, and change its state and owner. */
export function useFollowedRecord<T extends FollowedRecord>(kind: FollowedKind, id: string) {
  const { loaded, record, remove } = useCrmRecord<T>(kind, id)
  const { team, state, owner } = kind
  const feed = useFeed(kind, id)
  // Fires when the record is replaced, not when one of its fields is changed. Code that only
  // changes a field has to load the feed itself, if the feed is affected.
  watch(record, feed.load)
  const pick = usePick()
  const askTeam = (call: string) => ajaxawait({ url: team.path + call, method: 'get' })

  const { act: follow } = useAction(async () => {
    // Read once before the call, so that the address, the new value and the message all fit the
    // same old state. The record must have been loaded by now.
    const follows = record.value![kind.followed]
    await askTeam(
      follows ? uri`CancelFollow?${team.follow}=${id}&staffId=${account.id}` : uri`Follow?${team.follow}=${id}`,
    )
    // Stands after the call, so the mark stays as it was if the call throws.
    record.value![kind.followed] = !follows
    toast(follows ? '取消成功' : '关注成功', 'success')
  })

  // An empty text until the record is there, or if it has no state.
  const stateName = computed(() => String(record.value?.[state.name as keyof T] ?? ''))
  const { act: changeState } = useAction(async () => {
    const states = await aloud(underCover(readOptions(state.from)))
    if (!states) return
    // Without an `offer` of the kind, Boolean serves as the filter and lets every option object
    // through.
    const options = states.filter(state.offer ?? Boolean)
    // The record is compared by label, since its state field holds the label and not the value. If
    // no label fits, the picker gets no start.
    const start = options.find(({ label }) => label === stateName.value)?.value
    const choice = await pick(ListPicker, { title: state.label, options, start })
    if (!choice || (state.skipsSame && choice.value === start)) return
    await ajaxawait({ url: state.url(id, choice.value), method: state.method })
    // Puts the label in place without reading the record again. The watch above doesn't notice
    // this, hence the feed.load below.
    Object.assign(record.value!, { [state.name]: choice.label })
    toast('操作成功', 'success')
    void feed.load()
  })

  // The service answers with a bare boolean or with one in `data`. Thus true and { data: true }
  // give true, while null gives false.
  async function hasTeam() {
    const answer = await getQuietly<boolean | { data: boolean } | null>(uri`${team.path}checkPartake?Id=${id}`)
    return !!(typeof answer === 'object' ? answer?.data : answer)
  }
  const { act: changeOwner } = useAction(async () => {
    const ready = await aloud(underCover(hasTeam()))
    // hasTeam itself gives only true or false, so undefined means that its answer never came. That
    // mustn't be taken for a missing team.
    if (ready === undefined) return
    if (!ready) return toast('请先添加参与人')
    const person = await pick(StaffRange, {
      title: owner.title,
      url: uri`${team.path}AllPartake?Id=${id}`,
      method: 'get',
    })
    // The question comes only after a person is chosen, and only for kinds whose owner settings
    // have `asks`.
    if (!person || (owner.asks && !(await confirm(`确定将该${kind.noun}转移给${person.name}?`)))) return
    await askTeam(uri`ChangeBelonger?Ids=${id}&StaffId=${person.staffids}`)
    toast(owner.done, 'success')
    // The new record also sets off the watch, which loads the feed.
    await loaded.load()
  })

  // In the menu, a flag can only hide an entry: one that is true still needs the user's right.
  return {
    ...{ kind, id, loaded, record, feed, stateName, follow, changeState },
    /** The first entries of the menu. The kinds may add their own conditions to the rights. */
    menu: ({ edit = true, del = true, transfer = true } = {}): MenuItem[] => [
      { text: '编辑', show: edit && may(kind, '编辑'), run: () => openPage('../edit/edit', { id }) },
      { text: '删除', show: del && may(kind, '删除'), run: remove },
      { text: '转移负责人', show: transfer && may(kind, `转移${kind.noun}给他人`), run: changeOwner },
    ],
  }
}
/**
 * Naming T in the typeof keeps the record's type in the result.
 */
export type Followed<T extends FollowedRecord> = ReturnType<typeof useFollowedRecord<T>>
