import type { StoredFile } from '@/util/files/file'
import type { AccountLine } from '@/business/document/accounts'
import { reviews } from '@/business/document/families'
import type { Family } from '@/business/document/reviewed'
import { expenseBodies, incomeBodies, type EntryBodies } from './entryBodies'

export interface SubjectLine {
  projectid: number
  /** With the names above it: "主营业务收入/服务收入". */
  projectname: string
  projectamount: string | number
  projectremark: string
}
/** The fields of an entry that the user fills in. */
export interface EntryRecord {
  id?: number
  number: string
  servicedate: string
  brokerageid: number
  brokeragename: string
  /** The customer or the supplier. */
  relationid: number
  relationname: string
  detail: SubjectLine[]
  accounts: AccountLine[]
  remarks: string
  files?: StoredFile[]
}
/** A stored entry. */
export interface Entry extends EntryRecord {
  id: number
  totalamount: number
  payamount: number
  isreview?: boolean
  isreject?: boolean
  isvoid?: boolean
  rejectcontent: string
  createpersonname: string
  createddatetime: string
  reviewername: string
  reviewertime: string
}
/** An entry in the list. */
export interface EntrySummary {
  id: number
  statename: string
  projects: string
  ispc: boolean
  relationname: string
  servicedate: string
  payamount: number
}

/** The differences between income and expense. */
export interface EntryKind extends Family<Entry> {
  word: '收入' | '支出'
  /** The word for what was paid. */
  paid: '实收' | '实付'
  api: string
  subjects: string
  partner: {
    label: '客户' | '供应商'
    key: 'CustomerId' | 'SupplierId'
    url: string
    /** The call for the partners in a list's filter. */
    all: string
    /** In the filter, too, "+" creates a partner. */
    allAdds?: boolean
    add: 'customer' | 'supplier'
    unpaid: string
    debt: string
  }
  bodies: EntryBodies
  /** A further account line can be added only when the default account is known. */
  needsAccount?: boolean
  /** The fields with a star. */
  required: ('number' | 'date' | 'person')[]
  /** The brackets around a line's number. */
  brackets: '（）' | '()'
  remark: '摘要：' | '摘要:'
}
const family = (word: '收入' | '支出', entity: string) => {
  const api = `/api/fs/${entity}`
  return {
    word,
    api,
    read: { url: `${api}/views`, id: 'Id', method: 'get' } as const,
  }
}
export const income: EntryKind = {
  ...reviews['fs/incomedaily'],
  ...family('收入', 'IncomeDaily'),
  paid: '实收',
  subjects: '/api/fs/billproject/GetList?AccountType=0',
  partner: {
    label: '客户',
    key: 'CustomerId',
    url: '/api/psi/Relaction/GetCustomerList',
    all: '/api/crm/Customer/list',
    add: 'customer',
    unpaid: '/api/fs/IncomeDaily/GetCustomerUnpaidAmount',
    debt: '累计应收欠款',
  },
  bodies: incomeBodies,
  required: ['number'],
  brackets: '（）',
  remark: '摘要：',
}
export const expense: EntryKind = {
  ...reviews['fs/paydaily'],
  ...family('支出', 'PayDaily'),
  paid: '实付',
  subjects: '/api/fs/billproject/GetList?AccountType=1',
  partner: {
    label: '供应商',
    key: 'SupplierId',
    url: '/api/fs/Supplier/list',
    all: '/api/fs/Supplier/list',
    allAdds: true,
    add: 'supplier',
    unpaid: '/api/fs/PayDaily/GetSupplierUnpaidAmount',
    debt: '累计应付欠款',
  },
  bodies: expenseBodies,
  needsAccount: true,
  required: ['number', 'date', 'person'],
  brackets: '()',
  remark: '摘要:',
}
