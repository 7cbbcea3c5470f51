import { CapacitorHttp, type HttpResponse } from '@capacitor/core'
import { system } from './device'

/** The shell takes JSON apart, whatever it is asked for. Put together again, the text "123" stays a text. */
function textOf({ status, data, headers }: HttpResponse) {
  const header = (sought: string) => Object.entries(headers).find(([name]) => name.toLowerCase() === sought)?.[1]
  // in the place of an empty body, iOS puts what its parser has to say about it
  if (status === 204 || header('content-length') === '0') return ''
  if (typeof data !== 'string') return JSON.stringify(data)
  if (!data || !header('content-type')?.includes('application/json')) return data
  // Android only cuts the quotes off, and leaves the escapes
  return system === 'android' ? `"${data}"` : JSON.stringify(data)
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
  return new Response(textOf(answer) || null, { status: answer.status, headers: answer.headers })
}
