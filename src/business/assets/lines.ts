import { numbered, rowCopies, rowRules, type FormRule } from '@/util/form'
import { toInt } from '@/util/numbers'

/** A reviewed intake record, as the chooser lists it. */
export interface Batch {
  id: number
  modelname: string
  batchnumber: string
  areaname: string
  /** What the batch holds now. */
  quantity: number
  /** The price of one unit. */
  amount: number
  modelpic: string
  unitname: string
}
/** A line of a document. Its quantity is "" while the user has emptied the box. */
export interface Line extends Omit<Batch, 'id' | 'quantity' | 'amount'> {
  inboundid: number
  quantity: number | string
}
export interface AssetLine extends Line {
  amount: number
}

/** What a chooser needs to offer the reviewed batches: those of one area, where it is named. */
export const batches = (assetareaid?: number) => ({
  url: '/api/fa/Inbound/List',
  params: { State: 1, assetareaid },
  text: titleOf,
})

export function titleOf({ modelname, batchnumber }: Pick<Batch, 'modelname' | 'batchnumber'>) {
  return `${modelname ?? ''}[${batchnumber ?? ''}]`
}
export const countOf = ({ quantity, unitname }: Pick<Line, 'quantity' | 'unitname'>) =>
  `共${quantity || 0}${unitname ?? ''}`
export const totalQuantity = (lines: Pick<Line, 'quantity'>[]) =>
  lines.reduce((total, { quantity }) => total + toInt(quantity), 0)
export type Counted = Pick<Line, 'modelname' | 'quantity'>
/** The head of a view: the number of units, and their models. */
export const summaryOf = (label: string, lines: Counted[] | null | undefined) => ({
  label,
  total: totalQuantity(lines ?? []),
  note: [...new Set(lines?.map(({ modelname }) => modelname))].filter(Boolean).join('、'),
})

/** A line that starts at the batch's whole quantity. */
export function lineOf({ id, modelname, batchnumber, areaname, quantity, modelpic, unitname }: Batch): Line {
  return { inboundid: id, modelname, batchnumber, areaname, quantity, modelpic, unitname }
}
export const assetLine = (batch: Batch): AssetLine => ({ ...lineOf(batch), amount: batch.amount })
export const emptyLine = (batch: Batch): AssetLine => ({ ...assetLine(batch), quantity: 0 })

/** The rules of each line in turn; they read the copies that `rowCopies` puts beside the lines. */
export const eachLine = (lines: object[], rules: (i: number, label: string) => FormRule[]) =>
  rowRules(lines, numbered('资产'), rules)
export const batchRule = (i: number, label: string): FormRule => [`inboundid${i}`, 'pint', `请选择${label}的资产选项`]
export const quantityRule = (i: number, label: string): FormRule => [`quantity${i}`, 'notnull', `${label}数量不能为空`]

export const lineCopies = (lines: Line[]) => rowCopies(lines, 'inboundid', 'quantity')
export const lineRules = (lines: Line[]) => eachLine(lines, (i, label) => [batchRule(i, label), quantityRule(i, label)])
