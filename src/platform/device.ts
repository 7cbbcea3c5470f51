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
