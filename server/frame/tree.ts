import { askedIds, isKnown, refuseIf } from './checks'
import type { Ask, Company, Table } from './company'
import { masterTable, type Master, type Named } from './master'

export interface Branch extends Named {
  /** 0 at the top. */
  pid: number
}
type Nested<Node> = Node & { children: Nested<Node>[] }

/** The row with those above it, from the top. Empty if there is no such row. */
export function lineage<R extends Branch>(table: { rows: R[] }, id: number): R[] {
  const row = table.rows.find((one) => one.id === id)
  return row ? [...lineage(table, row.pid), row] : []
}

/** Whether the row is that one or lies below it. All rows lie below 0. */
export const liesUnder = (table: { rows: Branch[] }, id: number, above: number) =>
  !above || lineage(table, id).some((row) => row.id === above)

/** The rows as a tree, each in the shape that `node` gives it, with its `children`. */
export const nested = <R extends Branch, Node>(rows: R[], node: (row: R) => Node, pid = 0): Nested<Node>[] =>
  rows.filter((row) => row.pid === pid).map((row) => ({ ...node(row), children: nested(rows, node, row.id) }))

/** The tree as choosers get it. */
export const choiceTree = (rows: Branch[]) => nested(rows, ({ id, name }) => ({ id, text: name }))

/** Master data in a tree: names are unique among siblings, nothing moves below itself, no child loses its parent. */
export function treeTable<R extends Branch>(company: Company, table: Table<R>, master: Master<R>) {
  const pidOf = (row: Omit<R, 'id'>) => (row as Omit<Branch, 'id'>).pid
  const flat = masterTable(company, table, {
    ...master,
    rivals: (one, other) => pidOf(one) === other.pid && (master.rivals?.(one, other) ?? true),
    read(ask, old) {
      const fields = master.read(ask, old)
      const pid = pidOf(fields)
      refuseIf(
        [pid && !isKnown(table, pid), `上级${master.noun}不存在`],
        [old && liesUnder(table, pid, old.id), `上级${master.noun}不能是自己或自己的下级`],
      )
      return fields
    },
  })
  const shown = (row: R) => ({ ...flat.shown(row), pname: table.rows.find(({ id }) => id === row.pid)?.name ?? '' })
  return {
    ...flat,
    /** With its parent's name in `pname`. */
    shown,
    view: (answer: (row: R) => object = shown, key = 'id') => flat.view(answer, key),
    delete: (key: string) => (ask: Ask) => {
      const ids = askedIds(ask, key)
      const orphan = table.rows.find(({ id, pid }) => ids.includes(pid) && !ids.includes(id))
      refuseIf([orphan, `请先删除下级${master.noun}`])
      flat.delete(key)(ask)
    },
  }
}
