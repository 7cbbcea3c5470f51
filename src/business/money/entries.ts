/*
 * Describes income and expense entries and builds one kind object for each. Both kinds come from
 * the same helper, which derives the addresses of the calls and the conditions for each action
 * from an entity name; the kind then adds its partner list and the label of the paid amount. The
 * conditions look only at the flags of the entry they are given.
 */
import type { Family } from '../document/reviewed'

/** An income or expense entry as it is read. */
export interface Entry {
  id: number
  number: string
  servicedate: string
  brokeragename: string
  relationname: string
  detail: { projectid: number; projectname: string; projectamount: number; projectremark: string }[]
  accounts: { accountid: number; accountname: string; amount: number }[]
  totalamount: number
  payamount: number
  remarks: string
  isreview?: boolean
  isreject?: boolean
  isvoid?: boolean
  rejectcontent: string
  createpersonname: string
  createddatetime: string
  reviewername: string
  reviewertime: string
}
/** A row of the list. */
export interface EntrySummary {
  id: number
  statename: string
  projects: string
  ispc: boolean
  relationname: string
  servicedate: string
  payamount: number
}
export interface EntryKind extends Family<Entry> {
  entity: string
  partner: { label: string; url: string }
  paid: string
}
/**
 * The entity becomes a path segment, so `IncomeDaily` is read from `/api/fs/IncomeDaily/views`.
 * The id's key differs by call: `Ids` for examine and tovoid, `Id` for read and reject.
 */
const family = (entity: string, right: string) => ({
  entity,
  right: `记账.${right}`,
  read: { url: `/api/fs/${entity}/views`, id: 'Id', method: 'get' } as const,
  examine: { url: `/api/fs/${entity}/Examine`, id: 'Ids' } as const,
  reject: { url: `/api/fs/${entity}/RejectHandle`, id: 'Id' } as const,
  tovoid: { url: `/api/fs/${entity}/ToVoid`, id: 'Ids' } as const,
  can: {
    // A missing flag counts as false, so an entry without flags can be edited and examined but not
    // voided.
    edit: ({ isreview, isvoid }: Entry) => !isreview && !isvoid,
    examine: ({ isreview, isreject }: Entry) => !isreview && !isreject,
    tovoid: ({ isreview, isvoid }: Entry) => !!isreview && !isvoid,
  },
})
export const income: EntryKind = {
  ...family('IncomeDaily', '收入管理'),
  partner: { label: '客户', url: '/api/crm/Customer/list' },
  paid: '实收金额（元）',
}
export const expense: EntryKind = {
  ...family('PayDaily', '支出管理'),
  partner: { label: '供应商', url: '/api/fs/Supplier/list' },
  paid: '实付金额（元）',
}
