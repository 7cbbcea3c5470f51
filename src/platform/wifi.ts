import { onPhone, system } from './device'
import { told } from './told'

export interface Wifi {
  /** The network's name. */
  name: string
  /** The access point's address in capitals; empty when the phone is on no Wi-Fi or may not say. */
  mac: string
}

/** The access point that the phone is connected to, or with false the phone's own address. Only Android tells them. */
export async function getMac(accessPoint = true): Promise<Wifi> {
  if (!onPhone || system !== 'android') return told()?.wifi ?? { name: '', mac: '00:00:00:00:00:00' }
  const { name, mac } = await (await import('./phonePlugin')).phone.wifi({ accessPoint })
  return { name: name.replaceAll('"', ''), mac: mac.toUpperCase() }
}
