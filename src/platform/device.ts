interface Shell {
  isNativePlatform(): boolean
  getPlatform(): 'android' | 'ios' | 'web'
}
const shell = (globalThis as { Capacitor?: Shell }).Capacitor

/** Whether the app runs in its phone shell. In a browser the browser's own means serve. */
export const onPhone = !!shell?.isNativePlatform()
export const system = onPhone ? shell!.getPlatform() : 'web'

/** The user wants things to change without moving. */
export const still = !!globalThis.matchMedia?.('(prefers-reduced-motion: reduce)').matches
