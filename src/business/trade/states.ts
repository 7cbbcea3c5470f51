import type { Colour } from '@/components/display/colours'

/** The names of the states, by `stateid`. */
export const stateNames: Record<number, string> = {
  0: '未审核',
  1: '已审核',
  2: '已驳回',
  3: '全部退货',
  4: '部分退货',
  6: '已作废',
}
export const colours: Record<string, Colour> = {
  未审核: 'yellow',
  已审核: 'green',
  已驳回: 'red',
  全部退货: 'yellow',
  部分退货: 'yellow',
  已作废: 'grey',
}
