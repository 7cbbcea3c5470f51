/*
 * Reads the feed of one record and lets the user delete a follow-up from it. The kind's `table`
 * selects the address, and useRecord holds the entries. A deletion goes from the menu through an
 * optional question to the service, and then the feed is read again.
 */
import { confirm, toast } from '@/platform/dialogs'
import { uri } from '@/platform/uri'
import { offerActions } from '@/util/actions'
import { ajaxawait } from '@/util/request'
import { checkPermission } from '@/util/session/permission'
import { useAction } from '@/composables/useAction'
import { useRecord } from '@/composables/useRecord'
import type { CrmKind } from '../kinds'
import { readRows } from '../reads'

export interface DynamicsEntry {
  /** The id of the follow-up. 0 if the service has made the entry itself. */
  followid: number
  createpersonid: number
  createpersonname: string
  createddatetime: string
  sortdatetime: string
  source: string
  contactname: string
  text: string
}

export const followUpDeletion = '/api/crm/Follow/delete'
export const mayDeleteFollowUps = () => checkPermission('客户关系.跟进记录.删除')

/** The feed of a record: its follow-ups and changes. */
export function useFeed({ table }: CrmKind, id: string) {
  const entries = useRecord(() => readRows<DynamicsEntry>(uri`/api/crm/${table}/Dynamics?id=${id}`, 'get'))
  // Without a question the entry is deleted at once. If the user says no, nothing is sent and the
  // list stays.
  const { act: remove } = useAction(async ({ followid }: DynamicsEntry, question?: string) => {
    if (question && !(await confirm(question))) return
    await ajaxawait({ url: followUpDeletion, method: 'get', data: { ids: followid } })
    toast('删除成功', 'success')
    // Reads everything again instead of taking out one row, so the list shows what the service now
    // holds.
    await entries.load()
  })
  // The state and `load` of the entries are passed on, so a caller can use the feed like any other
  // loaded record.
  return {
    ...entries,
    offerDeletion: (entry: DynamicsEntry, question?: string) =>
      offerActions([{ text: '删除', run: () => remove(entry, question) }], entry.text),
  }
}
export type Feed = ReturnType<typeof useFeed>
