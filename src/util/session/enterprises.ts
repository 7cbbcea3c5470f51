import { livePages, relaunch, usePage } from '@/platform/pages'
import { clientId } from '@/platform/push'
import { ajaxawait, getQuietly } from '@/util/request'
import { account, type SessionInfo } from './account'
import { setLogin } from './session'

export interface Enterprise {
  id: number
  name: string
  active: boolean
}
/** The other enterprises that the user belongs to. */
export async function readOtherEnterprises() {
  const { rows } = await getQuietly<{ rows: Enterprise[] | null }>('/api/CurrentStaff/Enterprise')
  return (rows ?? []).filter(({ id, active }) => active && id !== account.enterpriseid)
}

/** If this rejects after the service has answered, the user is in the new enterprise all the same. */
export async function changeEnterprise(id: number) {
  const data = { id, GetToken: true, clientid: clientId() }
  await setLogin(await ajaxawait<SessionInfo>({ url: '/api/CurrentStaff/Change', method: 'get', data }))
}

/**
 * `enterAnew()` closes all pages and starts again from the first one, unless a change in another tab has closed this page
 * already.
 */
export function useEnterAnew() {
  const page = usePage()
  return async () => {
    if (livePages.value.includes(page)) await relaunch('/pages/main/main')
  }
}
