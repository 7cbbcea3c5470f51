import { ajaxawait } from '@/util/request'

/** The reward for invitations, in yuan as the service writes it. */
export interface InviteWallet {
  balance: number | string
  /** Paid out so far. */
  withdraw: number | string
  /** The smallest amount that can be withdrawn. */
  loweramount: number | string
  /** The user's invitation link. */
  url: string
}
export const readWallet = ({ quiet = false } = {}) =>
  ajaxawait<InviteWallet>({ url: '/api/Common/Invite/MyWallet', method: 'get', quiet })

export interface WithdrawRecordRow {
  id: number
  state: number
  number: string
  bankname: string
  createddatetime: string
  amount: number | string
}
export const withdrawStates = [
  { state: '待审核', colour: 'grey' },
  { state: '已驳回', colour: 'red' },
  { state: '已通过', colour: 'green' },
] as const

export interface WithdrawDetail extends Omit<WithdrawRecordRow, 'state'> {
  accountname: string
  accountnumber: string
  cardno: string
  remarks: string
  /** The state's name; the list has its number. */
  state: string
  rejectreason: string
}
