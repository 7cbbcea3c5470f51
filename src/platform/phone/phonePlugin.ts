import { registerPlugin } from '@capacitor/core'
import type { Position } from '../coordinates'
import type { Wifi } from '../wifi'

/** The app's own plugin, for what no published one does. Its Java and Swift code is in phone/. */
interface PhonePlugin {
  /** Android */
  wifi(options: { accessPoint: boolean; ask: boolean }): Promise<Wifi>
  /** Whether the app may know the position. Doesn't ask the user. */
  placeAccess(): Promise<{ access: 'granted' | 'prompt' | 'refused' | 'off' }>
  /** The address at a position, from the province down. */
  address(position: Position): Promise<{ parts: string[] }>
  /** Android: whether the app may use the camera. Doesn't ask the user. */
  cameraAllowed(): Promise<{ allowed: boolean }>
  /** Android: whether the keyboard shrinks the page. */
  keyboardResizes(options: { on: boolean }): Promise<void>
  /** Android: asks for access to the phone's folders. Rejects with the code "denied" once it has opened the setting. */
  allowFolders(): Promise<void>
  /** Android */
  memoryCard(): Promise<{ path?: string }>
  /** iOS: the error text that the phone's HTTP client gives in place of an empty JSON answer. */
  emptyJson(): Promise<{ text: string }>
  /** iOS: the home-screen shortcut that has opened the app since the last call. */
  takeShortcut(): Promise<{ type?: string }>
  /** Rejects with the code "denied" if the user doesn't allow it. */
  saveToAlbum(options: { data: string; type: string }): Promise<void>
  /** Opens this app's page in the system's settings. */
  openSettings(): Promise<void>
}
export const phone = registerPlugin<PhonePlugin>('Phone')
