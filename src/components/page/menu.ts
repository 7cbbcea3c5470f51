import { checkPermission } from '@/util/session/permission'
import type { GlyphName } from '@/components/display/glyphs'

/** A door to a page. */
export interface MenuRow {
  name: string
  icon: GlyphName
  /** "/pages/…", with a query where it needs one. */
  page: string
  /** Several joined by "|": any of them will do. Absent: everybody may. */
  right?: string
  /** What else has to hold. */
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

/** What the user may open. A group shows when one of its rows does. */
export const shownGroups = <Group extends MenuGroup>(groups: Group[]) =>
  groups.map((group) => ({ ...group, rows: shownRows(group.rows) })).filter(({ rows }) => rows.length)
