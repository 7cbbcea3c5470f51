import { networkTimeout } from '@/app.config'
import { alert, cover, toast } from '@/platform/dialogs'
import { diverted, send, type HttpRequest, type ServerResponse } from '@/platform/http'
import { clientId } from '@/platform/push'
import { withNumericCodes } from '@/util/ids'
import { account, outLogin, ownership } from '@/util/session/account'

const withoutSlash = (address: string) => address.replace(/\/+$/, '')
/** The address of the service, and below it that of stored files. By default both are where the app itself comes from. */
export const webUrl = withoutSlash(import.meta.env.VITE_WEB_URL || location.origin)
export const filehost = `${withoutSlash(import.meta.env.VITE_FILE_HOST || webUrl)}/`
/** The service's public site. */
export const siteUrl = withoutSlash(import.meta.env.VITE_SITE_URL || webUrl)
/** The maker of the QR codes that are shown. */
export const qrHost = withoutSlash(import.meta.env.VITE_QRCODE_URL || webUrl)

export interface RequestOptions {
  /** A path of the service, or a whole address. */
  url: string
  method?: 'get' | 'post' | 'delete'
  /** The body of a POST, otherwise the query. `undefined` values are left out. */
  data?: object
  /** Covers the window until the answer has come, with this text if there is one. */
  isload?: boolean | string
  /** No message appears if the request fails. The caller shows it, as lists and records do, or `aloud` does it. */
  quiet?: boolean
  /**
   * It stores what the user has entered, or settles something, as a review does. "正在提交..." covers the window meanwhile.
   * If the answer is lost, the user is told that it may have been done, so that it isn't sent twice.
   */
  stores?: boolean
}

/** A request that did not end with status 200. Its message may be shown to the user. */
export class Failure extends Error {
  /** Undefined if no answer came. */
  readonly statusCode?: number
  /** The message is the service's own. */
  readonly refused: boolean
  /** Set if the session that the request belonged to has ended: it says why. */
  readonly login?: string
  /** The user hasn't seen the message yet, because the request itself had succeeded. */
  unseen = false
  /** No answer came from the service, but what was sent may have arrived all the same. */
  mayHaveArrived = false

  /** For an answer that came with status 200, but can't be used. */
  static of = (message: string) =>
    Object.assign(new Failure({ statusCode: 200, errMsg: '' }), { message, unseen: true })

  /** For an answer that comes after the user or the enterprise has changed. */
  static late = () => Object.assign(new Failure({ errMsg: '' }), { login: '账号或企业已切换' })

  /** The service itself hasn't answered. */
  get isLost() {
    return !this.login && (!this.statusCode || this.statusCode === 502 || this.statusCode === 504)
  }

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

/** Makes a failure of any error, so that it can be shown with a retry. */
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

async function leaveSession(reason: string) {
  const { token } = account
  await alert('提示', reason)
  if (token === account.token) await outLogin()
}
let leaving: Promise<void> | undefined
/** Shows the reason, then the login. Several requests may report it at the same time; the user sees it once. */
export const sessionEnded = (reason: string) => (leaving ??= leaveSession(reason).finally(() => (leaving = undefined)))

const storing = '正在提交...'

/** Shows the failure's message. Of a session that has ended, the user is told in another way. */
export const ajaxFail = ({ login, message }: Failure) => {
  if (!login) toast(message)
}

/**
 * Gives the body of the answer. If the request fails, a message appears, and this rejects with a `Failure` that need not
 * be caught. With `quiet` the caller shows the message. An answer that comes after the user or the enterprise has changed
 * is a failure, too, so that nothing more is done with it: the same id means another record there.
 */
export async function ajaxawait<Answer = unknown>(options: RequestOptions): Promise<Answer> {
  const { token } = account
  const isMine = ownership()
  const isOnline = navigator.onLine
  const text = options.isload ?? (options.stores && storing)
  const done = text ? cover(text === true ? undefined : text) : undefined
  const response = await send(ajaxopt(options)).finally(done)
  if (!isMine()) throw Failure.late()
  if (response.statusCode === 200) return withNumericCodes(response.data) as Answer
  const failure = new Failure(response)
  // who has signed out is told only of what he does, such as the login: a page may still read itself
  if (failure.login && token === account.token && (token || !options.quiet)) void sessionEnded(failure.login)
  failure.mayHaveArrived = isOnline && failure.isLost && response.errMsg !== diverted
  if (options.stores && failure.mayHaveArrived) void alert('提示', '没有收到结果，可能已成功，请先核对')
  else if (!options.quiet) ajaxFail(failure)
  throw failure
}

/** A quiet GET request: `useRecord` and the lists show a failure themselves. */
export const getQuietly = <Answer = unknown>(url: string, data?: object) =>
  ajaxawait<Answer>({ url, method: 'get', data, quiet: true })

/** Awaits a quiet request, and shows a toast if it fails. */
export async function aloud<Answer>(quiet: Promise<Answer>) {
  try {
    return await quiet
  } catch (problem) {
    const failure = asFailure(problem)
    ajaxFail(failure)
    failure.unseen = false
    throw failure
  }
}

/** The same for what is read again before something is stored: the cover stays until the storing has its own. */
export function beforeStoring<Answer>(quiet: Promise<Answer>) {
  const done = cover(storing)
  return aloud(quiet).finally(() => setTimeout(done))
}

/** The service may answer 200 without a body for a record that was deleted. */
export const noRecord = () => Failure.of('数据不存在或已被删除')

/** Some calls answer with the record itself, others with `{ data: record }`. Fails if there is no record. */
export function unwrap<T extends object>(answer: T | { data: T | null } | null | undefined): T {
  if (!answer || typeof answer !== 'object') throw noRecord()
  if (!('data' in answer)) return answer
  if (answer.data === null && !('id' in answer)) throw noRecord()
  return (answer.data && typeof answer.data === 'object' ? answer.data : answer) as T
}

/** Reads one record with a quiet GET request. */
export const getRecord = async <T extends object>(url: string, data?: object) => unwrap(await getQuietly<T>(url, data))
