import { onPhone, system } from './device'
import { told } from './told'

export interface Wifi {
  /** The network's name. */
  name: string
  /** The access point's address in capitals; empty when the phone is on no Wi-Fi or may not say. */
  mac: string
}

/** Android counts the access point as a place, and tells it only to an app that may know the position. */
async function fromAndroid(options: { accessPoint: boolean; ask: boolean }): Promise<Wifi> {
  const { name, mac } = await (await import('./phonePlugin')).phone.wifi(options)
  return { name: name.replaceAll('"', ''), mac: mac.toUpperCase() }
}

const zeros = '00:00:00:00:00:00'

/**
 * The access point that the phone is connected to, or with `accessPoint: false` the phone's own address. Only Android
 * tells them; the others answer with zeros. With `ask: false` the user is never asked for permission.
 */
export async function getMac({ accessPoint = true, ask = true } = {}): Promise<Wifi> {
  if (onPhone && system === 'android') return fromAndroid({ accessPoint, ask })
  return told()?.wifi ?? { name: '', mac: zeros }
}

/** The access point to compare with those of the company; undefined when there is none to go by. */
export async function findAccessPoint({ ask = true } = {}) {
  const wifi = await getMac({ ask })
  return wifi.mac && wifi.mac !== zeros ? wifi : undefined
}
