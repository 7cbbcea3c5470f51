import { openPage, topPage } from '@/platform/pages'
import { uploadFile } from '@/platform/transfer'
import { ownership } from '@/util/session/account'
import { pause } from '@/util/pause'
import { ajaxFail, asFailure, Failure, filehost, getQuietly, unwrap } from '@/util/request'
import { until } from '@/util/until'

/** Lies in the company's cloud disk already. */
export interface DiskFile {
  id: number
  name: string
  size?: number | string
}
export type UploadSource = File | DiskFile

export interface UploadItem {
  source: UploadSource
  /** 0 to 100. */
  progress: number
  /** The stored name below the file host, or the whole address of what came from the cloud disk. */
  realpath: string
}
export interface UploadOptions {
  /** The folder of the cloud disk that it is for. */
  folder?: number
  /** Cancels the upload; no callback is told. */
  signal?: AbortSignal
  onProgress?: (item: UploadItem) => void
  onSuccess?: (item: UploadItem) => void
  /** The user has been told. A reason is given where the service named one. */
  onFail?: (item: UploadItem, reason?: string) => void
}

/** Stores each file by itself, and reports to whoever started it. */
export function startUpload(sources: UploadSource[], options: UploadOptions) {
  for (const source of sources) void upload(source, options)
}

async function upload(source: UploadSource, { folder, signal, onProgress, onSuccess, onFail }: UploadOptions) {
  const isMine = ownership()
  const item: UploadItem = { source, progress: 0, realpath: '' }
  const report = (percent: number) => {
    item.progress = percent
    onProgress?.(item)
  }
  report(0)
  const stored =
    source instanceof File ? toStorage(source, folder || -1, report, signal) : fromDisk(source.id, report, signal)
  try {
    // how it ended is for its owner only, who may have to come back first
    item.realpath = await stored.finally(() => until(isMine))
  } catch (problem) {
    if (signal?.aborted) return
    const failure = asFailure(problem)
    if (!failure.login) ajaxFail(failure)
    return onFail?.(item, failure.refused ? failure.message : undefined)
  }
  item.progress = 100
  onSuccess?.(item)
}

/** Where a file goes, and what the storage wants to see beside it. */
export interface UploadTicket {
  host: string
  uptoken: string
  key: string
}
async function toStorage(file: File, dirid: number, onProgress: (percent: number) => void, signal?: AbortSignal) {
  // asked for before the file has to wait: by then somebody else may have signed in
  const { host, uptoken, key } = await getQuietly<UploadTicket>('/api/common/upload', {
    dirid,
    filename: file.name,
    size: file.size,
  })
  const answer = await inTurn(() => {
    signal?.throwIfAborted() // removed before its turn came
    return uploadFile({ url: host, fields: { token: uptoken, key }, file, onProgress, signal })
  })
  signal?.throwIfAborted()
  const stored = answer.data as { url?: string } | undefined
  if (answer.statusCode === 200 && stored?.url) return stored.url
  throw failed(file.name)
}
const failed = (name: string) =>
  Failure.of(`“${name.length > 24 ? `${name.slice(0, 12)}…${name.slice(-10)}` : name}”上传失败`)

const polls = 120
/** The service copies the file to the file host, which takes a while. */
async function fromDisk(fileId: number, onProgress: (percent: number) => void, signal?: AbortSignal) {
  const copy = unwrap(
    await getQuietly<{ name: string; path: string }>('/api/CloudStorage/netdisk/netToWeb', { fileId }),
  )
  const path = filehost + copy.path
  for (let poll = 0; poll < polls; poll++) {
    await pause(1000)
    signal?.throwIfAborted()
    const answer = await getQuietly<{ ok?: boolean }>('/api/common/Upload/CheckNetToWebFile', { path }).catch(
      () => undefined,
    )
    if (answer?.ok) return path
    if (answer) onProgress(50)
  }
  throw failed(copy.name)
}

/** Three files go up at a time. More would slow each other down until they time out. */
let free = 3
const waiting: (() => void)[] = []
async function inTurn<T>(run: () => Promise<T>) {
  if (free) free--
  else await new Promise<void>((go) => waiting.push(go))
  try {
    return await run()
  } finally {
    const next = waiting.shift()
    if (next) next()
    else free++
  }
}

interface Claim {
  picturesOnly: boolean
  multiple: boolean
  take: (files: UploadSource[]) => void
}
let claim: Claim = { picturesOnly: false, multiple: true, take: () => {} }
/** The control that opened the present page for choosing files, and what it wants. */
export const uploadClaim = () => claim

/** Opens a page for choosing files. Once the user is back, hands over the choice: nothing if there was none. */
export async function uploadHandOff(address: string, { picturesOnly = false, multiple = true } = {}) {
  const opener = topPage.value
  let chosen: UploadSource[] = []
  claim = {
    picturesOnly,
    multiple,
    take: (files) => {
      chosen = files
    },
  }
  await openPage(address)
  await until(() => topPage.value === opener)
  return chosen
}
