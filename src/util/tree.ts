import { asCode } from './ids'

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

const nameOf = ({ text, title, name }: TreeNode) => text || title || name || ''

/** Every node as a row, each before those below it. */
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

/** The nodes whose name holds the word, with all below them and the way down to them. */
export function narrow(nodes: TreeNode[], word: string): TreeNode[] {
  return nodes.flatMap((node) => {
    if (nameOf(node).toLowerCase().includes(word.toLowerCase())) return node
    const children = narrow(node.children ?? [], word)
    return children.length ? { ...node, children } : []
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
