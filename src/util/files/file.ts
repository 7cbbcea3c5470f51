import { plainName, saveFile, showFile } from '@/platform/files'
import { cover, toast, underCover } from '@/platform/dialogs'
import { topPage } from '@/platform/pages'
import { downloadFile } from '@/platform/transfer'
import { decoded } from '@/platform/uri'
import { toInt } from '@/util/numbers'
import { webUrl } from '@/util/request'
import { ownership } from '@/util/session/account'
import { storedAddress } from './address'

export { startUpload, uploadClaim, uploadHandOff, type DiskFile, type UploadItem, type UploadSource } from './upload'

/** An attachment of a saved record. */
export interface StoredFile {
  name: string
  /** The path of the file, which forms send. Files of the cloud disk have a whole address. */
  savename: string
  /** A number of bytes, or a text with a unit. */
  size: number | string
  ispic: boolean | number
  url?: string
  ext?: string
}

/** The names of stored files, joined by "," as forms send them. */
export const storedNames = (files?: StoredFile[] | null) => (files ?? []).map(({ savename }) => savename).join(',')

export interface FileInfo {
  ext: string
  type: 'img' | 'doc' | 'other'
  name: string
  ispic: boolean
}
const pictures = /\.(jpg|gif|png|bmp|jpeg|xbm|webp|svgz|ico|tiff|svg|jfif|tif|pjpeg|pjp)$/i
const documents = /\.(doc|xls|ppt|pdf|docx|xlsx|pptx|txt)$/i
export function getInfo(address: string | null): FileInfo {
  const path = address ?? ''
  const ispic = pictures.test(path)
  return {
    ext: extOf(path),
    type: ispic ? 'img' : documents.test(path) ? 'doc' : 'other',
    name: path.slice(path.lastIndexOf(path.includes('/') ? '/' : '\\') + 1),
    ispic,
  }
}
const extOf = (name: string) => (name.includes('.') ? name.slice(name.lastIndexOf('.') + 1) : '')
export const getFileExt = (name: string | null) => extOf(name ?? '').toLowerCase()

/** A size in B, KB or MB. Gives "" for 1024 MB and more. */
export function formatSize(size: number | string) {
  const bytes = toInt(size)
  if (bytes < 1024) return `${bytes}B`
  const [amount, unit] = bytes < 1024 ** 2 ? [bytes / 1024, 'KB'] : [bytes / 1024 ** 2, 'MB']
  return amount < 1024 ? `${Math.round(amount * 100) / 100}${unit}` : ''
}
/** The same, but also in GB. A text with a unit stays as it is. */
export const sizeText = (size: number | string) =>
  size === '' || isNaN(Number(size))
    ? String(size)
    : formatSize(size) || `${Math.round((Number(size) / 1024 ** 3) * 100) / 100}GB`

export const fileUrl = ({ url, savename }: Pick<StoredFile, 'url' | 'savename'>) => url || storedAddress(savename)

const nameIn = (url: string) => decoded(getInfo(new URL(url).pathname).name)

interface Download {
  url: string
  /** The file's name, if it isn't the last part of the address. */
  name?: string
  /** Covers the window with this text. The back key then cancels the download. */
  loading?: string
  onProgress?: (percent: number) => void
}
/** Fetches a file, and gives it to `use`. If something fails, the user is told. */
async function fetchFile({ url: given, name, loading, onProgress }: Download, use: (file: File) => Promise<unknown>) {
  // "//host/…" takes the scheme of the service, not that of the phone's web view
  const url = given.startsWith('//') ? new URL(given, webUrl).href : given
  const isMine = ownership()
  const stop = new AbortController()
  const done = loading ? cover(loading, () => stop.abort()) : undefined
  const body = await downloadFile({ url, name, onProgress, signal: stop.signal }).finally(done)
  if (stop.signal.aborted || !isMine()) return
  try {
    if (!body) throw new Error('the file did not arrive')
    await use(new File([body], name ?? nameIn(url), { type: body.type }))
  } catch (problem) {
    console.warn(problem)
    toast('下载失败！')
  }
}

async function keep(file: File) {
  if (await saveFile(file)) toast('下载成功。')
}
/** Fetches a file and keeps it on the phone. */
export const down = (download: Download) => fetchFile(download, keep)

async function show(file: File) {
  // Android would install it at once: it trusts this app, which may install its own new versions
  if (/\.apk$/iu.test(plainName(file.name))) return keep(file)
  await showFile(file).catch((problem) => {
    console.warn(problem)
    toast('无法打开该文件，请先安装能打开它的应用')
  })
}

/** Shows pictures over the whole window, unless the user has gone on to another page before the gallery has come. */
export async function showPictures(urls: string[], start?: number) {
  const page = topPage.value
  const gallery = await underCover(import('./gallery'))
  if (topPage.value === page) await gallery?.showGallery(urls, start)
}

interface Openable {
  name: string
  url: string
  ispic: boolean | number
}
/** Opens a file. A picture opens in a gallery with the others in `among`. The phone shows all other files. */
export async function openFile(file: Openable, { among = [file], loading = '正在加载中...' } = {}) {
  if (!file.ispic) return fetchFile({ ...file, loading }, show)
  const pictures = among.filter(({ ispic }) => ispic)
  await showPictures(
    pictures.map(({ url }) => url),
    pictures.indexOf(file),
  )
}
