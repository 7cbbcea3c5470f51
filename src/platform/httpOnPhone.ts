import { CapacitorHttp } from '@capacitor/core'

/** Past the web view, which would ask the service for leave to read its answers. */
export async function fetchNatively(url: string, { signal, method, headers, body }: RequestInit) {
  const stopped = new Promise<never>((_, stop) => signal?.addEventListener('abort', () => stop(signal.reason)))
  const answered = CapacitorHttp.request({
    url,
    method,
    headers: headers as Record<string, string>,
    data: body ?? undefined,
    responseType: 'text',
  })
  const answer = await Promise.race([answered, stopped])
  // JSON comes taken apart
  const text = typeof answer.data === 'string' ? answer.data : JSON.stringify(answer.data)
  return new Response(text, { status: answer.status, headers: answer.headers })
}
