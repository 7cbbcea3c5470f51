import type { Colour } from '@/components/display/colours'

export const states: { id: number; name: string; colour: Colour }[] = [
  { id: 0, name: '未审核', colour: 'yellow' },
  { id: 1, name: '已审核', colour: 'green' },
  { id: 2, name: '已驳回', colour: 'red' },
  { id: 3, name: '全部退货', colour: 'yellow' },
  { id: 4, name: '部分退货', colour: 'yellow' },
  { id: 6, name: '已作废', colour: 'grey' },
]
export const stateWith = (stateid: number) => states.find(({ id }) => id === stateid)
export const colourOf = (state: string) => states.find(({ name }) => name === state)?.colour
