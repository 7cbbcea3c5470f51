/*
 * Fetches an update in two steps: the download runs at once, and the function it gives back puts
 * the update in place when called. Undefined means that no package arrived. A signature that
 * doesn't fit is reported only by the second step, for the installer and the web part alike.
 */
import { FileOpener } from '@capacitor-community/file-opener'
import { LiveUpdate } from '@capawesome/capacitor-live-update'
import { randomId } from '../device'
import { encrypted } from './encrypted'
import { download, keepForOpening } from './filesOnPhone'
import { fetchNatively } from './httpOnPhone'
import { isGenuine, updateKey, type UpdateDownload } from '../updates'

export async function fetchUpdate(named: UpdateDownload) {
  const from = { ...named, url: encrypted(named.url) }
  const answer = await fetchNatively(`${from.url}.sig`, { method: 'GET', signal: from.signal, timeout: 60_000 })
  const signature = answer.ok ? (await answer.text()).trim() : ''
  return from.whole ? fetchInstaller(from, signature) : fetchWebPart(from, signature)
}

async function fetchInstaller({ url, onProgress, signal }: UpdateDownload, signature: string) {
  const body = await download(url, onProgress)
  // `download` isn't given the signal, so an abort shows only here. Tested first, it rejects
  // instead of passing for a missing package.
  signal.throwIfAborted()
  if (!body) return
  return async () => {
    if (!(await isGenuine(body, signature))) throw new Error('签名不符')
    const filePath = await keepForOpening(new File([body], 'update.apk'))
    await FileOpener.open({ filePath, contentType: 'application/vnd.android.package-archive' })
  }
}

/** The plugin itself checks the signature before it unpacks the files, with the same key. */
async function fetchWebPart({ url, onProgress, signal }: UpdateDownload, signature: string) {
  const bundleId = randomId()
  const listener = await LiveUpdate.addListener('downloadBundleProgress', (event) => {
    // Progress runs from 0 to 1, so 0.425 is told as 42.
    if (event.bundleId === bundleId) onProgress(Math.floor(event.progress * 100))
  })
  let problem: unknown
  try {
    if (updateKey && signature) await LiveUpdate.downloadBundle({ url, bundleId, signature })
    else problem = new Error('签名不符')
  } catch (reason) {
    const { message } = reason as Error
    // This message also contains "bundle", so it must be tested before the pattern below, which
    // would keep it as a problem.
    if (message === 'Bundle could not be downloaded.') return // there is no package at the address
    if (!/signature|checksum|bundle|key/i.test(message)) throw reason
    problem = reason
  } finally {
    await listener.remove()
  }
  signal.throwIfAborted()
  return async () => {
    if (problem) throw problem
    // The running page stays as it is until the next start or `restart`.
    await LiveUpdate.setNextBundle({ bundleId })
  }
}

export const restart = () => LiveUpdate.reload()
export const confirmStart = () => LiveUpdate.ready()
