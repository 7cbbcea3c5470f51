interface Sorted {
  sort: number
}
export const bySort = (one: Sorted, other: Sorted) => one.sort - other.sort
export const nextSort = ({ rows }: { rows: Sorted[] }) => Math.max(0, ...rows.map(({ sort }) => sort)) + 1

/** Does anything name goods and a warehouse that pass the test? */
export type InUse = (test: (use: { goodsid: number; warehouseid: number; type: string }) => boolean) => boolean
