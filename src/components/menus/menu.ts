import { checkPermission } from '@/util/session/permission'
import type { GlyphName } from '@/components/display/glyphs'

/** An entry that opens a page. */
export interface MenuRow {
  name: string
  icon: GlyphName
  /** The page's address, perhaps with a query. */
  page: string
  /** The right to open it. One of several is enough, joined by "|". Without it everybody may. */
  right?: string
  /** A further condition. */
  when?: () => boolean
  /** The page that "+" opens. */
  create?: string
  createRight?: string
}
export interface MenuGroup<Row = MenuRow> {
  name?: string
  rows: Row[]
}

export const mayUse = (right = '') => right.split('|').some(checkPermission)

export const shownRows = <Row extends Pick<MenuRow, 'right' | 'when'>>(rows: Row[]) =>
  rows.filter(({ right, when }) => mayUse(right) && (!when || when()))

/** The entries that the user may open. Groups without any are left out. */
export const shownGroups = <Group extends MenuGroup>(groups: Group[]) =>
  groups.map((group) => ({ ...group, rows: shownRows(group.rows) })).filter(({ rows }) => rows.length)
