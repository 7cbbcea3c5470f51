import { relaunch } from '@/platform/pages'
import { clientId } from '@/platform/push'
import { ajaxawait, getQuietly } from '@/util/request'
import { account, type SessionInfo } from './account'
import { setLogin } from './session'

export interface Enterprise {
  id: number
  name: string
  active: boolean
}
/** The enterprises that the user can change to. */
export async function readOtherEnterprises() {
  const { rows } = await getQuietly<{ rows: Enterprise[] | null }>('/api/CurrentStaff/Enterprise')
  return (rows ?? []).filter(({ id, active }) => active && id !== account.enterpriseid)
}

/** The session is the other enterprise's as soon as the service has answered, also if its set-up then fails. */
export async function changeEnterprise(id: number) {
  const data = { id, GetToken: true, clientid: clientId() }
  await setLogin(await ajaxawait<SessionInfo>({ url: '/api/CurrentStaff/Change', method: 'get', data }))
}

/** Closes every page and starts again from the entry. */
export const enterAnew = () => relaunch('/pages/main/main')
