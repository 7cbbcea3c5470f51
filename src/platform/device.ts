import { told } from './told'

interface Shell {
  isNativePlatform(): boolean
  getPlatform(): 'android' | 'ios' | 'web'
}
const shell = (globalThis as { Capacitor?: Shell }).Capacitor

/** Whether this is the installed phone app, and not a browser. */
export const onPhone = !!shell?.isNativePlatform()
export const system = onPhone ? shell!.getPlatform() : (told()?.system ?? 'web')

/** The user has switched off animations in the system's settings. */
export const reducedMotion = !!globalThis.matchMedia?.('(prefers-reduced-motion: reduce)').matches

export const randomId = () =>
  Array.from(crypto.getRandomValues(new Uint8Array(16)), (n) => n.toString(16).padStart(2, '0')).join('')
