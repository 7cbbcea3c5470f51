import { onPhone, system } from './device'
import { told } from './told'

export interface Wifi {
  /** The network's name. */
  name: string
  /** The address of the access point, in capitals. Empty without Wi-Fi, or without permission to read it. */
  mac: string
}

/** On Android, only an app that may know the position may know the access point. */
async function fromAndroid(options: { accessPoint: boolean; ask: boolean }): Promise<Wifi> {
  const { name, mac } = await (await import('./phone/phonePlugin')).phone.wifi(options)
  return { name: name.replaceAll('"', ''), mac: mac.toUpperCase() }
}

const zeros = '00:00:00:00:00:00'

/**
 * The access point that the phone is connected to, or with `accessPoint: false` the phone's own address. Only Android
 * tells them; everything else gives zeros. With `ask: false` the user is not asked for permission.
 */
export async function getMac({ accessPoint = true, ask = true } = {}): Promise<Wifi> {
  if (onPhone && system === 'android') return fromAndroid({ accessPoint, ask })
  return told()?.wifi ?? { name: '', mac: zeros }
}

/** The access point, to compare it with those of the company. Undefined if it isn't known. */
export async function findAccessPoint({ ask = true } = {}) {
  const wifi = await getMac({ ask })
  return wifi.mac && wifi.mac !== zeros ? wifi : undefined
}
