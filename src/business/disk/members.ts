import type { RangePick } from '@/components/pickers/SendRange.vue'
import { directory } from '@/util/people/directory'
import { idList } from '@/util/ids'

/** The names of the rights. The position is the number that the service uses. */
export const authorities = ['无权限', '只读', '读写']
const readOnly = 1

/** What a department or a person may do in a top folder. */
export interface MemberRight {
  isdepartment: boolean
  /** The name of the department or person. */
  relation: string
  relationid: number
  authority: number | string
}

/**
 * The members after a choice: earlier members keep their rights, new ones may only read. A member who isn't in this
 * phone's directory couldn't be chosen, and stays.
 */
export function membersFrom(picked: RangePick, before: MemberRight[]) {
  const departments = { isdepartment: true, ids: idList(picked.departmentids), known: directory.department }
  const staff = { isdepartment: false, ids: idList(picked.staffids), known: directory.staff }
  const kept = before.filter(({ isdepartment, relationid }) => {
    const { ids, known } = isdepartment ? departments : staff
    return ids.includes(relationid) || !known.some(({ id }) => id === relationid)
  })
  const added = [departments, staff].flatMap(({ isdepartment, ids, known }) => {
    const present = idList(idsOfMembers(before, { isdepartment }))
    return known
      .filter(({ id }) => ids.includes(id) && !present.includes(id))
      .map(({ id, name }): MemberRight => ({ isdepartment, relation: name, relationid: id, authority: readOnly }))
  })
  return [...kept, ...added]
}
export const idsOfMembers = (members: MemberRight[], { isdepartment }: { isdepartment: boolean }) =>
  members
    .filter((member) => member.isdepartment === isdepartment)
    .map(({ relationid }) => relationid)
    .join(',')
