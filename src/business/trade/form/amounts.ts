import { sumMoney, toFloat } from '@/util/numbers'
import { totalAmount, totalQuantity } from '@/business/goods/lines'
import type { TradeKind } from '../kinds'
import type { TradeInput } from './input'

type Priced = Pick<TradeInput, 'detail' | 'otherexpenses' | 'unpaidamount' | 'amounttype' | 'relationid' | 'source'>

export const isFullReturn = ({ detail, source }: Priced) => totalQuantity(detail) === source?.quantity

/**
 * The fee that is valid for the present goods. A discount can't be higher than the goods. The order's own fee is valid only
 * if all of its goods are returned. The form keeps what was typed, so it is valid again when the goods fit.
 */
function heldFee({ key }: TradeKind, form: Priced) {
  const { source, otherexpenses } = form
  if (key === 'sales') {
    const tooLarge = form.amounttype !== '其他' && toFloat(otherexpenses) > totalAmount(form.detail)
    return tooLarge ? 0 : otherexpenses
  }
  if (!form.relationid || !source) return otherexpenses
  return isFullReturn(form) ? source.fee : 0
}

/** The fee as a part of the total. A discount is negative. */
function signedFee(kind: TradeKind, form: Priced) {
  const fee = toFloat(heldFee(kind, form))
  if (kind.key === 'sales') return form.amounttype === '其他' ? Math.max(fee, 0) : -Math.max(fee, 0)
  if (kind.key !== 'salesReturn') return fee
  if (!form.relationid) return 0
  return form.source?.isdiscount ? -fee : fee
}
export const totalOf = (kind: TradeKind, form: Priced) => sumMoney([totalAmount(form.detail), signedFee(kind, form)])

/**
 * The part of a return that was never paid, so that it isn't paid back either: its worth, up to what is open on the order.
 * If only a part of the goods comes back, the user may type less.
 */
function heldUnpaid(kind: TradeKind, form: Priced) {
  const { source, unpaidamount } = form
  if (!form.relationid || !source) return unpaidamount
  const most = Math.max(0, Math.min(totalOf(kind, form), source.unpaid))
  const isTyped = !isFullReturn(form) && source.partly?.worth === totalAmount(form.detail)
  const typed = isTyped ? source.partly!.unpaid : most
  return toFloat(typed) > most ? most : typed
}

/** The fee and the open refund that are valid for the present goods. */
export const heldAmounts = (kind: TradeKind, form: Priced): Pick<TradeInput, 'otherexpenses' | 'unpaidamount'> => ({
  otherexpenses: heldFee(kind, form),
  unpaidamount: heldUnpaid(kind, form),
})

/**
 * What the accounts are to pay. In a return with an order it is what remains after the part that was never paid, up to what
 * can still be paid back. It is never negative, though the last goods may be worth less than the order's discount.
 */
export function payableOf(kind: TradeKind, form: Priced) {
  const total = totalOf(kind, form)
  if (!form.relationid || !form.source) return total
  return Math.max(0, Math.min(sumMoney([total, -toFloat(heldUnpaid(kind, form))]), form.source.refundable))
}
export const paidOf = ({ accounts }: Pick<TradeInput, 'accounts'>) => sumMoney(accounts.map(({ amount }) => amount))
