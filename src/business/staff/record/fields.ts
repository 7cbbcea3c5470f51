import { enumeration, keptOptions, type Source } from '@/util/options'
import { account } from '@/util/session/account'
import type { StaffValues } from './record'
import type { SubRecordKind } from './subRecords'

export type StaffKey = Exclude<keyof StaffValues, SubRecordKind>

/** A field of a staff record. The form, the personnel file and the user's own archive all show it. */
export interface RecordField {
  label: string
  key: StaffKey
  /** If `key` holds an id, this is the field with its name. Other choices are stored as names. */
  name?: StaffKey
  control: 'text' | 'date' | 'choice' | 'grade' | 'department' | 'superior'
  /** The kind of a text. */
  type?: 'code'
  /** The entries of a choice. */
  from?: Source
  /** Employees can't change this field themselves. */
  official?: true
  required?: true
}

/** Reads all settings of a kind at once. */
export const settingOptions = (url: string) => keptOptions(url, { data: { pageSize: 1000 } })

const text = (label: string, key: StaffKey): RecordField => ({ label, key, control: 'text' })
const code = (label: string, key: StaffKey): RecordField => ({ ...text(label, key), type: 'code' })
const date = (label: string, key: StaffKey): RecordField => ({ label, key, control: 'date' })
const byName = (label: string, key: StaffKey, list: string = key): RecordField => ({
  label,
  key,
  control: 'choice',
  from: enumeration(list),
})
const yesOrNo = (label: string, key: StaffKey) => byName(label, key, 'yesorno')
const byId = (label: string, key: StaffKey, name: StaffKey, from: Source): RecordField => ({
  label,
  key,
  name,
  control: 'choice',
  from,
})
const official = (field: RecordField): RecordField => ({ ...field, official: true })
const required = (field: RecordField): RecordField => ({ ...field, required: true })

const injuryGrades = Array.from({ length: 11 }, (_, value) => ({
  label: value ? String(value) : '请选择工伤鉴定等级',
  value,
}))

/** Each page gets its own fields. They remember the lists that they have read, which belong to one enterprise. */
export const staffSections = (): { title: string; fields: RecordField[] }[] => [
  {
    title: '基本信息',
    fields: [
      required(text('姓名', 'name')),
      byName('性别', 'sex'),
      official(required(code('手机', 'mobile'))),
      code('工作邮箱', 'email'),
      official(required(text('工号', 'number'))),
      official(byId('员工性质', 'staffnatureid', 'staffnaturename', '/api/Common/category/List?type=27')),
      official(date('入职日期', 'employmentdate')),
      official(date('转正日期', 'regulardate')),
      official(required({ label: '部门', key: 'departmentid', name: 'departmentname', control: 'department' })),
      official(byId('职位', 'positionid', 'positionname', '/api/Common/category/List?type=26')),
      official(required(byId('角色', 'roleid', 'rolename', settingOptions('/api/Sys/Roles/list')))),
      official({ label: '直属上级', key: 'superiorid', name: 'superiorname', control: 'superior' }),
      byName('证件类型', 'certificatetype'),
      code('证件号码', 'certificatenumber'),
      date('生日', 'birthdate'),
    ],
  },
  {
    title: '详细信息',
    fields: [
      byId('国籍', 'nationalityid', 'nationality', '/api/Common/category/SysCategoryList?type=31'),
      text('籍贯', 'nativeplace'),
      text('现居住地址', 'address'),
      byName('民族', 'ethnicgroup'),
      byName('政治面貌', 'politicalstatus'),
      byName('婚姻状况', 'maritalstatus'),
      yesOrNo('生育状况', 'stateoffertility'),
      byName('最高学历', 'education'),
      text('毕业院校', 'graduateinstitutions'),
      text('专业', 'major'),
      byName('户口性质', 'accountnature'),
      code('工作电话', 'workingtel'),
      text('工资卡开户行', 'openingbank'),
      code('工资卡号', 'bankaccount'),
      code('社保电脑号', 'ssn'),
      code('公积金帐户', 'provident'),
    ],
  },
  {
    title: '健康状况',
    fields: [
      yesOrNo('是否存在重大疾病', 'disease'),
      yesOrNo('是否存在残疾/缺陷', 'disability'),
      yesOrNo('是否有工伤经历', 'industrialinjury'),
      { label: '工伤鉴定等级', key: 'industrialinjurylevel', control: 'grade', from: injuryGrades },
    ],
  },
]

/** The text of a field. In the user's own record, an administrator has no superior. */
export function valueOf(staff: StaffValues, { key, name, control }: RecordField, { own = false } = {}) {
  return own && control === 'superior' && account.isadmin ? '超级管理员' : staff[name ?? key]
}

/** The first day that the record's date pickers offer. */
export const firstDay = '1900-01-01'
