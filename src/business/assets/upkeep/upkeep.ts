import { amountFor, toFloat, toInt } from '@/util/numbers'
import type { AccountLine } from '@/business/document/accounts'
import type { Maintenance } from '../frame/maintenance'
import type { AssetBill, HandledBill } from '../kinds'
import type { AssetLine, Line } from '../lines'

export interface MaintenanceChange extends HandledBill, Maintenance {
  details: AssetLine[] | null
}

export interface RepairLine extends Line {
  /** For repairing one unit. */
  price: number
}
export interface Repair extends AssetBill {
  number: string
  servicedate: string
  /** Who reported it. */
  registerid: number
  register: string
  quantity: number
  cost: number
  wxremarks: string
  details: RepairLine[] | null
  accounts: AccountLine[] | null
}
export const costOf = ({ quantity, price }: RepairLine) => amountFor(toInt(quantity), toFloat(price))
export const priceOf = ({ price, unitname }: RepairLine) => `¥ ${price ?? 0} / ${unitname ?? ''}`

export interface Scrap extends HandledBill {
  quantity: number
  detail: AssetLine[] | null
}
