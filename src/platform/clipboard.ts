import { onPhone } from './device'
import { noted } from './told'

/** The older way: selects the text, and copies what is selected. */
function copySelected(text: string) {
  const place = document.createElement('span')
  place.textContent = text
  place.oncopy = (event) => {
    event.preventDefault() // otherwise a mail would show it on grey, in the app's font
    event.clipboardData!.setData('text/plain', text)
  }
  document.body.append(place)
  getSelection()!.selectAllChildren(place)
  const copied = document.execCommand('copy')
  place.remove()
  if (!copied) throw new Error('浏览器不允许复制')
}

/** Copies a text. Rejects if the phone doesn't allow it. */
export async function copy(text: string) {
  if (onPhone) return (await import('@capacitor/clipboard')).Clipboard.write({ string: text })
  if (noted('copy', text)) return
  try {
    await navigator.clipboard.writeText(text)
  } catch {
    copySelected(text) // the browser refuses its clipboard; without https it has none
  }
}
