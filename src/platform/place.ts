import { fromChineseMap, toChineseMap, type Position } from './coordinates'
import { onPhone, system } from './device'
import { told } from './told'

/** A position as the phone has found it. */
export interface Place extends Position {
  /** By how many metres it may be wrong. Thousands, if the user lets the app know only roughly where the phone is. */
  accuracy: number
}

/** The user hasn't allowed it, the phone's location service is switched off, or no position was found in time. */
export type NoPositionReason = 'refused' | 'off' | 'unknown'
export class NoPosition extends Error {
  constructor(readonly reason: NoPositionReason) {
    super(`no position: ${reason}`)
  }
}

const patience = { timeout: 20_000, maximumAge: 3000, enableHighAccuracy: true }
const plugin = () => import('./phone/phonePlugin')

const accessOnPhone = async () => (await (await plugin()).phone.placeAccess()).access

/** Browsers inside chat apps can't tell, or say "denied" and find the position all the same: only a yes counts. */
async function isGrantedInBrowser() {
  try {
    return (await navigator.permissions.query({ name: 'geolocation' })).state === 'granted'
  } catch {
    return false
  }
}

/**
 * The plugin finds the position only on iOS, where the web view would ask the user a second time. On Android it needs
 * services that many phones in China lack.
 */
async function locate(): Promise<{ coords: Place }> {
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

/** Of a browser, only the error's code tells a refusal. */
async function reasonOf(problem: unknown): Promise<NoPositionReason> {
  if (!onPhone) return (problem as GeolocationPositionError | undefined)?.code === 1 ? 'refused' : 'unknown'
  const now = await accessOnPhone()
  return now === 'granted' ? 'unknown' : now === 'off' ? 'off' : 'refused'
}

/** The system's own time-out doesn't run while it asks the user, and some phones never answer. */
async function locateInTime() {
  let clock: ReturnType<typeof setTimeout> | undefined
  const tooLate = new Promise<never>((_, late) => (clock = setTimeout(late, patience.timeout + 5000)))
  try {
    const { longitude, latitude, accuracy } = (await Promise.race([locate(), tooLate])).coords
    return { ...toChineseMap({ longitude, latitude }), accuracy }
  } catch (problem) {
    throw new NoPosition(await reasonOf(problem))
  } finally {
    clearTimeout(clock)
  }
}

let underWay: Promise<Place> | undefined
/**
 * Where the phone is, on Chinese maps ("gcj02"), as the service wants it. Rejects with a `NoPosition`. With `ask: false`
 * the user is not asked for permission: a browser that might ask gives undefined. Several calls at the same time share
 * one request.
 */
export async function findPosition({ ask = true } = {}): Promise<Place | undefined> {
  const phone = told()
  if (phone?.place) return { accuracy: 0, ...phone.place }
  if (phone) throw new NoPosition(phone.noPlace ?? 'unknown')
  if (onPhone) {
    const now = await accessOnPhone()
    if (now === 'off') throw new NoPosition('off')
    if (now === 'refused' || (now === 'prompt' && !ask)) throw new NoPosition('refused')
  } else if (!ask && !(await isGrantedInBrowser())) return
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
