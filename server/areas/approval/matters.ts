/*
 * Reads the forms about money, goods and general matters into the details a request keeps. Each
 * reader refuses at the first missing or malformed field, so nothing half-read is filed. Ids of
 * choices are looked up in lookups, and the name found is what is stored.
 */
import { amountFor } from '../../../src/util/numbers'
import type { Ask } from '../../frame/company'
import { sum } from '../../frame/records'
import { amount, entry, linesOf, spanOf, texts, type Reader } from './fields'
import { lookups } from './lookups'

const { categories, enumerations } = lookups
const expenses = (ask: Ask, kind: 38 | 39) =>
  linesOf(ask).map((line) => ({
    ...texts(line, 'note'),
    typename: entry(categories[kind], line.typeid).name,
    amount: amount(line.amount),
  }))
const payout = ({ sent }: Ask, kind: 40 | 41) => ({
  ...texts(sent, 'date'),
  amount: amount(sent.amount),
  typename: entry(categories[kind], sent.typeid).name,
})
/**
 * For 其他 the typed-in name takes the place of the choice, and it may not be empty.
 */
function natureOf({ sent }: Ask) {
  const { name } = entry(enumerations['APV.APVGoodsNatureType'], sent.goodsnature)
  return name === '其他' ? texts(sent, 'othername').othername : name
}

/** How the requests about money, goods and everything else are read. */
export const matters = {
  expensereimb: (ask) => ({ details: expenses(ask, 38) }),
  businesstripreimb: (ask) => ({
    ...texts(ask.sent, 'origin', 'destination'),
    ...spanOf(ask),
    details: expenses(ask, 39),
  }),
  loan: (ask) => payout(ask, 40),
  payment: (ask) => ({ ...payout(ask, 41), ...texts(ask.sent, 'contractnum', 'receiptunit', 'bankname', 'bankbook') }),
  // Only type 2 needs the bank and registration fields. For the others the condition is false, and
  // spreading false adds nothing.
  invoice({ sent }) {
    const { id: typeid, name: typename } = entry(enumerations['APV.APVInvoiceType'], sent.typeid)
    return {
      ...{ typeid, typename, amount: amount(sent.amount), contractamount: amount(sent.contractamount) },
      ...texts(sent, 'date', 'content', 'invoicetitel', 'number'),
      ...(typeid === 2 && texts(sent, 'bankofdeposit', 'bankaccount', 'registeraddress', 'registerphone')),
    }
  },
  general: (ask) => texts(ask.sent, 'title'),
  officegoods: (ask) => ({
    goodsnature: natureOf(ask),
    details: linesOf(ask).map((line) => texts(line, 'goodsname', 'num', 'goodsuse')),
  }),
  // Totals are worked out here and not taken from the form: 6 chairs at 380 make 2280, one board
  // at 480 makes 480, together 2760. The budget is stored beside them without being compared.
  procurement(ask) {
    const details = linesOf(ask).map((line) => ({
      ...texts(line, 'name', 'specification', 'unit', 'num', 'price'),
      totalprice: amountFor(amount(line.num), amount(line.price)),
    }))
    return {
      ...texts(ask.sent, 'date'),
      goodsnature: natureOf(ask),
      budget: amount(ask.sent.budget),
      details,
      totalallprice: sum(details.map(({ totalprice }) => totalprice)),
    }
  },
  // The form calls the day `date`, the detail page `offerdate`. An empty company name isn't
  // refused here.
  discount: ({ sent, text }) => ({
    sourceamount: amount(sent.sourceamount),
    discountamount: amount(sent.discountamount),
    offerdate: texts(sent, 'date').date,
    companyname: text('CompanyName'),
  }),
} satisfies Record<string, Reader>
