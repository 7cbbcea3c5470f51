import type { Colour } from '@/components/display/colours'

/** The states of a reviewed document, as the service words them. */
export const stateColours: Record<string, Colour> = {
  已审核: 'green',
  未审核: 'grey',
  已驳回: 'yellow',
  已作废: 'red',
  部分退货: 'blue',
  全部退货: 'blue',
}

/** The state of a document that is read with flags in place of a word. */
export function stateOf(bill: { isreview?: boolean; isreject?: boolean; isvoid?: boolean }) {
  if (bill.isvoid) return '已作废'
  if (bill.isreview) return '已审核'
  return bill.isreject ? '已驳回' : '未审核'
}
