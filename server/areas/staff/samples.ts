/*
 * Answers the sample staff list from the company's own people, with the department's name looked
 * up by its id and the position sent on as its name.
 */
import type { Company } from '../../frame/company'
import { sampleList } from '../../frame/samples'

export function samples(company: Company) {
  const { people, departments } = company
  return {
    'POST HR/Staff/list': sampleList('人事.员工档案', () =>
      people.rows.map(({ id, name, departmentid, position }) => ({
        id,
        name,
        departmentname: departments.get(departmentid).name,
        positionname: position,
      })),
    ),
  }
}
