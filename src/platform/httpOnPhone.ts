import { CapacitorHttp, type HttpResponse } from '@capacitor/core'
import { system } from './device'
import { isMarkup } from './http'
import { phone } from './phonePlugin'

let emptyJson: ReturnType<typeof phone.emptyJson> | undefined

/** The shell takes JSON apart, whatever it is asked for. Put together again, the text "123" stays a text. */
async function textOf({ data, headers }: HttpResponse) {
  if (typeof data !== 'string') return JSON.stringify(data)
  const told = new Headers(headers)
  if (!data || !told.get('content-type')?.includes('application/json') || isMarkup(data)) return data
  // Android only cuts the quotes off, and leaves the escapes
  if (system === 'android') return `"${data}"`
  const { text } = await (emptyJson ??= phone.emptyJson())
  if (data !== text) return JSON.stringify(data)
  // the parser says the same of a web page that calls itself JSON
  if (Number(told.get('content-length'))) throw new Error('not JSON')
  return ''
}

interface NativeRequest {
  method: string
  headers?: Record<string, string>
  body?: string
  timeout: number
  signal: AbortSignal
}

/** Past the web view, which would ask the service for permission to read its answers. */
export async function fetchNatively(url: string, { method, headers, body, timeout, signal }: NativeRequest) {
  const stopped = new Promise<never>((_, stop) => signal.addEventListener('abort', () => stop(new Error('aborted'))))
  const answered = CapacitorHttp.request({
    url,
    method,
    // some GET requests change data, and iOS would answer them from its cache
    headers: { 'Cache-Control': 'no-cache, no-store', ...headers },
    data: body,
    responseType: 'text',
    // the signal only ends the waiting; these end the request
    connectTimeout: timeout,
    readTimeout: timeout,
  })
  const answer = await Promise.race([answered, stopped])
  return new Response((await textOf(answer)) || null, { status: answer.status, headers: answer.headers })
}
