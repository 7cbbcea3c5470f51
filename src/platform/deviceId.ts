import { onPhone, randomId } from './device'
import { secrets } from './secrets'
import { told } from './told'

/** Android's own id outlives an installation. That of iOS doesn't, but a copy in the keychain does. */
async function findId() {
  const { deviceId } = told() ?? {}
  if (deviceId !== undefined) return deviceId
  const kept = await secrets.get<{ id: string }>('device')
  if (kept?.id) return kept.id
  const id = onPhone ? (await (await import('@capacitor/device')).Device.getId()).identifier : randomId()
  if (id) await secrets.set('device', { id })
  return id
}

/** Tells this phone from others. Rejects when the phone keeps it to itself. */
export async function deviceId() {
  const id = await findId()
  if (!id) throw new Error('no device id')
  return id
}
