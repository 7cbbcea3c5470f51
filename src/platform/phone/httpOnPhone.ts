import { CapacitorHttp, type HttpResponse } from '@capacitor/core'
import { system } from '../device'
import { isMarkup } from '../http'
import { phone } from './phonePlugin'

let emptyJson: ReturnType<typeof phone.emptyJson> | undefined

/** The phone's HTTP client always parses JSON. This makes a text of it again, in which "123" keeps its quotes. */
async function textOf({ data, headers }: HttpResponse) {
  if (typeof data !== 'string') return JSON.stringify(data)
  const received = new Headers(headers)
  if (!data || !received.get('content-type')?.includes('application/json') || isMarkup(data)) return data
  // of a JSON text Android only removes the quotes; its escapes are still there
  if (system === 'android') return `"${data}"`
  const { text } = await (emptyJson ??= phone.emptyJson())
  if (data !== text) return JSON.stringify(data)
  // a web page that claims to be JSON leads to the same error text
  if (Number(received.get('content-length'))) throw new Error('not JSON')
  return ''
}

interface NativeRequest {
  method: string
  headers?: Record<string, string>
  body?: string
  timeout: number
  signal: AbortSignal
}

/** Asks the service through the phone. The web view can't: the service allows no other origin to read its answers. */
export async function fetchNatively(url: string, { method, headers, body, timeout, signal }: NativeRequest) {
  const stopped = new Promise<never>((_, stop) => signal.addEventListener('abort', () => stop(new Error('aborted'))))
  const answered = CapacitorHttp.request({
    url,
    method,
    // iOS would answer from its cache, but some GET requests change data
    headers: { 'Cache-Control': 'no-cache, no-store', ...headers },
    data: body,
    responseType: 'text',
    // the signal only stops the waiting; these end the request itself
    connectTimeout: timeout,
    readTimeout: timeout,
  })
  const answer = await Promise.race([answered, stopped])
  return new Response((await textOf(answer)) || null, { status: answer.status, headers: answer.headers })
}
