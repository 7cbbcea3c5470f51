import { onPhone } from './device'
import { storage } from './storage'

/** Storage that only this app can read. A phone encrypts it. A browser can't, so there it is the usual storage. */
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
/** If the protected storage fails, the user can still work, but must sign in again at the next start. */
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
    // an older version of the app has stored it unprotected
    await protectedByPhone.set(key, open)
    storage.remove(key)
    return open
  },
  async set(key, value) {
    await orWarn(async () => {
      const { KeychainAccess, SecureStorage } = await plugin()
      // an iPhone's backup would carry it to the next phone
      const access = KeychainAccess.afterFirstUnlockThisDeviceOnly
      await SecureStorage.set(key, value as Record<string, unknown>, false, false, access)
    })
  },
  async remove(key) {
    await orWarn(async () => (await plugin()).SecureStorage.remove(key))
  },
}
export const secrets = onPhone ? protectedByPhone : inBrowser
