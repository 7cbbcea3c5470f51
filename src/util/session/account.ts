import { shallowReactive, watch } from 'vue'
import { relaunch, topPage } from '@/platform/pages'
import { secrets } from '@/platform/secrets'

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

function take(record: Partial<SessionInfo>) {
  for (const key in account) if (!(key in record)) delete account[key as keyof SessionInfo]
  Object.assign(account, record)
}
export async function restoreAccount() {
  const stored = await secrets.get<SessionInfo>('StaffData')
  if (stored && typeof stored === 'object') take(stored)
}
export async function keepAccount(record: SessionInfo) {
  take(record)
  await secrets.set('StaffData', record)
}

export const reLaunchLogin = () => relaunch('/pages/account/login/login')

export async function outLogin() {
  take({})
  await secrets.remove('StaffData')
  await reLaunchLogin()
}

/** Resolves once a signed-in user stands on a page behind the entry and the login. */
export function sessionPage() {
  const ready = () => isLogin() && !!topPage.value && !/^pages\/(main\/main|account\/)/.test(topPage.value.route.path)
  return new Promise<void>((resolve) => {
    const stop = watch(
      ready,
      (now) => {
        if (!now) return
        resolve()
        queueMicrotask(() => stop())
      },
      { immediate: true },
    )
  })
}
