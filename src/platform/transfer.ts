import { networkTimeout } from '@/app.config'
import { onPhone } from './device'
import { isMarkup, type ServerResponse } from './http'

interface Transfer {
  url: string
  onProgress?: (percent: number) => void
  signal?: AbortSignal
}

/**
 * Sends or fetches a whole file, and tells the progress, which `fetch` can't. The time-out starts again with each part, so
 * that a large file gets through on a slow line.
 */
function transfer({ url, onProgress, signal }: Transfer, timeout: number, type: 'text' | 'blob', form?: FormData) {
  return new Promise<XMLHttpRequest>((ended) => {
    const request = new XMLHttpRequest()
    let clock: ReturnType<typeof setTimeout>
    const alive = () => {
      clearTimeout(clock)
      clock = setTimeout(() => request.abort(), timeout)
    }
    const body = form ? request.upload : request
    body.onprogress = ({ loaded, total }) => {
      alive()
      if (total) onProgress?.(Math.floor((loaded / total) * 100))
    }
    request.onloadend = () => {
      clearTimeout(clock)
      ended(request)
    }
    request.open(form ? 'POST' : 'GET', url)
    request.responseType = type
    alive()
    request.send(form)
    signal?.addEventListener('abort', () => request.abort())
    if (signal?.aborted) request.abort()
  })
}

/** Sends a form with the file as its last field. The file storage accepts uploads from any origin, also from phones. */
export async function uploadFile({
  fields,
  file,
  ...where
}: Transfer & { fields: Record<string, string>; file: File }): Promise<ServerResponse> {
  const form = new FormData()
  for (const [key, value] of Object.entries(fields)) form.append(key, value)
  form.append('file', file, file.name)
  const { status, response } = await transfer(where, networkTimeout.uploadFile, 'text', form)
  if (!status || isMarkup(response as string)) return { errMsg: 'uploadFile:fail' }
  try {
    return { statusCode: status, data: JSON.parse(response), errMsg: 'uploadFile:ok' }
  } catch {
    return { statusCode: status, errMsg: 'uploadFile:ok' }
  }
}

async function fetchBody(where: Transfer): Promise<Blob | undefined> {
  if (onPhone) {
    const { download } = await import('./phone/filesOnPhone')
    const stopped = new Promise<undefined>((end) => where.signal?.addEventListener('abort', () => end(undefined)))
    return Promise.race([download(where.url, where.onProgress), stopped])
  }
  const { status, response } = await transfer(where, networkTimeout.downloadFile, 'blob')
  return status === 200 ? response : undefined
}

/** A phone isn't told the type. Tables that other systems write may begin with "<html" too, but hardly name a doctype. */
const isPage = async (file: Blob) =>
  file.type ? file.type.startsWith('text/html') : /^\s*<!doctype html/i.test(await file.slice(0, 100).text())

/**
 * Undefined unless the whole file has arrived. Gateways and guest networks answer with a web page, whatever is asked for;
 * only a file whose name says so is one itself.
 */
export async function downloadFile({ name, ...where }: Transfer & { name?: string }): Promise<Blob | undefined> {
  const body = await fetchBody(where)
  const mayBePage = /\.x?html?$/i.test(name ?? where.url.split(/[?#]/)[0])
  return body && (mayBePage || !(await isPage(body))) ? body : undefined
}
