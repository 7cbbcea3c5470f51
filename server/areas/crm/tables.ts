import type { Team } from '../../data/customers'
import type { Company, Person, Row } from '../../frame/company'
import type { Stamps } from '../../frame/master'
import { storedFiles } from '../../frame/records'

export interface Clue extends Row, Stamps, Team {
  name: string
  contact: string
  mobile: string
  sourceid: number
  followstatusid: number
  informationprovider: string
  position: string
  tel: string
  email: string
  website: string
  address: string
  remarks: string
  istransfer: boolean
}
export interface GoodsLine extends Row {
  goodsid: number
  goodsquantity: number
  goodsprice: number
  goodsremark: string
}
/** A contact's part in an opportunity; the role goes by its name. */
export interface ContactLink extends Row {
  contactsid: number
  roleid: string
}
export interface Opportunity extends Row, Stamps, Team {
  name: string
  customerid: number
  salesvolume: number
  estimatedtime: string
  sourceid: number
  stageid: number
  remarks: string
  contractid: number
  links: ContactLink[]
  goods: GoodsLine[]
}
export interface Contract extends Row, Stamps, Team {
  number: string
  name: string
  customerid: number
  contactsid: number
  typeid: number
  statusid: number
  amount: number
  settlementmethodid: number
  starttime: string
  endtime: string
  signdate: string
  partya: number
  partyb: string
  partybmobil: string
  remarks: string
  files: string
  goods: GoodsLine[]
}

/** 1 customer, 2 contact, 3 lead, 4 opportunity, 5 contract. */
export type ModuleId = 1 | 2 | 3 | 4 | 5
/** What belongs to one record of any of the five kinds. */
export interface Attached extends Row {
  moduleid: ModuleId
  relationid: number
  createpersonid: number
  createddatetime: string
}
export interface FollowUp extends Attached {
  actiontypeid: number
  followstatusname: string
  contactsids: number[]
  followtime: string
  revisittime: string
  remarks: string
  files: string
}
export interface Reminder extends Attached {
  remarks: string
  remindtime: string
  people: number[]
  iscomplete: boolean
  /** Its people have had their message. */
  sent?: boolean
}
/** A line of the log. With a text it stands in the record's feed, too. */
export interface Change extends Attached {
  comment: string
  columnname: string
  originalvalue: string
  currentvalue: string
  text: string
}
export interface PoolGroup extends Row, Stamps {
  name: string
  members: number[]
  obtaincount: number
  continuouscount: number
  customerrecoveryruleid: number
  recoverydealday: number
  reminddealday: number
  recoveryfollowday: number
  remindfollowday: number
}

export const isOf = (moduleid: number, relationid: number) => (row: Attached) =>
  row.moduleid === moduleid && row.relationid === relationid

/** All that the module keeps, with the company's customers and contacts. */
export function makeTables(company: Company) {
  const changes = company.table<Change>()
  let lastLine = 0
  return {
    company,
    customers: company.customers,
    contacts: company.contacts,
    clues: company.table<Clue>(),
    opportunities: company.table<Opportunity>(),
    contracts: company.table<Contract>(),
    followUps: company.table<FollowUp>(),
    reminders: company.table<Reminder>(),
    groups: company.table<PoolGroup>(),
    changes,
    /** The id of a new goods line or contact link. */
    nextLineId: () => ++lastLine,
    note(me: Person, moduleid: ModuleId, relationid: number, change: Partial<Change> & Pick<Change, 'comment'>) {
      changes.add({
        ...{ moduleid, relationid, createpersonid: me.id, createddatetime: company.time() },
        ...{ columnname: '', originalvalue: '', currentvalue: '', text: '' },
        ...change,
      })
    },
  }
}
export type Tables = ReturnType<typeof makeTables>

/** What a record shows of its follow-ups. */
export function followedUp({ company, followUps }: Tables, moduleid: ModuleId, id: number) {
  const rows = followUps.rows.filter(isOf(moduleid, id))
  return {
    followlasttime: rows.at(-1)?.followtime ?? '',
    revisittime: rows.at(-1)?.revisittime ?? '',
    files: rows.flatMap(({ files }) => storedFiles(company, files)),
  }
}
