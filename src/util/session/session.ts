import { fallBehind } from '@/platform/pushLine'
import { account, keepAccount, ownership, type SessionInfo } from './account'
import { keepDirectory, keepFaces, type FaceEntry, type StaffDirectory } from '@/util/people/directory'
import { ajaxawait, ajaxFail, Failure, getQuietly, sessionEnded } from '@/util/request'

let lastSetUp: Promise<unknown> = Promise.resolve()

/**
 * Begins a session: keeps its record, then reads the portraits and the directory of its enterprise. Rejects if one of
 * these can't be read, but the user is signed in all the same. Two calls for the same user and enterprise run one after
 * the other.
 */
export function setLogin(record: SessionInfo, { quiet = false } = {}) {
  if (!record?.token) {
    // status 200, but no session: it may be the error of a gateway
    const failure = new Failure({ statusCode: 200, errMsg: '' })
    ajaxFail(failure)
    return Promise.reject(failure)
  }
  /** Undefined if the user signs out meanwhile, or changes to another session. */
  async function ask<Answer>(url: string) {
    const stands = () => account.token === record.token
    try {
      return stands() ? await ajaxawait<Answer>({ url, method: 'get', quiet }) : undefined
    } catch (problem) {
      if (stands()) throw problem
    }
  }
  const isMine = ownership()
  const kept = keepAccount(record)
  // what is still read for another user or enterprise is rejected anyhow
  const setUp = Promise.all([kept, isMine() && lastSetUp]).then(async () => {
    const faces = await ask<FaceEntry[]>('/api/common/departmentstaff/face')
    if (faces) keepFaces(faces)
    const people = await ask<StaffDirectory>('/api/common/DepartmentStaff')
    if (people) keepDirectory(people)
  })
  lastSetUp = setUp.catch(() => {})
  return setUp
}

/** The session as the service knows it now. Undefined if there is none, or the user has signed in anew meanwhile. */
async function askSession() {
  const { token } = account
  if (!token) return
  const record = await getQuietly<SessionInfo & { login?: string }>('/api/reload?gettoken=true')
  if (token !== account.token) return
  if (record?.login) {
    void sessionEnded(record.login)
    throw new Failure({ statusCode: 503, data: { message: record }, errMsg: '' })
  }
  if (!record?.token) throw new Failure({ errMsg: '' }) // the answer isn't the service's
  return record
}

/**
 * Reads the session anew, with the portraits and the directory: rights, names and so on may have changed. It shows no
 * failure, and what can't be read stays as it was.
 */
export async function reload() {
  const record = await askSession()
  if (record) await setLogin(record, { quiet: true })
}
/**
 * The same after somebody was added or changed. If it fails, it is done again as soon as the service can be reached. What
 * the page shows next is asked for first: the service may end the old token when it gives a new one.
 */
export const renewDirectory = () => void reload().catch(fallBehind)

/** For a start of the app, which doesn't wait for portraits and directory. Only here any refusal ends the session. */
export async function resumeSession() {
  const { token } = account
  try {
    const record = await askSession()
    if (record) void setLogin(record, { quiet: true }).catch(fallBehind)
  } catch (problem) {
    const { refused, statusCode, message } = problem as Failure
    if (token === account.token && (refused || statusCode === 401 || statusCode === 403)) await sessionEnded(message)
    throw problem
  }
}
