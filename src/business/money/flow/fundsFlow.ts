/*
 * Supplies the rows, filter choices and totals of a list of money movements. The choices depend on
 * the book, and their codes are positions in one shared list of names. An answer carries its sums
 * beside its page of rows, so the totals come from those sums and not from adding up the rows.
 */
import { rmoney, sumMoney } from '@/util/numbers'
import type { Option } from '@/util/options'
import type { PagedResult } from '@/composables/usePagedList'
import type { Book, Money } from '../books'

export interface FundsFlowRow {
  /** Not unique, because the rows come from several tables. */
  id: number
  /** The id of the document behind the row. */
  relationdataid: number
  relationname?: string
  type: string
  businessdate: string
  amountin: Money
  amountout: Money
  isvoid?: boolean
}
export type FundsFlowAnswer = PagedResult<FundsFlowRow> &
  Record<'inamount' | 'invoidamount' | 'outamount' | 'outvoidamount', Money>

export interface FlowFilter {
  Key?: string
  AccountId?: number
  BusinessDate1: string
  BusinessDate2: string
  BelongerId?: number
  Type?: number | string
  ShowToVoid: boolean
}

/** The types of payments. Their codes are sent. */
const types =
  '全部 日常收入 日常支出 转入金额 转出金额 收回欠款 支付欠款 销售单出货 销售单退货 进货单进货 进货单退货 收入管理 支出管理'.split(
    ' ',
  )
/**
 * The code is the name's position: `options(0, 3)` gives 全部 with 0 and 转入金额 with 3. Inserting a
 * name before others would shift their codes.
 */
const options = (...codes: number[]): Option[] => codes.map((value) => ({ value, label: types[value] }))
export const flowTypes: Record<Book, Option[]> = {
  fs: options(0, 3, 4, 5, 6, 11, 12),
  psi: options(0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10),
}

/**
 * With 100 in and 30 out, `totalamount` is 70. The void sums are passed on separately and don't
 * enter it.
 */
export function flowTotals(answer: FundsFlowAnswer) {
  const [inamount, outamount] = [rmoney(answer.inamount), rmoney(answer.outamount)]
  return {
    totalamount: sumMoney([inamount, -outamount]),
    inamount,
    outamount,
    invoidamount: rmoney(answer.invoidamount),
    outvoidamount: rmoney(answer.outvoidamount),
  }
}

/**
 * The incoming amount wins if it isn't zero; otherwise the outgoing one is shown in red, even if
 * it is zero too.
 */
export const moved = ({ amountin, amountout }: FundsFlowRow) =>
  rmoney(amountin) ? ({ amount: amountin, colour: 'green' } as const) : ({ amount: amountout, colour: 'red' } as const)
