import { registerPlugin } from '@capacitor/core'
import type { Position } from './coordinates'
import type { Wifi } from './wifi'

/** What no published plugin does. Its other half, one a system, lies in phone/. */
interface PhonePlugin {
  /** Android */
  wifi(options: { accessPoint: boolean; ask: boolean }): Promise<Wifi>
  /** Whether the app may know the position. Never asks the user. */
  placeAccess(): Promise<{ access: 'granted' | 'prompt' | 'refused' | 'off' }>
  /** The address at a position, from the province down. */
  address(position: Position): Promise<{ parts: string[] }>
  /** Android: never asks the user. */
  cameraAllowed(): Promise<{ allowed: boolean }>
  /** Android: whether the keyboard shrinks the page. */
  keyboardResizes(options: { on: boolean }): Promise<void>
  /** Android: rejects with the code "denied" after leading the user to the setting that allows it. */
  allowFolders(): Promise<void>
  /** Android */
  memoryCard(): Promise<{ path?: string }>
  /** iOS: what the shell's HTTP client hands over for an empty JSON answer. It is its parser's complaint. */
  emptyJson(): Promise<{ text: string }>
  /** iOS: the home-screen shortcut that opened the app since the last question. */
  takeShortcut(): Promise<{ type?: string }>
  /** Rejects with the code "denied" when the user doesn't allow it. */
  saveToAlbum(options: { data: string; type: string }): Promise<void>
  /** The system's settings of this app. */
  openSettings(): Promise<void>
}
export const phone = registerPlugin<PhonePlugin>('Phone')
