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
  /** The people who signed: ours, and the customer's with a telephone number. */
  partya: number
  partyaname: string
  partyb: string
  partybmobil: string
  /** The sales order that was made from it. */
  relationsalesid: number
}

/** What can be done with a contract, by its state and its sales order. The user also needs the rights. */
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
