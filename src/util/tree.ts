import { asCode } from './ids'

type Id = number | string
/** A node as the service sends it. Each call uses other names for the same things. */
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
  /** The name with those of the nodes above it: "管理费用/办公费". */
  fullName: string
  /** The ids of the nodes above it, from the top. */
  parentId: Id[]
  rank: number
  /** There are no nodes below it. */
  lastRank: boolean
  ischecked: boolean
}

const nameOf = ({ text, title, name }: TreeNode) => text || title || name || ''

/** Turns a tree into rows. Each node is followed by those below it. */
export function flatten(nodes: TreeNode[], path = '', parentId: Id[] = []): TreeRow[] {
  return nodes.flatMap((node) => {
    const { id, key, children, ischecked } = node
    const name = nameOf(node)
    const row = {
      id: asCode(id || (key ?? id ?? '')),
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

/** Searches a tree: keeps the nodes whose name contains the word, and those above and below them. */
export function narrow(nodes: TreeNode[], word: string): TreeNode[] {
  return nodes.flatMap((node) => {
    if (nameOf(node).toLowerCase().includes(word.toLowerCase())) return node
    const children = narrow(node.children ?? [], word)
    return children.length ? { ...node, children } : []
  })
}

/** The rows that can be seen while these nodes are open. */
export const visible = (rows: TreeRow[], open: ReadonlySet<Id>) =>
  rows.filter(({ parentId }) => parentId.every((id) => open.has(id)))

/** Opens a node, or closes it and all below it. */
export function toggleBranch(rows: TreeRow[], open: ReadonlySet<Id>, { id }: TreeRow) {
  const now = new Set(open)
  if (!now.delete(id)) return now.add(id)
  for (const row of rows) if (row.parentId.includes(id)) now.delete(row.id)
  return now
}
