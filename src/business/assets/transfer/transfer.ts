import type { FormRule } from '@/util/form'
import type { HandledBill } from '../kinds'
import { eachLine, quantityRule, type Batch } from '../lines'

/** Moves a quantity from one batch to another in the target area, or to a new one. */
export interface TransferLine {
  inboundoutid: number
  inboundoutname: string
  batchoutnumber: string
  /** True for a new batch, which gets `batchnumber`. Otherwise the target is `inboundinid`. */
  isbatch: boolean
  inboundinid: number
  inboundinname: string
  batchnumber: string
  areaname: string
  /** The quantity of the source batch when it was chosen. */
  fixquantity: number
  quantity: number
  amount: number
  modelpic: string
  unitname: string
}
export interface Transfer extends HandledBill {
  areaoutid: number
  areaoutname: string
  areainid: number
  areainname: string
  detail: (Omit<TransferLine, 'isbatch'> & { isbatch: string })[] | null
}

/** The service gives `isbatch` back as a text. */
export const linesOf = ({ detail }: Transfer): TransferLine[] =>
  (detail ?? []).map((line) => ({ ...line, isbatch: String(line.isbatch) === 'true' }))

export const transferLine = (batch: Batch): TransferLine => ({
  inboundoutid: batch.id,
  inboundoutname: batch.modelname,
  batchoutnumber: batch.batchnumber,
  isbatch: false,
  inboundinid: 0,
  inboundinname: '',
  batchnumber: '',
  areaname: batch.areaname,
  fixquantity: batch.quantity,
  quantity: batch.quantity,
  amount: batch.amount,
  modelpic: batch.modelpic,
  unitname: batch.unitname,
})

/** The line with the field names that the lines of other documents have. */
export const outgoing = (line: TransferLine) => ({
  ...line,
  modelname: line.inboundoutname,
  batchnumber: line.batchoutnumber,
})
export const settingOf = ({ isbatch }: TransferLine) => (isbatch ? '新的批次' : '现有批次')
export const inBatchOf = (line: TransferLine) => (line.isbatch ? line.batchnumber : line.inboundinname)

export const transferRules = (lines: TransferLine[]) =>
  eachLine(lines, (i, label): FormRule[] => [
    [`inboundoutid${i}`, 'pint', `请选择${label}的调出资产`],
    quantityRule(i, label),
    lines[i].isbatch
      ? [`batchnumber${i}`, 'notnull', `${label}新批次号不能为空`]
      : [`inboundinid${i}`, 'pint', `请选择${label}的调入资产`],
  ])
