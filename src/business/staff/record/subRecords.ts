/*
 * Describes the five lists inside a staff record as data: their titles, their fields with labels
 * and controls, and a one-line summary of a row. newSubRecord derives a blank row from the same
 * description, so a field added to a list also gets its starting value there.
 */
import { today } from '@/util/date'

export type SubRecordKind = 'staffcontacts' | 'staffeducation' | 'staffworkhistory' | 'stafftraining' | 'staffqc'
/** A row of one of the lists. It may have further fields, which are sent back unchanged. */
export type StaffSubRecord = Record<string, string>

/** One of the five lists of a staff record. */
export interface SubList {
  /**
   * Also the key of the list in the staff record.
   */
  kind: SubRecordKind
  title: string
  add: string
  /**
   * A field without a control is plain text.
   */
  fields: [key: string, label: string, control?: 'code' | 'date' | 'education'][]
  summary: (row: StaffSubRecord) => string
}
/**
 * The dash depends on the second part: "A" and "B" give "A - B", "A" alone gives "A", and two
 * missing parts give an empty text.
 */
const joined = (first?: string, second?: string) => (second ? `${first ?? ''} - ${second}` : (first ?? ''))
/**
 * Shared by work history and training. Education can't use it because its date keys have other
 * names.
 */
const period: SubList['fields'] = [
  ['startdate', '开始时间', 'date'],
  ['enddate', '结束时间', 'date'],
]

// "stareducation" and "dateeffec" are the service's spelling
export const subLists: SubList[] = [
  {
    kind: 'staffcontacts',
    title: '紧急联系人',
    add: '新建联系人',
    fields: [
      ['name', '姓名'],
      ['tel', '电话', 'code'],
      ['relationship', '与员工关系'],
      ['address', '联系地址'],
    ],
    summary: ({ name, tel }) => joined(name, tel),
  },
  {
    kind: 'staffeducation',
    title: '教育经历',
    add: '新建教育经历',
    fields: [
      ['school', '学校'],
      ['major', '专业'],
      ['education', '学历', 'education'],
      ['stareducation', '开始时间', 'date'],
      ['endeducation', '结束时间', 'date'],
    ],
    summary: ({ school, education }) => `${school ?? ''} - ${education ?? ''}`,
  },
  {
    kind: 'staffworkhistory',
    title: '工作履历',
    add: '新建工作履历',
    fields: [['corporatename', '公司名称'], ['position', '职位'], ...period],
    summary: ({ corporatename, position }) => joined(corporatename, position),
  },
  {
    kind: 'stafftraining',
    title: '培训经历',
    add: '新建培训经历',
    fields: [['institutions', '培训机构'], ['content', '培训内容'], ...period],
    summary: ({ institutions }) => joined(institutions),
  },
  {
    kind: 'staffqc',
    title: '资格证书',
    add: '新建资格证书',
    fields: [
      ['name', '证书名称'],
      ['number', '证书编号'],
      ['issuedby', '发证单位'],
      ['dateofissue', '发证时间', 'date'],
      ['dateeffec', '有效日期', 'date'],
    ],
    summary: ({ name }) => joined(name),
  },
]

const firstEducation = '小学'
/**
 * Every described key gets a value, so inputs never start undefined. For education, the school and
 * major are empty, the degree is 小学 and both dates are today. The date is taken at each call, so a
 * page left open overnight still gets the current day.
 */
export const newSubRecord = ({ fields }: SubList): StaffSubRecord =>
  Object.fromEntries(
    fields.map(([key, , control]) => [
      key,
      control === 'date' ? today() : control === 'education' ? firstEducation : '',
    ]),
  )
