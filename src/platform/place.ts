import { fromChineseMap, toChineseMap, type Position } from './coordinates'
import { onPhone, system } from './device'
import { told } from './told'

export type { Position }
const patience = { timeout: 20_000, maximumAge: 3000, enableHighAccuracy: true }

/** On iOS the web view asks the user a second time; on Android it alone works without the maker's own services. */
async function ask(): Promise<{ coords: Position }> {
  if (onPhone && system === 'ios')
    return (await import('@capacitor/geolocation')).Geolocation.getCurrentPosition(patience)
  return new Promise((found, failed) => navigator.geolocation.getCurrentPosition(found, failed, patience))
}

/** Where the phone is, as Chinese maps and the service count ("gcj02"). Rejects when it can't or may not say. */
export async function findPosition(): Promise<Position> {
  const phone = told()
  if (phone?.place) return { longitude: phone.place.longitude, latitude: phone.place.latitude }
  if (phone) throw new Error('no position')
  const { longitude, latitude } = (await ask()).coords
  return toChineseMap({ longitude, latitude })
}

/** The address at such a position; where the phone knows none, the position itself as text. */
export async function addressOf(position: Position): Promise<string> {
  const address = onPhone ? await lookUp(position).catch(() => '') : told()?.place?.address
  return address || `${position.latitude.toFixed(5)}, ${position.longitude.toFixed(5)}`
}
async function lookUp(position: Position) {
  const { NativeGeocoder } = await import('@capgo/nativegeocoder')
  const { addresses } = await NativeGeocoder.reverseGeocode({
    ...fromChineseMap(position),
    useLocale: true,
    defaultLocale: 'zh-CN',
    maxResults: 1,
  })
  const { administrativeArea, locality, subLocality, thoroughfare, subThoroughfare, areasOfInterest } = addresses[0]
  const parts = [administrativeArea, locality, subLocality, thoroughfare, subThoroughfare, areasOfInterest?.[0]]
  // a city that is a province of its own comes twice
  return [...new Set(parts)].join('')
}
