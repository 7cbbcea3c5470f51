import { alert } from '@/platform/dialogs'
import { account, keepAccount, outLogin, type SessionInfo } from './account'
import { keepDirectory, keepFaces, type FaceEntry, type StaffDirectory } from '@/util/people/directory'
import { ajaxawait, ajaxFail, Failure, getQuietly } from '@/util/request'

let lastSetUp: Promise<unknown> = Promise.resolve()

/**
 * Takes a session over: its record at once, then the pictures and the directory that belong to it. Rejects when one of
 * them can't be had; the session stands all the same. One set-up runs after the other.
 */
export function setLogin(record: SessionInfo) {
  if (!record?.token) {
    // such as a gateway's error that comes with status 200
    const failure = new Failure({ statusCode: 200, errMsg: '' })
    ajaxFail(failure)
    return Promise.reject(failure)
  }
  /** Asks nothing once the user has signed out, or another session has taken over. */
  const ask = async <Answer>(url: string) =>
    account.token === record.token ? ajaxawait<Answer>({ url, method: 'get' }) : undefined
  const isOther = record.enterpriseid !== account.enterpriseid
  const setUp = Promise.all([keepAccount(record), lastSetUp]).then(async () => {
    // the ids of another enterprise's people name somebody else in this one, should its own not come
    if (isOther) {
      keepFaces([])
      keepDirectory(null)
    }
    const faces = await ask<FaceEntry[]>('/api/common/departmentstaff/face')
    if (faces) keepFaces(faces)
    const people = await ask<StaffDirectory>('/api/common/DepartmentStaff')
    if (people) keepDirectory(people)
  })
  lastSetUp = setUp.catch(() => {})
  return setUp
}

const refusesSession = ({ refused, statusCode }: Failure) => refused || statusCode === 401 || statusCode === 403

/**
 * The session as the service sees it now. Resolves as soon as the record has come. Without an answer the session
 * stays as it is and the failure is the caller's to show; a refusal ends it.
 */
export async function reload() {
  const { token } = account
  let title = '出错了reload1'
  let reason: string
  try {
    const record = await getQuietly<SessionInfo & { login?: string }>('/api/reload?gettoken=true')
    if (token !== account.token) return // signed out or switched meanwhile
    if (!record?.token && !record?.login) throw new Failure({ errMsg: '' }) // it wasn't the service that answered
    if (!record.login) return void setLogin(record).catch(() => {})
    title = '出错了reload'
    reason = record.login
  } catch (problem) {
    if (!(problem instanceof Failure) || !refusesSession(problem) || problem.login || token !== account.token)
      throw problem
    reason = problem.message
  }
  void alert(title, reason)
  await outLogin()
  throw new Failure({ statusCode: 503, data: { message: reason }, errMsg: '' })
}

/** After a change among the company's people: pickers and names follow it, unless the service can't be reached. */
export const renewDirectory = () => void reload().catch(() => {})
