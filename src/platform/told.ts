import type { Contact } from './addressBook'
import type { FolderEntry } from './folders'
import type { NetworkType } from './network'
import type { NoPositionReason, Position } from './place'
import type { Wifi } from './wifi'

/**
 * A browser can't scan a code, read the Wi-Fi or place a call. Whoever drives it, a test above all, may set
 * `window.phone` before the app starts: what stands there counts as found out by the phone, and what would have left
 * the app (a call, a text, a share, a restart …) is noted in `sent` and not carried out.
 */
export interface ToldPhone {
  system?: 'android' | 'ios'
  /** Empty: the phone keeps it to itself. */
  deviceId?: string
  network?: NetworkType
  wifi?: Wifi
  /** Missing while the phone is told: the position can't be had. */
  place?: Position & { address: string }
  /** Why not. */
  noPlace?: NoPositionReason
  /** The text of the next codes. */
  scan?: string
  contacts?: Contact[]
  /** What the folders of the phone's storage hold, by path. */
  folders?: Record<string, FolderEntry[]>
  /** The home-screen shortcut that started the app. */
  shortcut?: string
  sent?: [what: string, ...details: unknown[]][]
}

export const told = () => (globalThis as { phone?: ToldPhone }).phone

/** False: nobody plays the phone, so it has to be done in earnest. */
export function noted(what: string, ...details: unknown[]) {
  const phone = told()
  if (phone) (phone.sent ??= []).push([what, ...details])
  return !!phone
}
