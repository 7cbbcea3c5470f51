/*
 * Keeps a choice of staff as ids and resolves it against the company's tables at each call, so
 * later moves between departments count. A person belongs if named directly or if a chosen
 * department is in the lineage of their own.
 */
import type { Ask, Company } from './company'
import { lineage } from './tree'

/** Single people, and departments with all below them. */
export interface Range {
  staff: number[]
  departments: number[]
}
export const rangeOf = (staff: number[] = [], departments: number[] = []): Range => ({ staff, departments })
export const isEmpty = ({ staff, departments }: Range) => !staff.length && !departments.length
export const together = (...ranges: Range[]) =>
  rangeOf(
    [...new Set(ranges.flatMap(({ staff }) => staff))],
    [...new Set(ranges.flatMap(({ departments }) => departments))],
  )

export type Ranges = ReturnType<typeof makeRanges>
export function makeRanges(company: Company) {
  const { people, departments } = company
  const liesIn = (range: Range, departmentid: number) =>
    lineage(departments, departmentid).some(({ id }) => range.departments.includes(id))
  // Departments come first, in table order; a root appears as 全公司.
  const names = (range: Range) => [
    ...departments.rows
      .filter(({ id }) => range.departments.includes(id))
      .map(({ pid, name }) => (pid ? name : '全公司')),
    ...range.staff.map(company.nameOf),
  ]
  return {
    // The roots are enough, since each covers all below it.
    everybody: () =>
      rangeOf(
        [],
        departments.rows.filter(({ pid }) => !pid).map(({ id }) => id),
      ),
    /** Refuses people and departments that aren't there. */
    asked: (ask: Ask, staffKey: string, departmentKey: string) =>
      rangeOf(
        ask.ids(staffKey).map((id) => people.get(id).id),
        ask.ids(departmentKey).map((id) => departments.get(id).id),
      ),
    // Also answers for those who have left, whom `members` doesn't list. An unknown id is refused
    // unless the range names it directly.
    has: (range: Range, staff: number) => range.staff.includes(staff) || liesIn(range, people.get(staff).departmentid),
    members: (range: Range) =>
      people.rows.filter((one) => range.staff.includes(one.id) || liesIn(range, one.departmentid)).map(({ id }) => id),
    names,
    /** "销售部,陈静,王磊等" */
    short(range: Range) {
      const all = names(range)
      // Four names give the first three and 等; an empty range gives 无.
      return all.slice(0, 3).join(',') + (all.length > 3 ? '等' : '') || '无'
    },
  }
}
