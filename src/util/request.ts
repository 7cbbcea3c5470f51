import { networkTimeout } from '@/app.config'
import { alert, toast, wait } from '@/platform/dialogs'
import { send, type HttpRequest, type ServerResponse } from '@/platform/http'
import { clientId } from '@/platform/push'
import { withNumericCodes } from '@/util/ids'
import { account, outLogin } from '@/util/session/account'

const withoutSlash = (address: string) => address.replace(/\/+$/, '')
/** Scheme and host of the service, and where stored files are fetched from. The page's own origin serves both by default. */
export const webUrl = withoutSlash(import.meta.env.VITE_WEB_URL || location.origin)
export const filehost = `${withoutSlash(import.meta.env.VITE_FILE_HOST || webUrl)}/`
/** The service's public site. */
export const siteUrl: string = import.meta.env.VITE_SITE_URL || webUrl

export interface RequestOptions {
  /** Relative to the service, or whole. */
  url: string
  method?: 'get' | 'post' | 'delete'
  /** The body of a POST, the query of anything else. What is undefined stays out. */
  data?: object
  /** Covers the window until the answer is there. */
  isload?: boolean | string
  /** The caller shows what failed. */
  quiet?: boolean
}

/** A request that did not end with status 200. Its message may be shown to the user. */
export class Failure extends Error {
  /** Absent when no answer came. */
  readonly statusCode?: number
  /** The service said why. */
  readonly refused: boolean
  /** Why the session has ended. */
  readonly login?: string
  /** The request layer hasn't shown it, because the fault was found in an answer that had succeeded. */
  unseen = false

  /** An answer came, but can't be used. */
  static of = (message: string) =>
    Object.assign(new Failure({ statusCode: 200, errMsg: '' }), { message, unseen: true })

  constructor({ statusCode, data, errMsg }: ServerResponse) {
    const message = statusCode === 503 ? (data as { message?: unknown } | undefined)?.message : undefined
    const fields = message && typeof message === 'object' ? (message as Record<string, unknown>) : {}
    const said = typeof message === 'string' ? message : (fields.login ?? Object.values(fields)[0])
    super(said ? String(said) : errMsg === 'request:fail timeout' ? '请求超时' : '请求失败')
    this.statusCode = statusCode
    this.refused = !!said
    if (fields.login) this.login = String(fields.login)
  }
}

/** Whatever went wrong while an answer was read, as something that can be shown with a retry. */
export function asFailure(problem: unknown) {
  if (problem instanceof Failure) return problem
  console.error(problem)
  return Failure.of('数据加载失败')
}

const isWhole = (url: string) => /^http/i.test(url)
const isOwn = (url: string) => new URL(url).origin === new URL(webUrl).origin

export function ajaxopt({ url, method = 'post', data }: RequestOptions): HttpRequest {
  const post = method === 'post'
  const whole = new URL(isWhole(url) ? url : webUrl + (url.startsWith('/') ? url : `/${url}`))
  if (!post)
    for (const [key, value] of Object.entries(data ?? {}))
      if (value !== undefined) whole.searchParams.set(key, String(value ?? ''))
  whole.search = whole.search.replace(/\+/g, '%20') // not every service reads "+" as a blank
  const headers: Record<string, string> = {
    'Content-Type': 'application/json',
    Terminal: 'app',
    ClientId: clientId(),
  }
  if (account.token && isOwn(whole.href)) headers.Authorization = `Bearer ${account.token}`
  return {
    url: whole.href,
    method: method.toUpperCase(),
    headers,
    body: post && data ? JSON.stringify(data) : undefined,
    timeout: networkTimeout.request,
  }
}

let noticed = false
/** One notice at a time, then the login. */
export async function sessionEnded(reason: string) {
  if (noticed) return
  noticed = true
  const { token } = account
  await alert('提示', reason)
  noticed = false
  if (token === account.token) await outLogin()
}

/** Says what went wrong. */
export const ajaxFail = ({ message }: Failure) => toast(message)

/**
 * The answer's body. A failure is shown once, then rejects as a `Failure`, which need not be caught; `quiet` leaves the
 * showing to the caller. The end of a session is told in either case.
 */
export async function ajaxawait<Answer = unknown>(options: RequestOptions): Promise<Answer> {
  const { token } = account
  const done = options.isload ? wait(options.isload === true ? undefined : options.isload) : undefined
  const response = await send(ajaxopt(options)).finally(done)
  if (response.statusCode === 200) return withNumericCodes(response.data) as Answer
  const failure = new Failure(response)
  if (!failure.login) {
    if (!options.quiet) ajaxFail(failure)
  } else if (token === account.token) void sessionEnded(failure.login)
  throw failure
}

/** A GET whose failure the caller shows, as `useRecord` and the lists do. */
export const getQuietly = <Answer = unknown>(url: string, data?: object) =>
  ajaxawait<Answer>({ url, method: 'get', data, quiet: true })

/** Awaits a quiet answer that no page shows: if it fails, a toast says so. */
export async function aloud<Answer>(quiet: Promise<Answer>) {
  try {
    return await quiet
  } catch (problem) {
    const failure = asFailure(problem)
    if (!failure.login) ajaxFail(failure)
    failure.unseen = false
    throw failure
  }
}

/** For a record that was deleted, the service may answer 200 with nothing. */
export const noRecord = () => Failure.of('数据不存在或已被删除')

/** Some calls answer the record itself, others put it under `data`. No record is a failure. */
export function unwrap<T extends object>(answer: T | { data: T | null } | null | undefined): T {
  if (!answer || typeof answer !== 'object') throw noRecord()
  if (!('data' in answer)) return answer
  if (answer.data === null && !('id' in answer)) throw noRecord()
  return (answer.data && typeof answer.data === 'object' ? answer.data : answer) as T
}

/** One record by a quiet GET, whether or not the service puts it under `data`. */
export const getRecord = async <T extends object>(url: string, data?: object) => unwrap(await getQuietly<T>(url, data))
