type Id = number | string
/** The service names the same things in different ways. */
export interface TreeNode {
  id?: Id
  key?: Id
  text?: string
  title?: string
  name?: string
  children?: TreeNode[] | null
  ischecked?: boolean
  isactive?: boolean
}
export interface TreeRow {
  id: Id
  name: string
  /** With the names above, from the top level down: "管理费用/办公费". */
  fullName: string
  /** The ids above, from the top level down. */
  parentId: Id[]
  rank: number
  /** Has nothing below. */
  lastRank: boolean
  ischecked: boolean
}

/** Every node as a row, each before those below it. */
export function flatten(nodes: TreeNode[], path = '', parentId: Id[] = []): TreeRow[] {
  return nodes.flatMap(({ id, key, text, title, name: plain, children, ischecked }) => {
    const name = text || title || plain || ''
    const row = {
      id: id || (key ?? id ?? ''),
      name,
      fullName: path + name,
      parentId,
      rank: parentId.length,
      lastRank: !children?.length,
      ischecked: !!ischecked,
    }
    return [row, ...flatten(children ?? [], `${row.fullName}/`, [...parentId, row.id])]
  })
}

/** What can be seen while these branches are open. */
export const visible = (rows: TreeRow[], open: ReadonlySet<Id>) =>
  rows.filter(({ parentId }) => parentId.every((id) => open.has(id)))

/** Opens a branch, or closes it with all below it. */
export function toggleBranch(rows: TreeRow[], open: ReadonlySet<Id>, { id }: TreeRow) {
  const now = new Set(open)
  if (!now.delete(id)) return now.add(id)
  for (const row of rows) if (row.parentId.includes(id)) now.delete(row.id)
  return now
}
