import { version } from '../../package.json'
import { noted } from './told'

/** The running app's version: that of its web part, which updates replace in place. */
export { version }

export function restart() {
  if (!noted('restart')) location.reload()
}
/** Leaves the app; nothing where apps don't do that. */
export const quit = () => void noted('quit')
