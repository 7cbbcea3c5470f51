import { told } from './told'

/** In the "gcj02" system, which Chinese maps and the service use. */
export interface Position {
  longitude: number
  latitude: number
}

/** Rejects when the phone can't find itself, or may not tell. */
export async function findPosition(): Promise<Position> {
  const phone = told()
  if (phone?.place) return { longitude: phone.place.longitude, latitude: phone.place.latitude }
  if (phone) throw new Error('no position')
  const { coords } = await new Promise<GeolocationPosition>((found, failed) =>
    navigator.geolocation.getCurrentPosition(found, failed, { timeout: 20_000, maximumAge: 3000 }),
  )
  return { longitude: coords.longitude, latitude: coords.latitude }
}

/** The address at a position; where nobody knows it, the position itself as text. */
export async function addressOf({ longitude, latitude }: Position): Promise<string> {
  return told()?.place?.address ?? `${latitude.toFixed(5)}, ${longitude.toFixed(5)}`
}
