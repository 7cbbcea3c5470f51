import type { Colour } from '@/components/display/colours'

/** The service's words for the states of a reviewed document. */
export const stateColours: Record<string, Colour> = {
  未审核: 'yellow',
  已审核: 'green',
  已驳回: 'red',
  已作废: 'grey',
  部分退货: 'yellow',
  全部退货: 'yellow',
}

/** The state of a document for which the service sends flags instead of a word. */
export function stateOf(bill: { isreview?: boolean; isreject?: boolean; isvoid?: boolean }) {
  if (bill.isvoid) return '已作废'
  if (bill.isreview) return '已审核'
  return bill.isreject ? '已驳回' : '未审核'
}
