/*
 * Answers the requests that read personnel files: the filtered staff list, one person's view, the
 * log, and the wage adjustments. Data comes from the person, from the file that belongs to it, and
 * from name lists that turn ids into words. How much is told depends on the asker: colleagues get
 * the card, while the person and those with the right to look get the whole record. Contracts and
 * favourites belong to other areas and are asked for through company.call.
 */
import dayjs from 'dayjs'
import { employmentState } from '../../../src/business/personnel/employment'
import { attendanceRules, isInAskedDepartment, needOwnOr } from '../../data/employment'
import { allModules, fileOf, payOf } from '../../data/staffFiles'
import * as known from '../../data/staffSettings'
import { isAsked, refuseIf } from '../../frame/checks'
import { holds, paged, type Area, type Ask, type Company, type Person } from '../../frame/company'
import { nameIn } from '../../frame/lookups'
import { isWithin } from '../../frame/records'

const look = '人事.员工档案.查看'

/** What every colleague may know. */
const cardOf = (company: Company, { id, name, number, sex, face, mobile, email, ...person }: Person) => ({
  ...{ id, name, number, sex, mobile, email },
  face: face ? `/${face}` : '',
  departmentname: nameIn(company.departments.rows, person.departmentid),
  positionname: person.position,
  workingtel: person.workingtel ?? '',
})
/**
 * A person holds the name of the position, so its id has to be searched for; a name outside the
 * list gives 0.
 */
const positionOf = ({ position }: Person) => known.positions.find(({ name }) => name === position)?.id ?? 0

/** The whole record, flat, with the name beside each id. */
export function recordOf(company: Company, person: Person) {
  // The spreads come first and the single fields after them, so the latter win where names meet.
  // Days of employment don't fall below 0 when the start is still ahead.
  const { details, terms, lists, subsidyschemeids, active, islock, leavedate } = fileOf(company, person)
  return {
    ...cardOf(company, person),
    ...details,
    ...terms,
    ...lists,
    ...{ active, islock, leavedate, leave: !!leavedate },
    // the service doesn't tell it
    isopen: undefined,
    departmentid: person.departmentid,
    positionid: positionOf(person),
    subsidyschemeids: subsidyschemeids.join(),
    nationality: nameIn(known.nationalities, details.nationalityid),
    staffnaturename: nameIn(known.natures, terms.staffnatureid),
    rolename: nameIn(known.roles, terms.roleid),
    superiorname: company.nameOf(terms.superiorid),
    attendancename: nameIn(attendanceRules, terms.attendanceid),
    dailywagesrule: nameIn(known.dailyWageRules, terms.dailywagesruleid),
    workagerule: nameIn(known.workAgeRules, terms.workageruleid),
    socialsecurityschemename: nameIn(known.socialSchemes, terms.socialsecurityschemeid),
    employdays: Math.max(dayjs(company.today()).diff(terms.employmentdate, 'day'), 0),
  }
}

export function reading(company: Company): Area['routes'] {
  const { people } = company
  const isSigned = ({ me }: Ask, id: number) => company.call<boolean>(me, 'CALL hr/Contract/IsSigned', { id })
  // Checks that the asker is the owner or holds the right before the file is fetched. The key is
  // passed in because the routes spell it differently.
  function fileAsked(ask: Ask, key: string) {
    needOwnOr(company, ask, ask.int(key), look)
    return fileOf(company, people.get(ask.int(key)))
  }

  function matches(ask: Ask, person: Person) {
    const { details, terms, leavedate, created, updated } = fileOf(company, person)
    // An empty date sets no condition; otherwise the day must be exactly the same.
    const isOn = (key: string, day: string) => !ask.text(key) || ask.text(key) === day
    // A function, so that the contract is asked for just when a Status is given and the person has
    // passed the other filters. That is why it stands last in the chain below.
    const state = () =>
      employmentState(
        { ...terms, leave: leavedate, contractsign: isSigned(ask, person.id) },
        dayjs(company.world.now()),
      )
    return (
      holds(ask.text('key'), person.name, person.number) &&
      isInAskedDepartment(company, ask, person) &&
      isAsked(ask, 'Sex', person.sex === '男' ? 1 : 2) &&
      isAsked(ask, 'StaffNatureId', terms.staffnatureid) &&
      isAsked(ask, 'SuperiorId', terms.superiorid) &&
      isAsked(ask, 'PositionId', positionOf(person)) &&
      isAsked(ask, 'AttendanceId', terms.attendanceid) &&
      isAsked(ask, 'SocialSecuritySchemeId', terms.socialsecurityschemeid) &&
      isAsked(ask, 'CreatePersonId', created.by) &&
      isAsked(ask, 'UpdatePersonId', updated?.by) &&
      isOn('BirthDate', details.birthdate) &&
      isOn('EmploymentDate', terms.employmentdate) &&
      isOn('RegularDate', terms.regulardate) &&
      isWithin(ask, 'CreatedDateTime', created.at) &&
      isWithin(ask, 'UpdateDateTime', updated?.at) &&
      (!ask.int('Status') || state().value === ask.int('Status'))
    )
  }

  return {
    'POST HR/Staff/list': (ask) => {
      ask.need(look)
      const found = people.everybody().filter((person) => matches(ask, person))
      // Cards are made after paging, while the total counts everybody found.
      const { rows, total } = paged(found, ask)
      return { rows: rows.map((person) => cardOf(company, person)), total }
    },
    'GET hr/staff/view': (ask) => {
      const person = people.get(ask.int('id'))
      const iscollect = company.call(ask.me, 'CALL AddressList/IsFavourite', { id: person.id })
      // Compares objects, not ids: people.get has to return the very object that ask.me is.
      if (person !== ask.me && !company.may(ask.me, look)) return { ...cardOf(company, person), iscollect }
      return { ...recordOf(company, person), contractsign: isSigned(ask, person.id), iscollect }
    },
    'POST hr/staff/StaffRecordlog': (ask) => paged(fileAsked(ask, 'id').log, ask),
    // attachments are added on the desktop only
    'GET Hr/Staff/Attachment/List': (ask) => fileAsked(ask, 'Id') && [],
    'GET hr/staff/GetModuleData': (ask) => (ask.int('StaffId') ? fileAsked(ask, 'StaffId').modules : allModules()),
    'GET hr/staff/WageAdjusList': (ask) => fileAsked(ask, 'Id').adjustments.map(({ id, date }) => ({ id, date })),
    'GET hr/staff/Salary': (ask) => {
      const file = fileAsked(ask, 'staffid')
      // An Id of 0 stands for the adjustment that payOf picks. The position is needed rather than
      // the entry, since the wages before the change are those of the adjustment one place
      // earlier; the first one has none, so its source wages are 0.
      const at = file.adjustments.findIndex(({ id }) => id === (ask.int('Id') || payOf(company, file).id))
      refuseIf([at < 0, '数据不存在'])
      // Wages carry no ids, so the index of the wage item finds the amount in both adjustments.
      return known.wageItems.map(({ name }, i) => ({
        wagename: name,
        sourcewages: file.adjustments[at - 1]?.wages[i] ?? 0,
        changewages: file.adjustments[at].wages[i],
      }))
    },
  }
}
