import { sumMoney, toFloat } from '@/util/numbers'
import { totalAmount, totalQuantity } from '../../goods/lines'
import type { TradeKind } from '../kinds'
import type { TradeInput } from './input'

type Priced = Pick<TradeInput, 'detail' | 'otherexpenses' | 'unpaidamount' | 'amounttype' | 'relationid' | 'source'>

export const isFullReturn = ({ detail, source }: Priced) => totalQuantity(detail) === source?.quantity

/**
 * The fee and the open refund that are valid for the present goods. A discount can't be higher than the goods. The
 * order's own amounts are valid only if all of its goods are returned. The form keeps what was typed, so it is valid
 * again when the goods fit.
 */
export function heldAmounts({ key }: TradeKind, form: Priced): Pick<TradeInput, 'otherexpenses' | 'unpaidamount'> {
  const { source, otherexpenses, unpaidamount } = form
  if (key === 'sales') {
    const tooLarge = form.amounttype !== '其他' && toFloat(otherexpenses) > totalAmount(form.detail)
    return { otherexpenses: tooLarge ? 0 : otherexpenses, unpaidamount }
  }
  if (!form.relationid || !source) return { otherexpenses, unpaidamount }
  if (isFullReturn(form)) return { otherexpenses: source.fee, unpaidamount: source.unpaid }
  const typed = source.partly?.quantity === totalQuantity(form.detail) ? source.partly.unpaid : 0
  return { otherexpenses: 0, unpaidamount: toFloat(typed) > source.unpaid ? source.unpaid : typed }
}

/** The fee as a part of the total. A discount is negative. */
function signedFee(kind: TradeKind, form: Priced) {
  const fee = toFloat(heldAmounts(kind, form).otherexpenses)
  if (kind.key === 'sales') return form.amounttype === '其他' ? Math.max(fee, 0) : -Math.max(fee, 0)
  if (kind.key !== 'salesReturn') return fee
  if (!form.relationid) return 0
  return form.source?.isdiscount ? -fee : fee
}
export const totalOf = (kind: TradeKind, form: Priced) => sumMoney([totalAmount(form.detail), signedFee(kind, form)])
export const paidOf = ({ accounts }: Pick<TradeInput, 'accounts'>) => sumMoney(accounts.map(({ amount }) => amount))
