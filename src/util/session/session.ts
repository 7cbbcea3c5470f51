import { alert } from '@/platform/dialogs'
import { account, keepAccount, outLogin, ownership, type SessionInfo } from './account'
import { keepDirectory, keepFaces, type FaceEntry, type StaffDirectory } from '@/util/people/directory'
import { ajaxawait, ajaxFail, Failure, getQuietly } from '@/util/request'

let lastSetUp: Promise<unknown> = Promise.resolve()

/**
 * Begins a session: keeps its record, then reads the portraits and the directory of its enterprise. Rejects if one of
 * these can't be read, but the user is signed in all the same. Two calls for the same user and enterprise run one after
 * the other.
 */
export function setLogin(record: SessionInfo) {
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
      return stands() ? await ajaxawait<Answer>({ url, method: 'get' }) : undefined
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

const refusesSession = ({ refused, statusCode }: Failure) => refused || statusCode === 401 || statusCode === 403

/**
 * Asks the service for the present session: rights, name and so on may have changed. Resolves when the record has come.
 * If the service refuses, the session ends. If it doesn't answer, the session stays, and the caller shows the failure.
 */
export async function reload() {
  const { token } = account
  let title = '出错了reload1'
  let reason: string
  try {
    const record = await getQuietly<SessionInfo & { login?: string }>('/api/reload?gettoken=true')
    if (token !== account.token) return // the user has signed in anew
    if (!record?.token && !record?.login) throw new Failure({ errMsg: '' }) // the answer isn't the service's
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

/** Reads the directory again after somebody was added or changed. If the service can't be reached, the old one stays. */
export const renewDirectory = () => void reload().catch(() => {})
