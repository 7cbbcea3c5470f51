import { computed, watch, type Ref } from 'vue'
import { sumMoney, toFloat } from '@/util/numbers'
import { followTotal } from '../../document/accounts'
import { totalQuantity } from '../../goods/lines'
import type { TradeKind } from '../kinds'
import { discountTooLarge, paidOf, returnAmounts, totalOf } from './amounts'
import type { TradeInput } from './input'

/**
 * The sums of a form, and the amounts that follow from them. While a line is being edited its boxes may be empty for a
 * moment, so what the user has typed elsewhere is touched only when the editor has closed.
 */
export function useAmounts(kind: TradeKind, form: TradeInput, editing: Ref<boolean>) {
  const total = computed(() => totalOf(kind, form))
  const paid = computed(() => paidOf(form))
  const settled = computed<number>((before) => (editing.value && before !== undefined ? before : total.value))

  if (kind.key === 'sales')
    watch([editing, () => discountTooLarge(form)], ([open, tooLarge]) => {
      if (tooLarge && !open) form.otherexpenses = 0
    })
  if (kind.source) {
    watch([() => totalQuantity(form.detail), () => form.source], () => {
      if (form.relationid) Object.assign(form, returnAmounts(form))
    })
    watch(
      () => form.unpaidamount,
      (typed) => {
        if (form.source?.isunpaidamount && toFloat(typed) > form.source.unpaid) form.unpaidamount = form.source.unpaid
      },
    )
  }

  const payAll = () => {
    if (form.accounts.length === 1) form.accounts[0].amount = total.value
  }
  if (!form.id) payAll()
  watch(() => form.source, payAll)
  followTotal({
    accounts: () => form.accounts,
    total: () => settled.value,
    alsoOn: () => !form.id && form.accounts.length,
  })

  return { total, paid, arrears: computed(() => sumMoney([total.value, -paid.value])) }
}
