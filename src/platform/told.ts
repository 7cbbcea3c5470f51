import type { Contact } from './addressBook'
import type { Position } from './coordinates'
import type { FolderEntry } from './folders'
import type { NetworkType } from './network'
import type { NoPositionReason } from './place'
import type { Wifi } from './wifi'

/**
 * A browser can't scan a code, read the Wi-Fi or place a call. A test can play the phone: it sets `window.phone` before
 * the app starts. The app then takes what stands there for what the phone reports. A call, a text message, a share or a
 * restart isn't carried out, but noted in `sent`.
 */
export interface ToldPhone {
  system?: 'android' | 'ios'
  /** Empty if the phone doesn't tell it. */
  deviceId?: string
  network?: NetworkType
  wifi?: Wifi
  /** Undefined if the phone can't find its position. */
  place?: Position & { address: string; accuracy?: number }
  /** Why the phone can't find its position. */
  noPlace?: NoPositionReason
  /** The text of every code that is scanned. */
  scan?: string
  contacts?: Contact[]
  /** What the folders of the phone's storage hold, by path. */
  folders?: Record<string, FolderEntry[]>
  /** The home-screen shortcut that started the app. */
  shortcut?: string
  sent?: [what: string, ...details: unknown[]][]
}

export const told = () => (globalThis as { phone?: ToldPhone }).phone

/** Notes what would have been done. Returns false if nobody plays the phone: then it must really be done. */
export function noted(what: string, ...details: unknown[]) {
  const phone = told()
  if (phone) (phone.sent ??= []).push([what, ...details])
  return !!phone
}
