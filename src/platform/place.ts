import { fromChineseMap, toChineseMap, type Position } from './coordinates'
import { onPhone, system } from './device'
import { told } from './told'

export type { Position }

/** The user hasn't allowed it, the phone's location service is switched off, or no position was found in time. */
export type NoPositionReason = 'refused' | 'off' | 'unknown'
export class NoPosition extends Error {
  constructor(readonly reason: NoPositionReason) {
    super(`no position: ${reason}`)
  }
}

const patience = { timeout: 20_000, maximumAge: 3000, enableHighAccuracy: true }
const plugin = () => import('./phone/phonePlugin')

/** Whether the app may know the position. Doesn't ask the user. */
async function access(): Promise<'granted' | 'prompt' | 'refused' | 'off'> {
  if (onPhone) return (await (await plugin()).phone.placeAccess()).access
  // Safari before 16 can't tell
  const { state } = (await navigator.permissions?.query({ name: 'geolocation' })) ?? { state: 'prompt' }
  return state === 'denied' ? 'refused' : state
}

/**
 * The plugin finds the position only on iOS, where the web view would ask the user a second time. On Android it needs
 * services that many phones in China lack.
 */
async function locate(): Promise<{ coords: Position }> {
  if (onPhone && system === 'ios') return locateOnIos()
  return new Promise((found, failed) => navigator.geolocation.getCurrentPosition(found, failed, patience))
}

/** After a failure the plugin finds no further position until it is told to end a watch, even if there is none. */
async function locateOnIos() {
  const { Geolocation } = await import('@capacitor/geolocation')
  try {
    return await Geolocation.getCurrentPosition(patience)
  } catch (problem) {
    await Geolocation.clearWatch({ id: '' })
    throw problem
  }
}

/** The system's own time-out doesn't run while it asks the user, and some phones never answer. */
async function locateInTime() {
  let clock: ReturnType<typeof setTimeout> | undefined
  const tooLate = new Promise<never>((_, late) => (clock = setTimeout(late, patience.timeout + 5000)))
  try {
    const { longitude, latitude } = (await Promise.race([locate(), tooLate])).coords
    return toChineseMap({ longitude, latitude })
  } catch {
    const now = await access()
    throw new NoPosition(now === 'granted' ? 'unknown' : now === 'off' ? 'off' : 'refused')
  } finally {
    clearTimeout(clock)
  }
}

let underWay: Promise<Position> | undefined
/**
 * Where the phone is, on Chinese maps ("gcj02"), as the service wants it. Rejects with a `NoPosition`. With `ask: false`
 * the user is not asked for permission. Several calls at the same time share one request.
 */
export async function findPosition({ ask = true } = {}): Promise<Position> {
  const phone = told()
  if (phone?.place) return { longitude: phone.place.longitude, latitude: phone.place.latitude }
  if (phone) throw new NoPosition(phone.noPlace ?? 'unknown')
  const now = await access()
  if (now === 'off') throw new NoPosition('off')
  if (now === 'refused' || (now === 'prompt' && !ask)) throw new NoPosition('refused')
  return (underWay ??= locateInTime().finally(() => (underWay = undefined)))
}

/** The address at this position. If the phone knows none, the position itself as text. */
export async function addressOf(position: Position): Promise<string> {
  const address = onPhone ? await lookUp(position).catch(() => '') : told()?.place?.address
  return address || `${position.latitude.toFixed(5)}, ${position.longitude.toFixed(5)}`
}
async function lookUp(position: Position) {
  const { parts } = await (await plugin()).phone.address(fromChineseMap(position))
  // a city that is also a province, such as Shanghai, comes twice
  return [...new Set(parts)].join('')
}
