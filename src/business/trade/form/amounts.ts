import { sumMoney, toFloat } from '@/util/numbers'
import { totalAmount, totalQuantity } from '../../goods/lines'
import type { TradeKind } from '../kinds'
import type { TradeInput } from './input'

type Priced = Pick<TradeInput, 'detail' | 'otherexpenses' | 'amounttype' | 'relationid' | 'source'>

/** Of a sales order: more would be taken off than the goods are worth. */
export const discountTooLarge = (form: Priced) =>
  form.amounttype !== '其他' && toFloat(form.otherexpenses) > totalAmount(form.detail)

/** What the fee adds to the goods; a discount is negative. */
function signedFee({ key }: TradeKind, form: Priced) {
  const fee = toFloat(form.otherexpenses)
  if (key === 'sales') {
    if (fee < 0 || discountTooLarge(form)) return 0
    return form.amounttype === '其他' ? fee : -fee
  }
  if (key === 'salesReturn') {
    if (!form.relationid) return 0
    return form.source?.isdiscount ? -fee : fee
  }
  return fee
}
export const totalOf = (kind: TradeKind, form: Priced) => sumMoney([totalAmount(form.detail), signedFee(kind, form)])
export const paidOf = ({ accounts }: Pick<TradeInput, 'accounts'>) => sumMoney(accounts.map(({ amount }) => amount))

export const isFullReturn = ({ detail, source }: Priced) => totalQuantity(detail) === source?.quantity

/** An order's fee and its open amount go back only with all of its goods. */
export const returnAmounts = (form: Priced) =>
  isFullReturn(form)
    ? { otherexpenses: form.source!.fee, unpaidamount: form.source!.unpaid }
    : { otherexpenses: 0, unpaidamount: 0 }
