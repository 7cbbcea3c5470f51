import { owner } from '@/platform/owner'
import { openPage, topPage } from '@/platform/pages'
import { uploadFile } from '@/platform/transfer'
import { ownership } from '@/util/session/account'
import { pause } from '@/util/pause'
import { ajaxFail, asFailure, Failure, filehost, getQuietly, unwrap } from '@/util/request'
import { until } from '@/util/until'

/** A file that is already in the company's cloud disk. */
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
  /** The path of the stored file. Files of the cloud disk have a whole address. */
  realpath: string
}
export interface UploadOptions {
  /** The folder of the cloud disk that it is for. */
  folder?: number
  /** Cancels the upload. Then no callback runs. */
  signal?: AbortSignal
  onProgress?: (item: UploadItem) => void
  onSuccess?: (item: UploadItem) => void
  /** The user has already seen a message. `reason` is the service's own. */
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
    ajaxFail(failure)
    return onFail?.(item, failure.refused ? failure.message : undefined)
  }
  item.progress = 100
  onSuccess?.(item)
}

/** The place for a file, and the fields that are sent with it. */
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

/**
 * Three files of a user are uploaded at a time. More would take so long that they time out. Nobody waits for the files of
 * whoever had the phone before.
 */
const lanes: Record<string, { free: number; waiting: (() => void)[] }> = {}
async function inTurn<T>(run: () => Promise<T>) {
  const lane = (lanes[owner.value] ??= { free: 3, waiting: [] })
  if (lane.free) lane.free--
  else await new Promise<void>((go) => lane.waiting.push(go))
  try {
    return await run()
  } finally {
    const next = lane.waiting.shift()
    if (next) next()
    else lane.free++
  }
}

interface Claim {
  picturesOnly: boolean
  multiple: boolean
  /** Undefined if nobody waits for files: the browser has loaded the page again, without the one that opened it. */
  take?: (files: UploadSource[]) => void
}
const claims: Claim[] = [{ picturesOnly: false, multiple: true }]
/** What the control that has opened this page wants: how many files, which ones, and where they go. */
export const uploadClaim = () => claims.at(-1)!

/** Opens a page for choosing files. When the user is back, it gives the chosen ones, or an empty list. */
export async function uploadHandOff(address: string, { picturesOnly = false, multiple = true } = {}) {
  const opener = topPage.value
  let chosen: UploadSource[] = []
  const claim: Claim = {
    picturesOnly,
    multiple,
    take: (files) => {
      chosen = files
    },
  }
  claims.push(claim)
  await openPage(address)
  await until(() => topPage.value === opener)
  claims.splice(claims.indexOf(claim), 1)
  return chosen
}
