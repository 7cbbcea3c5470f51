import { uri } from '@/platform/uri'
import type { Ids } from '@/util/ids'
import { getRecord } from '@/util/request'
import { checkPermission } from '@/util/session/permission'
import type { Stamps } from '@/components/display/RecordStamps.vue'

export interface SeaManagement extends Stamps {
  name: string
  /** The members' names and ids, each joined by ",". */
  participantlist: string | null
  participantid: Ids | null
  obtaincount: number | null
  continuouscount: number | null
  customerrecoveryruleid: number
  recoverydealday: number | null
  reminddealday: number | null
  recoveryfollowday: number | null
  remindfollowday: number | null
}
export const readGroup = (id: string) => getRecord<SeaManagement>(uri`/api/crm/seaManagement/view?Id=${id}`)
export const groupDeletion = '/api/crm/SeaManagement/delete'
export const mayDeleteGroups = () => checkPermission('客户关系.公海管理.删除')

/** Makes a list of people of their ids and names, which are both joined by ",". */
export function peopleOf(ids: Ids | null, names: string | null) {
  const named = (names ?? '').split(',')
  return String(ids ?? '')
    .split(',')
    .map((id, i) => ({ id, name: named[i] ?? '' }))
    .filter(({ id }) => id)
}
