import { deviceId } from '@/platform/deviceId'
import { ajaxawait, Failure, getQuietly, unwrap } from '@/util/request'
import type { ClockShift } from '../shifts'
import type { SignFacts } from './whereabouts'

/** A sign is made with the access point if there is one, otherwise with the position. */
export const byWifi = ({ mac }: SignFacts) => !!mac

/** Does the service count this as one of the user's places? The caller shows what fails. */
export async function isAtWork(facts: SignFacts) {
  type Answer = boolean | { data?: boolean } | null
  const answer = byWifi(facts)
    ? await getQuietly<Answer>('/api/hr/my/clockin/CheckWIFI', { mac: facts.mac })
    : await getQuietly<Answer>('/api/hr/my/clockin/CheckGPS', { lat: facts.latitude, lng: facts.longitude })
  return (typeof answer === 'object' ? answer?.data : answer) === true
}

export interface WantedSign {
  /** The shift. */
  Id: number
  /** In, not out. */
  IsSign: boolean
}
const signRequest = ({ IsSign, Id }: WantedSign, facts: SignFacts, UUID: string) => ({
  IsSign,
  Id,
  IP: '',
  ...(byWifi(facts)
    ? { MAC: facts.mac, Lat: 0, Lng: 0, Address: `${facts.wifi}/${facts.address}` }
    : { MAC: '', Lat: facts.latitude, Lng: facts.longitude, Address: facts.address }),
  UUID,
})

/** Gives the shift's new state. The caller shows a failure. */
export async function sendSign(sign: WantedSign, facts: SignFacts) {
  const UUID = await deviceId().catch(() => Promise.reject(Failure.of('UUID获取失败')))
  const data = signRequest(sign, facts, UUID)
  return unwrap(
    (await ajaxawait<Partial<ClockShift> | null>({ url: '/api/hr/my/clockin/WAPSign', data, quiet: true })) ?? {},
  )
}
