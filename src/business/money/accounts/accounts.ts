import { sysCategory } from '@/util/options'
import { getRecord } from '@/util/request'
import type { Stamps } from '@/components/display/RecordStamps.vue'
import type { Book, Money } from '../books'

/** Both modules have the same accounts, but each has its own default account. */
export interface SettlementAccount extends Stamps {
  id: number
  name: string
  anothername: string
  accounttype: number
  accounttypename: string
  /** The bank, although the name says something else. */
  bankaccount: string
  /** The holder of the account. */
  bankname: string
  accountnumber: string
  initialamount: Money
  balance: Money
  inflowfund: Money
  outflowfunds: Money
  netinflow: Money
  lastdatetime: string
  isfsdefault: boolean
  ispsidefault: boolean
  isuse: boolean
  sort: number
}

export const accountTypes = sysCategory('AccountType')
export const isDefault = (book: Book, account: SettlementAccount) => !!account[`is${book}default`]
export const readAccount = (book: Book, Id: number | string) =>
  getRecord<SettlementAccount>(`/api/${book}/account/views`, { Id })
