/*
 * Turns a trade form into the body that is sent, and lists the rules it has to pass. `tradeBody`
 * first puts in the amounts that are valid for the present goods, then hands the result to the
 * builder for the form's kind. The builders share a common core and add their own partner,
 * relation and attachment fields.
 */
import { storedNames } from '@/util/files/file'
import { rowCopies, type FormRule } from '@/util/form'
import { accountRules } from '@/business/document/accounts'
import { goodsRules } from '@/business/goods/lines'
import type { TradeKind } from '../kinds'
import { heldAmounts } from './amounts'
import type { TradeInput } from './input'

/**
 * Fee and accounts have already been adjusted by `tradeBody` when they arrive here.
 */
const shared = (form: TradeInput) => ({
  id: form.id,
  number: form.number,
  servicedate: form.servicedate,
  brokerageid: form.brokerageid,
  warehouseid: form.warehouseid,
  detail: form.detail,
  otherexpenses: form.otherexpenses,
  accounts: form.accounts,
  remarks: form.remarks,
  ...rowCopies(form.detail, 'goodsid', 'goodsquantity', 'goodsprice'),
  ...rowCopies(form.accounts, 'accountid', 'amount'),
})
/**
 * The link to the order and the open refund, which both kinds of return need.
 */
const returned = (form: TradeInput) => ({
  ...shared(form),
  relationid: form.relationid,
  relationnumber: form.relationnumber,
  unpaidamount: form.unpaidamount,
  files: form.attached,
})

const bodies: Record<TradeKind['key'], (form: TradeInput) => Record<string, unknown>> = {
  // With "a,b" stored and "a" left, `files` is "a,b" and `Files` is "a". If nothing has changed,
  // `Files` is undefined.
  sales: (form) => ({
    ...shared(form),
    customerid: form.customerid,
    contractid: form.contractid,
    amounttype: form.amounttype,
    noticestaffid: form.noticestaffid,
    noticedatetime: form.noticedatetime,
    ignorewarning: form.ignorewarning,
    // the service takes the later of two keys that differ only in case
    files: storedNames(form.files),
    Files: form.attached === storedNames(form.files) ? undefined : form.attached,
  }),
  salesReturn: (form) => ({ ...returned(form), customerid: form.customerid, contractid: form.contractid }),
  stock: (form) => ({ ...shared(form), supplierid: form.supplierid, files: form.attached }),
  stockReturn: (form) => ({ ...returned(form), supplierid: form.supplierid }),
}
/** Without goods there is no total yet, and an account may be empty. The service then says that goods are missing. */
const accountsOf = ({ detail, accounts }: TradeInput) =>
  detail.length ? accounts : accounts.map((line) => ({ ...line, amount: line.amount || 0 }))

/**
 * Works on a copy, and the held amounts must come after `...form` to replace the typed ones. A
 * discount of 50 on goods worth 30 is sent as 0, while the form still holds 50.
 */
export const tradeBody = (kind: TradeKind, form: TradeInput) =>
  bodies[kind.key]({ ...form, ...heldAmounts(kind, form), accounts: accountsOf(form) })

/**
 * A supplier is required for purchases and their returns; for sales there is no matching rule for
 * the customer.
 */
export const tradeRules = ({ isSale }: TradeKind, form: TradeInput): FormRule[] => [
  ['number', 'notnull', '请填写单据编号'],
  ['warehouseid', 'pint', '请选择仓库'],
  ...(isSale ? [] : [['supplierid', 'pint', '请选择供应商'] satisfies FormRule]),
  ['brokerageid', 'pint', '请选择经手人'],
  ...goodsRules(form.detail),
  ...accountRules(form.accounts),
]
