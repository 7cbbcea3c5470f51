/** The names of the states, by `stateid`. */
export const stateNames: Record<number, string> = {
  0: '未审核',
  1: '已审核',
  2: '已驳回',
  3: '全部退货',
  4: '部分退货',
  6: '已作废',
}
