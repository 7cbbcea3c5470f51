import { chooseAction } from '@/platform/dialogs'

/** An entry of a menu or an action sheet. */
export interface MenuItem {
  text: string
  /** Absent means yes. */
  show?: boolean
  /** Of entries that exclude each other, the one that holds. */
  chosen?: boolean
  run: () => unknown
}
/** What deletes or voids a record is red. */
export const isFinal = (text: string) => /^(批量)?(删除|作废)/.test(text)
export const shownItems = (items: MenuItem[]) => items.filter(({ show }) => show !== false)

/** Offers them in an action sheet, and runs the one that is chosen. `title` names what they act on. */
export async function offerActions(items: MenuItem[], title?: string) {
  const shown = shownItems(items)
  const at = await chooseAction(
    shown.map(({ text }) => text),
    title,
  )
  if (at !== undefined) await shown[at].run()
}
