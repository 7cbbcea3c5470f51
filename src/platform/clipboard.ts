import { onPhone } from './device'
import { noted } from './told'

/** Copies a text. Rejects if the phone doesn't allow it. */
export async function copy(text: string) {
  if (onPhone) await (await import('@capacitor/clipboard')).Clipboard.write({ string: text })
  else if (!noted('copy', text)) await navigator.clipboard.writeText(text)
}
