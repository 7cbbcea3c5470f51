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

const plugin = () => import('@aparajita/capacitor-secure-storage')
/** A phone that can't keep a secret must still let the user work: the secret then ends with the app. */
async function orWarn<T>(run: () => Promise<T>) {
  try {
    return await run()
  } catch (problem) {
    console.warn('No protected storage', problem)
  }
}
const protectedByPhone: Secrets = {
  async get<T>(key: string) {
    const open = storage.get<T>(key)
    if (open === undefined)
      return orWarn(async () => ((await (await plugin()).SecureStorage.get(key, false)) as T) ?? undefined)
    // left by a version that knew no protected storage
    await protectedByPhone.set(key, open)
    storage.remove(key)
    return open
  },
  async set(key, value) {
    await orWarn(async () => (await plugin()).SecureStorage.set(key, value as Record<string, unknown>, false))
  },
  async remove(key) {
    await orWarn(async () => (await plugin()).SecureStorage.remove(key))
  },
}
export const secrets = onPhone ? protectedByPhone : inBrowser
