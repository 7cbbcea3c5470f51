import { onPhone } from './device'

export interface HttpRequest {
  url: string
  method: string
  headers: Record<string, string>
  body?: string
  timeout: number
}
/** No `statusCode` means that no answer came from the service. */
export interface ServerResponse {
  statusCode?: number
  data?: unknown
  errMsg: string
}
/** The request hasn't reached the service: a web page came in place of its answer. */
export const diverted = 'request:fail web page'

export async function send({ url, ...request }: HttpRequest): Promise<ServerResponse> {
  const stop = new AbortController()
  let late = false
  const clock = setTimeout(() => {
    late = true
    stop.abort()
  }, request.timeout)
  try {
    const asked = { ...request, signal: stop.signal }
    // nothing but a GET comes from a cache, and with "no-store" Chromium forgets that it may ask another origin
    const cache = request.method === 'GET' ? 'no-store' : 'default'
    const answer = onPhone
      ? await (await import('./phone/httpOnPhone')).fetchNatively(url, asked)
      : await fetch(url, { ...asked, cache })
    const text = await answer.text()
    if (answer.status === 200 && isMarkup(text)) return { errMsg: diverted }
    return {
      statusCode: answer.status,
      data: parse(text, answer.headers.get('content-type')),
      errMsg: 'request:ok',
    }
  } catch {
    return { errMsg: late ? 'request:fail timeout' : 'request:fail' }
  } finally {
    clearTimeout(clock)
  }
}

/** The service answers JSON or a word. A web page comes from a gateway, a guest network, or while the service rests. */
export const isMarkup = (text: string) => /^\s*</.test(text)

/** The service answers JSON. A few answers are plain text, such as a proposed document number, and stay text. */
function parse(text: string, type: string | null) {
  if (!text) return undefined
  if (type?.startsWith('text/') && !/^\s*[[{"]/.test(text)) return text
  try {
    return JSON.parse(text)
  } catch {
    return text
  }
}
