import { alert } from '@/platform/dialogs'
import { account, keepAccount, outLogin, type SessionInfo } from './account'
import { keepDirectory, keepFaces, type FaceEntry, type StaffDirectory } from './directory'
import { ajaxawait, Failure } from './request'

let lastSetUp: Promise<unknown> = Promise.resolve()

/**
 * Takes a session over: its record at once, then the pictures and the directory that belong to it. Rejects when one of
 * them can't be had; the session stands all the same. One set-up runs after the other.
 */
export function setLogin(record: SessionInfo) {
  const setUp = lastSetUp.then(async () => {
    await keepAccount(record)
    keepFaces(await ajaxawait<FaceEntry[]>({ url: '/api/common/departmentstaff/face', method: 'get' }))
    keepDirectory(await ajaxawait<StaffDirectory>({ url: '/api/common/DepartmentStaff', method: 'get' }))
  })
  lastSetUp = setUp.catch(() => {})
  return setUp
}

/**
 * The session as the service sees it now. Resolves as soon as the record has come. Without an answer the session
 * stays as it is and the failure is the caller's to show; a refusal ends it.
 */
export async function reload() {
  const { token } = account
  let title = '出错了reload1'
  let reason: string
  try {
    const record = await ajaxawait<SessionInfo & { login?: string }>({
      url: '/api/reload?gettoken=true',
      method: 'get',
      quiet: true,
    })
    if (token !== account.token) return // signed out or switched meanwhile
    if (!record.login) return void setLogin(record).catch(() => {})
    title = '出错了reload'
    reason = record.login
  } catch (problem) {
    if (!(problem instanceof Failure) || !problem.refused || problem.login || token !== account.token) throw problem
    reason = problem.message
  }
  void alert(title, reason)
  await outLogin()
  throw new Failure({ statusCode: 503, data: { message: reason }, errMsg: '' })
}
