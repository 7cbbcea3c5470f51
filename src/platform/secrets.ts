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

const safe = async () => ({ store: (await import('@aparajita/capacitor-secure-storage')).SecureStorage })
const protectedByPhone: Secrets = {
  async get<T>(key: string) {
    const { store } = await safe()
    const open = storage.get<T>(key)
    if (open !== undefined) {
      // left by a version that knew no protected storage
      await protectedByPhone.set(key, open)
      storage.remove(key)
      return open
    }
    try {
      return ((await store.get(key, false)) as T) ?? undefined
    } catch (problem) {
      console.warn(`${key} can't be read any more`, problem)
      return undefined
    }
  },
  set: async (key, value) => (await safe()).store.set(key, value as Record<string, unknown>, false),
  remove: async (key) => void (await (await safe()).store.remove(key)),
}
export const secrets = onPhone ? protectedByPhone : inBrowser
