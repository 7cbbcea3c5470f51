import { storage } from './storage'
import { told } from './told'

interface Shell {
  isNativePlatform(): boolean
  getPlatform(): 'android' | 'ios' | 'web'
}
const shell = (globalThis as { Capacitor?: Shell }).Capacitor

/** Whether the app runs in its phone shell. In a browser the browser's own means serve. */
export const onPhone = !!shell?.isNativePlatform()
export const system = onPhone ? shell!.getPlatform() : (told()?.system ?? 'web')

/** The user wants things to change without moving. */
export const still = !!globalThis.matchMedia?.('(prefers-reduced-motion: reduce)').matches

export const randomId = () =>
  Array.from(crypto.getRandomValues(new Uint8Array(16)), (n) => n.toString(16).padStart(2, '0')).join('')

async function findId() {
  if (onPhone) return (await (await import('@capacitor/device')).Device.getId()).identifier
  const { deviceId } = told() ?? {}
  if (deviceId !== undefined) return deviceId
  const kept = storage.get<string>('deviceId') ?? randomId()
  storage.set('deviceId', kept)
  return kept
}
/** Tells this phone from others. Rejects when the phone keeps it to itself. */
export async function deviceId() {
  const id = await findId()
  if (!id) throw new Error('no device id')
  return id
}
