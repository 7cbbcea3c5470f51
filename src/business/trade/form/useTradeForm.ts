/*
 * Connects a trade form to the shared form handling: body, rules, questions before saving, and
 * sending. Before sending, the payment is checked first, then the page's own `may`, then the
 * form's `maySave`; a refusal skips the questions after it.
 */
import { confirm, toast } from '@/platform/dialogs'
import { ajaxawait } from '@/util/request'
import { useForm } from '@/composables/useForm'
import { mayPay } from '@/business/document/accounts'
import type { TradeKind } from '../kinds'
import type { Warned } from '../records'
import { useWarnings } from '../useWarnings'
import { paidOf, payableOf } from './amounts'
import { tradeBody, tradeRules } from './bodies'
import type { TradeInput } from './input'

export interface Saved extends Warned {
  id: number
  isreview: boolean
}

/** Checks and sends a form. A sales order that the service answers with warnings can be sent again, ignoring them. */
export function useTradeForm({
  kind,
  url,
  form,
  more,
  may,
  saved,
}: {
  kind: TradeKind
  url: string
  /**
   * A getter, so that each step works with the form as it is at that moment.
   */
  form: () => TradeInput
  /** Further fields at the end of the body. */
  more?: object
  may?: () => Promise<boolean>
  saved: (answer: Saved) => Promise<unknown>
}) {
  const mayIgnore = useWarnings('保存')
  const body = () => ({ ...tradeBody(kind, form()), ...more })
  // For a return, any difference from what is payable needs the user's consent. With 100 payable,
  // 80 and 120 each bring their own question, and 100 passes silently. Other kinds leave the
  // decision to `mayPay`.
  async function maySettle() {
    const input = form()
    if (!input.detail.length) return true // the service says that goods are missing
    const [paid, payable] = [paidOf(input), payableOf(kind, input)]
    if (!kind.source)
      return mayPay(`${kind.paid}金额`, { paid, total: payable, debts: !!(input.customerid || input.supplierid) })
    if (paid < payable) return confirm('实退金额小于应退金额，差额不抵扣欠款，是否继续？')
    return paid <= Math.max(0, payable) || confirm('实退金额大于应退金额，是否继续？')
  }
  async function send(data: object): Promise<unknown> {
    // An order is named but its amounts are absent, so the fee and refund can't be worked out from
    // it.
    if (form().relationid && !form().source) return toast('请重新选择关联单号')
    const answer = await ajaxawait<Saved>({ url, data, stores: true })
    const warnings = kind.key === 'sales' && answer?.warningdata
    if (!warnings) return saved(answer)
    // If the user declines, `saved` isn't called and the form stays as it is.
    if (!(await mayIgnore(warnings))) return
    form().ignorewarning = true
    // The body must be built anew, because `data` still carries the old `ignorewarning`.
    return send(body())
  }
  return useForm({
    body,
    rules: () => tradeRules(kind, form()),
    may: async () => (await maySettle()) && (!may || (await may())) && (form().maySave?.() ?? true),
    send,
  })
}
