import type { RangePick } from '@/components/SendRange.vue'
import { directory } from '@/util/directory'
import { idList } from '@/util/ids'

/** By their number. */
export const authorities = ['无权限', '只读', '读写']
const readOnly = 1

/** What a department or a person may do in a top folder. */
export interface MemberRight {
  isdepartment: boolean
  /** The name. */
  relation: string
  relationid: number
  authority: number | string
}

/** Who was picked: members keep their rights, new ones read. */
export function membersFrom(picked: RangePick, before: MemberRight[]) {
  const kinds = [
    { isdepartment: true, ids: idList(picked.departmentids), names: directory.department },
    { isdepartment: false, ids: idList(picked.staffids), names: directory.staff },
  ]
  const isMember = (isdepartment: boolean, id: number) => (member: MemberRight) =>
    member.isdepartment === isdepartment && Number(member.relationid) === id
  return [
    ...before.filter((member) =>
      kinds.some(({ isdepartment, ids }) => ids.some((id) => isMember(isdepartment, id)(member))),
    ),
    ...kinds.flatMap(({ isdepartment, ids, names }) =>
      ids
        .filter((id) => !before.some(isMember(isdepartment, id)))
        .map((relationid): MemberRight => ({
          isdepartment,
          relation: names.find(({ id }) => id === relationid)?.name ?? '',
          relationid,
          authority: readOnly,
        })),
    ),
  ]
}
export const idsOfMembers = (members: MemberRight[], isdepartment: boolean) =>
  members
    .filter((member) => member.isdepartment === isdepartment)
    .map(({ relationid }) => relationid)
    .join(',')
