/*
 * Holds a contact's form under the keys of its record and turns it into the body that creates the
 * contact. The sex and today's date as birth date are preset, so they are sent even if nobody
 * touches them.
 */
import { today } from '@/util/date'
import type { CrmRecord } from '../kinds'

/** What the forms of a contact hold, under the keys of its record. */
export const newContact = () => ({
  customerid: 0 as number | string,
  customername: '',
  name: '',
  position: '',
  mobile: '',
  tel: '',
  qq: '',
  email: '',
  remarks: '',
  department: '',
  fax: '',
  cityname: '',
  sex: '男',
  birthdate: today(),
  cityid: 0,
  postalcode: '',
  weixin: '',
  weibo: '',
  wangwang: '',
  address: '',
})
export type ContactFields = ReturnType<typeof newContact>
export type Contact = ContactFields & CrmRecord

/**
 * `customername` stays behind because `customerid` stands for it, but the city goes out both as id
 * and as name.
 */
export const contactCreateBody = (form: ContactFields) => ({
  CustomerId: form.customerid,
  Name: form.name,
  Position: form.position,
  Mobile: form.mobile,
  Tel: form.tel,
  QQ: form.qq,
  Email: form.email,
  Remarks: form.remarks,
  Department: form.department,
  Fax: form.fax,
  CityName: form.cityname,
  Sex: form.sex,
  BirthDate: form.birthdate,
  CityId: form.cityid,
  PostalCode: form.postalcode,
  WeiXin: form.weixin,
  WeiBo: form.weibo,
  WangWang: form.wangwang,
  Address: form.address,
})
