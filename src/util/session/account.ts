import { shallowReactive } from 'vue'
import { entryPagePath } from '@/app.config'
import { dropQuestions, liftCover } from '@/platform/dialogs'
import { owner } from '@/platform/owner'
import { relaunch, topPage } from '@/platform/pages'
import { secrets } from '@/platform/secrets'
import { ownAddress } from '@/platform/stack/address'
import { storage } from '@/platform/storage'
import { until } from '@/util/until'

export type ModuleCode = 'fs' | 'psi' | 'crm' | 'oa' | 'hr' | 'apv' | 'ballot' | 'fa' | 'cloudstorage'
/** Names lead to further nodes, `value` is the node's own right; an operation is a bare number. */
export interface PermissionNode {
  [name: string]: PermissionNode | number | string | undefined
}
export interface SessionInfo {
  token: string
  /** The staff id in the present enterprise. */
  id: number
  name: string
  /** The number of the enterprise, by which others join it. */
  number: string
  /** The account's id, the same in every enterprise. */
  userid: number
  enterpriseid: number
  enterprisename: string
  departmentname: string
  positionname: string
  face: string
  isadmin: boolean
  /** The user may not edit the own staff record. */
  lockedit: boolean
  module: Partial<Record<ModuleCode, boolean>>
  permission: { sys: PermissionNode; operation: string }
}

/** Who is signed in, and where. Empty while nobody is. */
export const account = shallowReactive({} as SessionInfo)
export const isLogin = () => !!account.token

/** For work that waits: `const isMine = ownership()` tells later whether user and enterprise are still those that began it. */
export function ownership() {
  const { value } = owner
  return () => owner.value === value
}

function take(record: Partial<SessionInfo>) {
  const isMine = ownership()
  for (const key in account) if (!(key in record)) delete account[key as keyof SessionInfo]
  Object.assign(account, record)
  owner.value = isLogin() ? `${account.enterpriseid}-${account.id}` : ''
  if (isMine()) return
  dropQuestions()
  if (isLogin()) ownAddress(owner.value)
}
export async function restoreAccount() {
  // an iPhone keeps secrets when the app is deleted: a first start must not find the last owner's session
  if (!storage.get('launchFlag')) await secrets.remove('StaffData')
  const stored = await secrets.get<SessionInfo>('StaffData')
  take(stored && typeof stored === 'object' ? stored : {})
}
export async function keepAccount(record: SessionInfo) {
  take(record)
  await secrets.set('StaffData', record)
}

/** The tabs of a browser share the session: when one ends it or changes enterprise, the others follow. */
export const followTabs = () =>
  storage.onOtherTab('StaffData', async () => {
    if (!isLogin()) return // whoever signs in or registers here is left alone
    const isMine = ownership()
    await restoreAccount()
    if (isMine()) return
    liftCover()
    await relaunch(`/${entryPagePath}`)
  })

export const reLaunchLogin = () => relaunch('/pages/account/login/login')

export async function outLogin() {
  take({})
  liftCover()
  await secrets.remove('StaffData')
  await reLaunchLogin()
}

/** Resolves once a signed-in user stands on a page behind the entry and the login. */
export const sessionPage = () =>
  until(() => isLogin() && !!topPage.value && !/^pages\/(main\/main|account\/)/.test(topPage.value.route.path))
