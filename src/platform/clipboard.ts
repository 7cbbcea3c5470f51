import { noted } from './told'

/** Rejects when the phone doesn't allow it. */
export async function copy(text: string) {
  if (!noted('copy', text)) await navigator.clipboard.writeText(text)
}
