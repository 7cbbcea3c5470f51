/**
 * Sorts rows by ascending sort number and proposes the next free one: 1 for an empty table, 8
 * after a highest of 7.
 */
interface Sorted {
  sort: number
}
export const bySort = (one: Sorted, other: Sorted) => one.sort - other.sort
export const nextSort = ({ rows }: { rows: Sorted[] }) => Math.max(0, ...rows.map(({ sort }) => sort)) + 1
