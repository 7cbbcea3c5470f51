import { onPhone } from './device'
import { noted } from './told'

/**
 * Opens a web address outside the app. On a phone nothing of the app's own host is opened: a stored file would run there
 * as the app.
 */
export function openOutside(url: string) {
  if (onPhone && new URL(url).hostname === location.hostname) return
  if (!noted('open', url)) window.open(url, '_blank', 'noopener')
}
