import { FileOpener } from '@capacitor-community/file-opener'
import { Capacitor } from '@capacitor/core'
import { FileTransfer } from '@capacitor/file-transfer'
import { Directory, Filesystem } from '@capacitor/filesystem'
import { Share } from '@capacitor/share'
import { appname } from '@/app.config'
import { randomId, system } from '../device'
import { confirm } from '../dialogs'
import { encrypted } from './encrypted'
import { freeName, plainName } from '../files'
import { owner } from '../owner'
import { phone } from './phonePlugin'

async function base64(part: Blob) {
  const reader = new FileReader()
  reader.readAsDataURL(part)
  await new Promise((done) => (reader.onloadend = done))
  if (reader.error) throw reader.error
  return String(reader.result).split(',')[1] ?? ''
}

/** Files are written in pieces, because a whole film as one text doesn't fit into the phone's memory. */
const piece = 3 * 1024 * 1024
async function write(directory: Directory, path: string, file: Blob) {
  try {
    const data = await base64(file.slice(0, piece))
    const { uri } = await Filesystem.writeFile({ directory, path, data, recursive: true })
    for (let at = piece; at < file.size; at += piece)
      await Filesystem.appendFile({ directory, path, data: await base64(file.slice(at, at + piece)) })
    return uri
  } catch (problem) {
    // half a file would pass for the whole one
    await Filesystem.deleteFile({ directory, path }).catch(() => {})
    throw problem
  }
}
/**
 * Reads a file of the phone. If its name has no ending, the web view says that it is a web page, so that type is
 * ignored.
 */
export async function readUri(uri: string, name: string) {
  const answer = await fetch(Capacitor.convertFileSrc(uri))
  // "ok" would refuse films and sounds, which iPhones answer without a status
  if (answer.status >= 400) throw new Error(`${uri} can't be read`)
  const body = await answer.blob()
  return new File([body], name, { type: /\.\w+$/.test(uri) ? body.type : '' })
}

/** Stores a file where other apps can read it. The system deletes it when it needs the space. */
export const keepForOpening = (file: File) => write(Directory.Cache, `shown/${plainName(file.name)}`, file)

/**
 * The type of a file, by the ending of its name. On Android the opener only knows it for ASCII names, so the web view
 * is asked.
 */
async function typeOf(uri: string) {
  if (system !== 'android') return
  const { headers } = await fetch(Capacitor.convertFileSrc(uri), { method: 'HEAD' })
  return headers.get('content-type') ?? undefined
}

export async function showFile(file: File) {
  const filePath = await keepForOpening(file)
  await FileOpener.open({ filePath, contentType: await typeOf(filePath) })
}

export async function share(text: { title?: string; text?: string }, file?: File) {
  const files = file && [await keepForOpening(file)]
  await Share.share({ ...text, files })
}

export async function saveToAlbum(picture: Blob) {
  try {
    await phone.saveToAlbum({ data: await base64(picture), type: picture.type })
    return true
  } catch (problem) {
    if ((problem as { code?: string }).code !== 'denied') throw problem
    if (await confirm('请在系统设置中允许访问相册', { title: '您需要授权相册权限' })) await phone.openSettings()
    return false
  }
}

/** Each user has a folder, which any file manager shows. */
const folder = () => (owner.value ? `${appname}/${owner.value}` : appname)
export async function saveFile(file: File) {
  const path = folder()
  const name = freeName(
    file.name,
    (await savedFiles()).map(({ name }) => name),
  )
  try {
    await write(Directory.Documents, `${path}/${name}`, file)
  } catch {
    // an earlier installation may have left one of that name, out of reach and out of sight
    await write(Directory.Documents, `${path}/${Date.now()}-${name}`, file)
  }
  return true
}
export async function savedFiles() {
  const saved = { directory: Directory.Documents, path: folder() }
  const { files } = await Filesystem.readdir(saved).catch(() => ({ files: [] }))
  return files.filter(({ type }) => type === 'file').map(({ name, size, mtime }) => ({ name, size, date: mtime }))
}
export async function readSavedFile(name: string) {
  const { uri } = await Filesystem.getUri({ directory: Directory.Documents, path: `${folder()}/${name}` })
  return readUri(uri, name)
}

/**
 * Downloads a file without the web view, which can't read from every host. Undefined unless the whole file has arrived.
 */
export async function download(address: string, onProgress?: (percent: number) => void) {
  const url = encrypted(address)
  const { uri } = await Filesystem.getUri({ directory: Directory.Cache, path: `download-${randomId()}` })
  const listener = await FileTransfer.addListener('progress', (progress) => {
    if (progress.url === url && progress.lengthComputable)
      onProgress?.(Math.floor((progress.bytes / progress.contentLength) * 100))
  })
  try {
    await FileTransfer.downloadFile({ url, path: uri, progress: true })
    return await readUri(uri, '')
  } catch (problem) {
    console.warn(problem)
    return undefined
  } finally {
    await listener.remove()
    await Filesystem.deleteFile({ path: uri }).catch(() => {})
  }
}
