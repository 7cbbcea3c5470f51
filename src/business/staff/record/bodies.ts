import type { Staff, StaffValues } from './record'
import type { StaffSubRecord } from './subRecords'

export interface StaffModule {
  modulename: string
  isuse: boolean
}
export interface StaffWage {
  wageid: number
  name: string
  amount: number | string
}
/** A staff record in its form. It has some fields more. */
export interface StaffDraft extends StaffValues {
  id?: number
  lockedit?: boolean
  /** Undefined if neither the service nor the user has set it. Then the stored value stays. */
  taxcalculation?: boolean
  isopen?: boolean
  subsidies: (number | string)[]
  modules: StaffModule[]
  /** Only for a new record. Later the amounts change by approval. */
  wages?: StaffWage[]
}

/** The service wants a description of the swipe buttons with each row, as `options`. */
const bindOp = (number: number) => [
  { text: '取消', number, style: { backgroundColor: '#999999' } },
  { text: '删除', number, style: { backgroundColor: '#dd524d' } },
]
const rows = (list: StaffSubRecord[]) => list.map((row, i) => ({ ...row, options: bindOp(i) }))
const subRecordsOf = (staff: StaffValues) => ({
  StaffContacts: rows(staff.staffcontacts),
  StaffEducation: rows(staff.staffeducation),
  StaffWorkHistory: rows(staff.staffworkhistory),
  StaffTraining: rows(staff.stafftraining),
  StaffQC: rows(staff.staffqc),
})

const ownDetailOf = (staff: StaffValues) => ({
  AccountNature: staff.accountnature,
  Address: staff.address,
  BankAccount: staff.bankaccount,
  BirthDate: staff.birthdate,
  CertificateNumber: staff.certificatenumber,
  CertificateType: staff.certificatetype,
  Disability: staff.disability,
  Disease: staff.disease,
  Education: staff.education,
  EmploymentDate: staff.employmentdate,
  EthnicGroup: staff.ethnicgroup,
  GraduateInstitutions: staff.graduateinstitutions,
  IndustrialInjury: staff.industrialinjury,
  IndustrialInjuryLevel: staff.industrialinjurylevel,
  Major: staff.major,
  MaritalStatus: staff.maritalstatus,
  NationalityId: staff.nationalityid,
  NativePlace: staff.nativeplace,
  OpeningBank: staff.openingbank,
  PoliticalStatus: staff.politicalstatus,
  PositionId: staff.positionid,
  Provident: staff.provident,
  RegularDate: staff.regulardate,
  SSN: staff.ssn,
  Sex: staff.sex,
  StateOfFertility: staff.stateoffertility,
  WorkingTel: staff.workingtel,
})

/** The body for the user's own record. It always has the whole record. */
export const ownRecordBody = (staff: Staff) => ({
  Id: staff.id,
  Name: staff.name,
  DepartmentId: staff.departmentid,
  Email: staff.email,
  Mobile: staff.mobile,
  Number: staff.number,
  Detail: ownDetailOf(staff),
  ...subRecordsOf(staff),
})

/** The body for a new or a stored record. Fields that the draft doesn't have aren't sent. */
export const staffBody = (draft: StaffDraft) => ({
  Id: draft.id,
  AttendanceId: draft.attendanceid,
  DepartmentId: draft.departmentid,
  Email: draft.email,
  IsOpen: draft.isopen,
  Mobile: draft.mobile,
  Name: draft.name,
  Number: draft.number,
  RoleId: draft.roleid,
  SuperiorId: draft.superiorid,
  TaxCalculation: draft.taxcalculation,
  LockEdit: draft.lockedit,
  SubsidySchemeIds: draft.subsidies,
  Detail: {
    ...ownDetailOf(draft),
    BenefiesTime: draft.benefiestime,
    DailyWagesRuleId: draft.dailywagesruleid,
    SocialSecurityBase: draft.socialsecuritybase,
    SocialSecuritySchemeId: draft.socialsecurityschemeid,
    StaffNatureId: draft.staffnatureid,
    TaxBase: draft.taxbase,
    WorkAgeRuleId: draft.workageruleid,
  },
  ...subRecordsOf(draft),
  StaffModule: draft.modules,
  StaffSalary: draft.wages,
})
