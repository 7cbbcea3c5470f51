import { onPhone, randomId } from './device'
import { secrets } from './secrets'
import { told } from './told'

/** Android's id stays the same when the app is installed again. That of iOS changes, so a copy is kept in the keychain. */
async function findId() {
  const { deviceId } = told() ?? {}
  if (deviceId !== undefined) return deviceId
  const kept = await secrets.get<{ id: string }>('device')
  if (kept?.id) return kept.id
  const id = onPhone ? (await (await import('@capacitor/device')).Device.getId()).identifier : randomId()
  if (id) await secrets.set('device', { id })
  return id
}

/** Identifies this phone. Rejects if the phone doesn't tell its id. */
export async function deviceId() {
  const id = await findId()
  if (!id) throw new Error('no device id')
  return id
}
