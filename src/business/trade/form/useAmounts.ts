import { computed } from 'vue'
import { sumMoney } from '@/util/numbers'
import { followTotal } from '@/business/document/accounts'
import type { TradeKind } from '../kinds'
import { paidOf, payableOf, totalOf } from './amounts'
import type { TradeInput } from './input'

/** The sums of a form, and its single account, which may follow the total. */
export function useAmounts(kind: TradeKind, form: TradeInput) {
  const total = computed(() => totalOf(kind, form))
  const payable = computed(() => payableOf(kind, form))
  const paid = computed(() => paidOf(form))
  followTotal({
    accounts: () => form.accounts,
    total: () => payable.value || (form.detail.length ? 0 : ''),
    isReturn: !!kind.source,
  })
  // only now: an account follows if it settled the return as it was stored
  if (form.latest) form.source = form.latest
  return { total, paid, arrears: computed(() => sumMoney([total.value, -paid.value])) }
}
