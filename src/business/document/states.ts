import type { Colour } from '@/components/display/colours'

/** The service's words for the states of a reviewed document. */
export const stateColours: Record<string, Colour> = {
  已审核: 'green',
  未审核: 'grey',
  已驳回: 'yellow',
  已作废: 'red',
  部分退货: 'blue',
  全部退货: 'blue',
}

/** The state of a document for which the service sends flags instead of a word. */
export function stateOf(bill: { isreview?: boolean; isreject?: boolean; isvoid?: boolean }) {
  if (bill.isvoid) return '已作废'
  if (bill.isreview) return '已审核'
  return bill.isreject ? '已驳回' : '未审核'
}
