import { version } from '../../package.json'
import { onPhone } from './device'
import { noted } from './told'

/** The version of the running app. An update usually replaces only the app's web files, so it is their version. */
export { version }

export interface UpdateDownload {
  url: string
  /** The package is an installer for the whole app, not only its web files. */
  whole: boolean
  onProgress: (percent: number) => void
  signal: AbortSignal
}
/** Installs the package. Rejects if its signature is wrong, or if it can't be installed. */
type Install = () => Promise<void>

/**
 * Fetches an update, and gives the function that installs it. Undefined if there is no package at the address; rejects
 * without an answer. Beside each package lies its signature, at the same address with ".sig". The build contains the
 * public key (`updateKey`), and nothing is installed without a valid signature. What stands here serves tests that play a
 * phone: a browser installs nothing.
 */
export async function fetchUpdate(from: UpdateDownload): Promise<Install | undefined> {
  if (onPhone) return (await import('./phone/updatesOnPhone')).fetchUpdate(from)
  const answer = await fetch(from.url, { signal: from.signal })
  if (answer.status !== 200) return
  const body = await readAll(answer, from.onProgress)
  const signature = await fetch(`${from.url}.sig`, { signal: from.signal })
  const text = signature.ok ? await signature.text() : ''
  return async () => {
    if (!(await isGenuine(body, text))) throw new Error('签名不符')
    noted('install', from.url)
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
    return false // there is no key, or no signature
  }
}

/** Starts the app again, in its new version. */
export async function restart() {
  if (onPhone) await (await import('./phone/updatesOnPhone')).restart()
  else noted('restart')
}
/** Closes the app. iPhones don't allow that. */
export async function quit() {
  if (onPhone) await (await import('@capacitor/app')).App.exitApp()
  else noted('quit')
}
/** Reports that the new version has started. Otherwise the phone returns to the version that came with the installer. */
export async function confirmStart() {
  if (onPhone) await (await import('./phone/updatesOnPhone')).confirmStart()
}
