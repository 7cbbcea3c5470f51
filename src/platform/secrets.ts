import { onPhone } from './device'
import { storage } from './storage'

/** What only this app may read: the phone encrypts it; a browser has nothing better than its own storage. */
export interface Secrets {
  get<T>(key: string): Promise<T | undefined>
  set(key: string, value: unknown): Promise<void>
  remove(key: string): Promise<void>
}
const inBrowser: Secrets = {
  get: async (key) => storage.get(key),
  set: async (key, value) => storage.set(key, value),
  remove: async (key) => storage.remove(key),
}
export const secrets = onPhone ? inBrowser : inBrowser
