/*
 * Turns the stored record of a request into what its detail page shows: groups of labelled rows,
 * in display order. The table has one function per type code. Most start with `head`, which puts
 * the applicant first, then append further groups, often one per entry of `details` through
 * `lines`. The functions only read the record and pass values on mostly as they are; how a row
 * looks is left to its third element. A record with null or missing `details` simply yields no
 * line groups.
 */
import { invoiceWithBank, lineName, type TypeCode } from '../types'

/**
 * Any key is accepted here, so a misspelt field name in a layout compiles and reads as undefined.
 */
export type Fields = Record<string, string | number | null | undefined>
/** A type's own fields, as its detail page reads them. */
export type TypeRecord = Fields & { details?: Fields[] | null }

/**
 * An amount stands out; a long text stands below its label; a "dialog" row is cut, and a tap shows all of it; an
 * "optional" row is only there with a value.
 */
type Look = 'amount' | 'long' | 'dialog' | 'optional'
/**
 * The elements go by position: a dialog title can only be given after a look, as the subordinates
 * row of `staffadjus` does.
 */
export type Row = [label: string, value: Fields[string], look?: Look, dialogTitle?: string]
export interface Group {
  heading?: string
  rows: Row[]
}
type Layout = (record: TypeRecord) => Group[]

/** The first group, which begins with the applicant. */
const head = (record: TypeRecord, ...rows: Row[]): Group => ({ rows: [['申请人', record.applyname], ...rows] })
/** A group for each of the record's lines. */
const lines = (
  { details }: TypeRecord,
  heading: (index: number, line: Fields) => unknown,
  rows: (line: Fields) => Row[],
) => (details ?? []).map((line, i): Group => ({ heading: String(heading(i, line) ?? ''), rows: rows(line) }))
/**
 * Index 0 gives "明细表" and index 1 gives "明细表1", so the second line bears the number 1.
 */
const sheet = lineName('明细表')

const titled: Layout = (r) => [head(r), { rows: [['申请标题', r.title]] }]
/**
 * Shared by the single wage items and their total, so that both show the same pair of labels.
 */
const beforeAndAfter = (before: Fields[string], after: Fields[string]): Row[] => [
  ['调整前', before, 'amount'],
  ['调整后', after, 'amount'],
]
const invoiceBank = (r: TypeRecord): Group => ({
  rows: [
    ['开户银行', r.bankofdeposit],
    ['开户账号', r.bankaccount],
    ['注册场所地址', r.registeraddress],
    ['公司注册电话', r.registerphone],
  ],
})

/**
 * Keyed by `TypeCode`, so a type added to the table in `types.ts` fails the type check until it
 * has a layout here.
 */
