import { isSetByOrder } from '../kinds'
import type { FollowedRecord } from '../record/useCrmRecord'

export interface Contract extends FollowedRecord {
  number: string
  customerid: number
  customername: string
  contactsid: number
  contactsname: string
  typeid: number
  typename: string
  statusid: number
  status: string
  amount: number
  settlementmethodid: number
  settlementmethodname: string
  starttime: string
  endtime: string
  signdate: string
  /** Who signed for us; who for the customer, and that person's telephone. */
  partya: number
  partyaname: string
  partyb: string
  partybmobil: string
  /** The sales order that was made from it. */
  relationsalesid: number
}

/** What a contract's state and its sales order allow; the user's rights come on top. */
export function contractAllows({ status, relationsalesid }: Pick<Contract, 'status' | 'relationsalesid'>) {
  const goods = !relationsalesid
  const running = ['未开始', '执行中'].includes(status)
  const unlocked = goods && (running || ['意外终止', '成功结束'].includes(status))
  return {
    edit: unlocked,
    del: unlocked && status !== '成功结束',
    transfer: unlocked,
    order: running,
    goods,
    changeState: !isSetByOrder(status),
  }
}
export const signatories = '/api/hr/Staff/AllowBelonger'
