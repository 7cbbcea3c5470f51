import type { StoredFile } from '@/util/files/file'
import type { Colour } from '@/components/display/colours'
import { reviews } from '@/business/document/families'
import type { Family } from '@/business/document/reviewed'
import type { Money } from '../books'

/** PSI's daily income or expense: one subject, one account, one amount. */
export interface IncomeAndPay {
  id: number
  number: string
  servicedate: string
  brokeragename: string
  projectname: string
  accountname: string
  amount: Money
  remark?: string
  files?: StoredFile[]
  ispc?: boolean
  isreview?: boolean
  isreject?: boolean
  isvoid?: boolean
  rejectcontent?: string
  createpersonname: string
  createddatetime: string
  reviewername?: string
  reviewertime?: string
}

/** The differences between income and expense. */
interface DailyKind extends Family<IncomeAndPay> {
  word: '收入' | '支出'
  /** True for an expense. An income doesn't send it. */
  AccountType?: true
  /** The subjects of the form, and those of the list's filter. */
  subjects: string
  filterSubjects: string
  /** The filter's value if no account is chosen. */
  noAccount?: 0
  noSubject: string
  button: string
  colour: Colour
}
export type Direction = 'income' | 'expense'

export const api = '/api/psi/IncomeAndPay'
const read = { url: `${api}/views`, id: 'id', method: 'post' } as const

export const dailyKinds: Record<Direction, DailyKind> = {
  income: {
    ...reviews['psi/incomeDaily'],
    read,
    word: '收入',
    subjects: '/api/psi/billproject/GetList?AccountType=0',
    filterSubjects: '/api/psi/BillProject/tablelist?AccountType=0&Active=1',
    noSubject: '请选择科目',
    button: '保存',
    colour: 'green',
  },
  expense: {
    ...reviews['psi/payDaily'],
    read,
    word: '支出',
    AccountType: true,
    subjects: '/api/psi/billproject/GetList?AccountType=1',
    filterSubjects: '/api/psi/billproject/TableList?AccountType=1',
    noAccount: 0,
    noSubject: '请选择支出科目',
    button: '结算',
    colour: 'red',
  },
}
