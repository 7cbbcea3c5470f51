/*
 * Prepares the form for a collection or a payment that settles a debt: its first values, its
 * checks and the body to send. Book and side decide which fields count, and a collection in PSI
 * has the most. The debt itself is only read; what the user types lives in the form.
 */
import dayjs from 'dayjs'
import type { FormRule } from '@/util/form'
import { rmoney, sumMoney, toFloat } from '@/util/numbers'
import { account } from '@/util/session/account'
import type { Book, Money } from '../books'
import type { Side } from '../sides'
import type { ArrearsHeader } from './arrears'

/** The fields of a debt that a new collection or payment needs. */
export type Debt = { id: string; unpaidamount: Money } & Pick<
  ArrearsHeader,
  'customername' | 'suppliername' | 'customerid' | 'contactsid' | 'contactsname' | 'contractid' | 'contractname'
>

/**
 * A function, because the user and the reminder time, one hour ahead, must be taken when a form is
 * opened, not at load.
 */
export const freshSettlement = () => ({
  Number: '',
  AccountId: 0,
  AccountName: '',
  PayAmount: '',
  DiscountAmount: '',
  BelongerId: account.id,
  BelongerName: account.name,
  Remarks: '',
  NoticeStaffId: 0,
  NoticeStaffName: '',
  NoticeDateTime: dayjs().add(1, 'hour').format('YYYY-MM-DD HH:mm'),
  Files: '',
})
export type SettlementInput = ReturnType<typeof freshSettlement>

/** The amount that is left to pay. Negative if the user pays too much. */
export const remainder = (debt: Debt, form: SettlementInput) =>
  sumMoney([rmoney(debt.unpaidamount), -toFloat(form.PayAmount), -toFloat(form.DiscountAmount)])

/** Only in PSI, a collection says who reminds the customer of the rest, and when. */
export const hasDunning = (book: Book, side: Side) => book === 'psi' && side === 'customer'

/**
 * `UnpaidAmount` is the debt before this settlement, not the remainder.
 */
const plain = (debt: Debt, form: SettlementInput) => ({
  Number: form.Number,
  AccountId: form.AccountId,
  PayAmount: form.PayAmount,
  DiscountAmount: form.DiscountAmount,
  UnpaidAmount: debt.unpaidamount,
  BelongerId: form.BelongerId,
  Remarks: form.Remarks,
  Files: form.Files,
})
export function settlementBody(book: Book, side: Side, debt: Debt, form: SettlementInput) {
  // This comes first because payments have the same body in both books.
  if (side === 'supplier') return { PayableId: debt.id, ...plain(debt, form), SupplierName: debt.suppliername ?? '' }
  if (book === 'fs') return { ReceivableId: debt.id, ...plain(debt, form) }
  // Only a collection in PSI is left. Its reminder fields are sent even if nothing remains to be
  // paid.
  return {
    ReceivableId: debt.id,
    ...plain(debt, form),
    CustomerId: debt.customerid ?? 0,
    CustomerName: debt.customername ?? '',
    ContactsId: debt.contactsid ?? 0,
    ContactsName: debt.contactsname ?? '',
    ContractId: debt.contractid ?? 0,
    ContractName: debt.contractname ?? '',
    AccountName: form.AccountName,
    BelongerName: form.BelongerName,
    NoticeStaffId: form.NoticeStaffId,
    NoticeStaffName: form.NoticeStaffName,
    NoticeDateTime: form.NoticeDateTime,
  }
}

/**
 * The rules depend on the amounts typed so far, so they have to be built again after a change.
 */
export function settlementRules(book: Book, side: Side, debt: Debt, form: SettlementInput) {
  const rules: FormRule[] = [
    ['Number', 'notnull', '请填写单据编号'],
    ['PayAmount', 'Decimal', side === 'customer' ? '请填写收款金额' : '请填写付款金额'],
  ]
  // The discount is optional: an empty one isn't checked.
  if (form.DiscountAmount) rules.push(['DiscountAmount', 'Decimal', '请填写优惠金额'])
  if (book === 'psi') rules.push(['AccountId', 'pint', '请选择结算账户'], ['BelongerId', 'pint', '请选择经手人'])
  // With a debt of 100, a payment of 60 and a discount of 5, 35 remain and a reminder is required.
  // With a payment of 95 it isn't.
  if (hasDunning(book, side) && remainder(debt, form) > 0)
    rules.push(['NoticeStaffId', 'pint', '请选择催款人'], ['NoticeDateTime', 'notnull', '请选择催款时间'])
  return rules
}
