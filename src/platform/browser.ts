import { noted } from './told'

/** Opens a web address outside the app. */
export function openOutside(url: string) {
  if (!noted('open', url)) window.open(url, '_blank', 'noopener')
}
