/*
 * Holds a lead's form under the lowercase keys of its record and turns it into the body that
 * creates the lead. A new form belongs to the user who is signed in when `newClue` is called.
 */
import { account } from '@/util/session/account'
import type { FollowedRecord } from '../record/useCrmRecord'

/** What the forms of a lead hold, under the keys of its record. */
export const newClue = () => ({
  name: '',
  contact: '',
  mobile: '',
  sourceid: 0,
  sourcename: '',
  followstatusid: 0,
  followstatusname: '',
  informationprovider: '',
  belongerid: account.id,
  belongername: account.name,
  remarks: '',
  position: '',
  tel: '',
  email: '',
  website: '',
  address: '',
})
export type ClueFields = ReturnType<typeof newClue>
export type Clue = ClueFields & FollowedRecord & { revisittime: string; ispc?: boolean }

/**
 * `sourcename`, `followstatusname` and `belongername` stay behind, as only their ids are sent. A
 * field added to `newClue` must be added here too.
 */
export const clueCreateBody = (form: ClueFields) => ({
  Name: form.name,
  Contact: form.contact,
  Mobile: form.mobile,
  SourceId: form.sourceid,
  FollowStatusId: form.followstatusid,
  InformationProvider: form.informationprovider,
  BelongerId: form.belongerid,
  Remarks: form.remarks,
  Position: form.position,
  Tel: form.tel,
  Email: form.email,
  Website: form.website,
  Address: form.address,
})