export const layouts: Record<TypeCode, Layout> = {
  leave: (r) => [head(r, ['请假类型', r.holidaytypename], ['请假时长', r.days], ['请假时间', r.time, 'dialog'])],
  businesstrip: (r) => [head(r, ['出差地点', r.place], ['出差时长', r.days], ['出差时间', r.time, 'dialog'])],
  recruitment: (r) => [
    head(
      r,
      ['现有人数', r.currentpopulation],
      ['招聘人数', r.numberofapplicants],
      ['工资标准', r.wagestandard, 'amount'],
      ['到岗日期', r.date],
      ['招聘职位', r.positionname, 'optional'],
    ),
  ],
  departure: (r) => [
    head(
      r,
      ['离职类型', r.type],
      ['入职日期', r.begintime],
      ['离职日期', r.endtime],
      ['所属岗位', r.positionname, 'optional'],
      ['离职原因', r.reasonname],
    ),
  ],
  // Each line is headed by the name of its adjustment. A line without one gets an empty heading,
  // and its dialog is titled just "下属".
  staffadjus: (r) => [
    head(r),
    ...lines(
      r,
      (_, line) => line.adjusname,
      (line) => [
        ['职位', line.positionname],
        ['员工性质', line.staffnaturename],
        ['部门', line.departmentname],
        ['所属上级', line.superiorname],
        ['下属', line.subordinates, 'dialog', `${line.adjusname ?? ''}下属`],
      ],
    ),
  ],
  // The totals are the record's own fields, not sums of the lines, so the last group is there even
  // when there are no lines.
  wageadjus: (r) => [
    head(r, ['生效日期', r.date]),
    ...lines(
      r,
      (_, line) => line.wagename,
      (line) => beforeAndAfter(line.sourcewages, line.changesum),
    ),
    { heading: '合计', rows: beforeAndAfter(r.totalsourcesum, r.totalchangesum) },
  ],
  floatwageadjus: (r) => [
    head(r, ['生效日期', r.date]),
    ...lines(r, sheet, (line) => [
      ['项目', line.wagename],
      ['类型', [line.taxtype, line.calculationmethod].join('')],
      ['金额', line.amount, 'amount'],
      ['说明', line.note, 'dialog'],
    ]),
  ],
  employed: (r) => [
    head(
      r,
      ['入职日期', r.employmentdate],
      ['转正日期', r.qualifyingperioddate],
      ['职位', r.positionname],
      ['对本岗位的理解', r.savvy, 'long'],
      ['试用期工作总结', r.worksummary, 'long'],
      ['对公司意见建议', r.idea, 'long'],
    ),
  ],
  unbind: titled,
  expensereimb: (r) => [
    head(r),
    ...lines(r, sheet, (line) => [
      ['报销类型', line.typename],
      ['报销金额(元)', line.amount, 'amount'],
      ['费用说明', line.note],
    ]),
  ],
  businesstripreimb: (r) => [
    head(r, ['出发地', r.origin], ['目的地', r.destination], ['差旅时间', r.time, 'dialog']),
    ...lines(r, sheet, (line) => [
      ['报销类别', line.typename],
      ['报销金额(元)', line.amount, 'amount'],
      ['费用说明', line.note, 'dialog'],
    ]),
  ],
  loan: (r) => [head(r, ['借款金额', r.amount, 'amount'], ['借款用途', r.typename], ['还款日期', r.date])],
  payment: (r) => [
    {
      heading: '付款申请',
      ...head(
        r,
        ['合同/订单号', r.contractnum],
        ['付款金额', r.amount, 'amount'],
        ['付款时间', r.date],
        ['收款单位', r.receiptunit],
        ['收款银行', r.bankname],
        ['收款账号', r.bankbook],
        ['收款类型', r.typename],
      ),
    },
  ],
  invoice: (r) => [
    head(
      r,
      ['票据类型', r.typename],
      ['合同总额（元）', r.contractamount, 'amount'],
      ['本次票据金额（元）', r.amount, 'amount'],
      ['票据日期', r.date],
      ['开票内容', r.content],
      ['开票抬头', r.invoicetitel],
      ['纳税识别号', r.number],
    ),
    ...(r.typeid === invoiceWithBank ? [invoiceBank(r)] : []),
  ],
  general: titled,
  officegoods: (r) => [
    head(r, ['物品性质', r.goodsnature]),
    ...lines(
      r,
      (i) => `明细表${i + 1}`,
      (line) => [
        ['物品名称', line.goodsname],
        ['物品数量', line.num],
        ['物品用途', line.goodsuse],
      ],
    ),
  ],
  procurement: (r) => [
    head(r, ['采购类型', r.goodsnature], ['采购预算', r.budget, 'amount'], ['期望交付日期', r.date]),
    ...lines(r, sheet, (line) => [
      ['名称', line.name],
      ['规格', line.specification],
      ['单位', line.unit],
      ['数量', line.num],
      ['单价', line.price, 'amount'],
      ['费用合计', line.totalprice, 'amount'],
    ]),
    { rows: [['合计', r.totalallprice, 'amount']] },
  ],
  discount: (r) => [
    head(
      r,
      ['原金额(元)', r.sourceamount, 'amount'],
      ['优惠金额', r.discountamount, 'amount'],
      ['有限期', r.offerdate],
      ['公司名称', r.companyname],
    ),
  ],
}
