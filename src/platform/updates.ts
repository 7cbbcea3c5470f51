import { version } from '../../package.json'
import { onPhone } from './device'
import { noted } from './told'

/** The running app's version: that of its web part, which updates replace in place. */
export { version }

export interface UpdateDownload {
  url: string
  /** A new installer, not just the web part. */
  whole: boolean
  onProgress: (percent: number) => void
  signal: AbortSignal
}
/** Rejects when the package isn't the maker's own, or can't be put in place. */
type Install = () => Promise<void>

/**
 * Fetches a package; what comes back puts it in place. Undefined when the address holds none, rejects when nothing
 * came. A signature lies beside each package (its address and ".sig"), made with the key whose public half the build
 * carries; without a valid one nothing is installed.
 */
export async function fetchUpdate(from: UpdateDownload): Promise<Install | undefined> {
  if (onPhone) return (await import('./updatesOnPhone')).fetchUpdate(from)
  const answer = await fetch(from.url, { signal: from.signal })
  if (answer.status !== 200) return
  const body = await readAll(answer, from.onProgress)
  const signature = await fetch(`${from.url}.sig`, { signal: from.signal })
  const text = signature.ok ? await signature.text() : ''
  return async () => {
    if (!(await isGenuine(body, text))) throw new Error('签名不符')
    noted('install', from.url) // the browser has the new app from the service as soon as it starts again
  }
}

async function readAll(answer: Response, onProgress: (percent: number) => void) {
  const total = Number(answer.headers.get('content-length'))
  const parts: BlobPart[] = []
  let loaded = 0
  const reader = answer.body!.getReader()
  for (let part = await reader.read(); !part.done; part = await reader.read()) {
    parts.push(part.value)
    loaded += part.value.length
    if (total) onProgress(Math.min(100, Math.floor((loaded / total) * 100)))
  }
  onProgress(100)
  return new Blob(parts)
}

export const updateKey: string = import.meta.env.VITE_UPDATE_KEY ?? ''
const algorithm = { name: 'RSASSA-PKCS1-v1_5', hash: 'SHA-256' }
const bytes = (base64: string) => Uint8Array.from(atob(base64.trim()), (letter) => letter.charCodeAt(0))

export async function isGenuine(body: Blob, signature: string) {
  try {
    const key = await crypto.subtle.importKey('spki', bytes(updateKey), algorithm, false, ['verify'])
    return await crypto.subtle.verify(algorithm.name, key, bytes(signature), await body.arrayBuffer())
  } catch {
    return false // no key, or no signature at all
  }
}

/** Starts the app anew, with what was installed. */
export async function restart() {
  if (onPhone) await (await import('./updatesOnPhone')).restart()
  else if (!noted('restart')) location.reload()
}
/** Leaves the app, where apps can do that. */
export async function quit() {
  if (onPhone) await (await import('@capacitor/app')).App.exitApp()
  else noted('quit')
}
/** The app has started well. Without this word the phone goes back to the version that was installed with the app. */
export async function confirmStart() {
  if (onPhone) await (await import('./updatesOnPhone')).confirmStart()
}
