import { onPhone } from './device'
import { told } from './told'

export type NetworkType = 'wifi' | 'ethernet' | 'cellular' | 'unknown' | 'none'

interface Connection extends EventTarget {
  type?: string
}
const connection = (globalThis.navigator as (Navigator & { connection?: Connection }) | undefined)?.connection
const known: NetworkType[] = ['wifi', 'ethernet', 'cellular', 'none']

export async function networkType(): Promise<NetworkType> {
  if (onPhone) return (await (await import('@capacitor/network')).Network.getStatus()).connectionType
  if (!navigator.onLine) return 'none'
  return told()?.network ?? known.find((type) => type === connection?.type) ?? 'unknown'
}

const runs = new Set<(type: NetworkType) => unknown>()
let former: NetworkType | undefined
/** Phones also tell each change of the signal's strength. */
function hear(type: NetworkType) {
  if (type === former) return
  former = type
  runs.forEach((run) => run(type))
}
async function listen() {
  // a phone that wakes may tell only "wifi", although it has had no network meanwhile
  document.addEventListener('visibilitychange', () => (former = undefined))
  if (onPhone) {
    const { Network } = await import('@capacitor/network')
    return Network.addListener('networkStatusChange', ({ connectionType }) => hear(connectionType))
  }
  const changed = async () => hear(await networkType())
  addEventListener('online', changed)
  addEventListener('offline', changed)
  connection?.addEventListener('change', changed)
}
let listening: Promise<unknown> | undefined

/** Runs when the phone gets another type of network, or loses it, until the returned function is called. */
export function onNetworkChange(run: (type: NetworkType) => unknown) {
  listening ??= listen()
  runs.add(run)
  return () => void runs.delete(run)
}
