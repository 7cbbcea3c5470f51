/*
 * Describes a customer's record and converts it in two directions: `customerForm` makes the body
 * that is posted, `customerFields` the labelled values that are shown. Without a record the form
 * is blank and belongs to the current user. With one, missing texts become empty and missing ids
 * 0, but the owner is taken exactly as stored, so an absent owner is never replaced by the user.
 */
import { account } from '@/util/session/account'
import type { FollowedRecord } from '../record/useCrmRecord'

/**
 * The form takes the ids, the sheet the names that go with them; only the city's name is in both.
 * `salesvolume` and the times aren't in the form, so saving doesn't send them.
 */
export interface Customer extends FollowedRecord {
  number: string
  tel: string
  levelid: number
  levelname: string
  followstatusid: number
  followstatusname: string
  sourceid: number
  sourcename: string
  industryid: number
  industryname: string
  staffsizeid: number
  staffsizename: string
  cityid: number
  cityname: string
  address: string
  email: string
  fax: string
  postalcode: string
  ratepaynumber: string
  website: string
  salesvolume: number
  followlasttime: string
  revisittime: string
  toseatime: string
  isreceive?: boolean
  ispc?: boolean
}

export const customerOwners = '/api/crm/Customer/AllowBelonger'
export const poolGroups = '/api/CRM/SeaManagement/list'

/** The body of both forms, empty or filled from the record. */
export const customerForm = (record?: Customer) => ({
  Number: record?.number ?? '',
  Name: record?.name ?? '',
  Tel: record?.tel ?? '',
  LevelId: record?.levelid ?? 0,
  FollowStatusId: record?.followstatusid ?? 0,
  SourceId: record?.sourceid ?? 0,
  IndustryId: record?.industryid ?? 0,
  StaffSizeId: record?.staffsizeid ?? 0,
  BelongerId: record ? record.belongerid : account.id,
  CityId: record?.cityid ?? 0,
  CityName: record?.cityname ?? '',
  Address: record?.address ?? '',
  Email: record?.email ?? '',
  Fax: record?.fax ?? '',
  PostalCode: record?.postalcode ?? '',
  RatepayNumber: record?.ratepaynumber ?? '',
  Website: record?.website ?? '',
  Remarks: record?.remarks ?? '',
})

/** What the sheets of a customer and of a pool customer both show. */
export const customerFields = (record: Customer) => ({
  客户编号: record.number,
  客户名称: record.name,
  电话: record.tel,
  客户级别: record.levelname,
  跟进状态: record.followstatusname,
  客户来源: record.sourcename,
  所属地区: record.cityname,
  联系地址: record.address,
  所属行业: record.industryname,
  传真: record.fax,
  网址: record.website,
  'E-mail': record.email,
  邮编: record.postalcode,
  人员规模: record.staffsizename,
  '销售额（元）': record.salesvolume,
})
