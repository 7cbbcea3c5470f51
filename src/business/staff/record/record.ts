import dayjs from 'dayjs'
import { today } from '@/util/date'
import { orEmpty } from '@/util/empty'
import { getRecord } from '@/util/request'
import { checkPermission } from '@/util/session/permission'
import type { Employment } from '@/business/personnel/employment'
import type { StaffSubRecord, SubRecordKind } from './subRecords'

/** A new record, with the keys that a stored one has. Each id has a field with its name. */
export function newStaff(now = dayjs()) {
  const day = now.format('YYYY-MM-DD')
  return {
    ...{ name: '', sex: '男', mobile: '', email: '', number: '' },
    ...{ staffnatureid: 0, staffnaturename: '', employmentdate: day },
    // in a shorter month, this is its last day
    regulardate: now.add(3, 'month').format('YYYY-MM-DD'),
    ...{ departmentid: 0, departmentname: '', positionid: 0, positionname: '', roleid: 0, rolename: '' },
    ...{ superiorid: '' as number | string, superiorname: '' },
    ...{ certificatetype: '身份证', certificatenumber: '', birthdate: day },
    ...{ nationalityid: 0, nationality: '', nativeplace: '', address: '', ethnicgroup: '汉族' },
    ...{ politicalstatus: '群众', maritalstatus: '未婚', stateoffertility: '否' },
    ...{ education: '小学', graduateinstitutions: '', major: '', accountnature: '其它', workingtel: '' },
    ...{ openingbank: '', bankaccount: '', ssn: '', provident: '' },
    ...{ disease: '否', disability: '否', industrialinjury: '否', industrialinjurylevel: 0 },
    ...{ dailywagesruleid: 0, dailywagesrule: '', workageruleid: 0, workagerule: '' },
    ...{ attendanceid: 0, attendancename: '', socialsecurityschemeid: 0, socialsecurityschemename: '' },
    socialsecuritybase: 0 as number | string,
    /** The base of the housing fund, although the name says something else. */
    taxbase: 0 as number | string,
    benefiestime: now.format('YYYY-MM'),
    ...noSubRecords(),
  }
}
const noSubRecords = (): Record<SubRecordKind, StaffSubRecord[]> => ({
  staffcontacts: [],
  staffeducation: [],
  staffworkhistory: [],
  stafftraining: [],
  staffqc: [],
})

/** The fields that forms change. */
export type StaffValues = ReturnType<typeof newStaff>

/** A person's record as the service gives it. */
export interface Staff extends StaffValues, Omit<Employment, 'regulardate'> {
  id: number
  face?: string
  /** The person has signed in at least once. */
  active?: boolean
  leavedate?: string
  employdays?: number
  /** The person may not edit the own record. */
  lockedit: boolean
  /** The person can't sign in. */
  islock?: boolean
  /** Joined by ",". */
  subsidyschemeids: string
  /** Some versions of the service don't send these two. */
  taxcalculation?: boolean | null
  isopen?: boolean | null
}

export const readStaff = async (id: number | string) =>
  orEmpty(await getRecord<Staff>('/api/hr/staff/view', { id }), { ...noSubRecords(), subsidyschemeids: '' })

/** Whether the service has sent only what every colleague may know, because the user lacks the right to see more. */
export const isWithheld = (staff: Staff) => !('employmentdate' in staff) && !checkPermission('人事.员工档案.查看')

export const mayEditStaff = () => checkPermission('人事.员工档案.编辑')

/** "财务部 / 会计" */
export const placeOf = (staff: { departmentname?: string; positionname?: string }) =>
  [staff.departmentname, staff.positionname].filter(Boolean).join(' / ')

export const monthOf = (date?: string) => dayjs(date || today()).format('YYYY-MM')
