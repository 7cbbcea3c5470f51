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

/** Runs at every change of the network, until the returned function is called. */
export function onNetworkChange(run: (type: NetworkType) => unknown) {
  if (onPhone) {
    const listening = import('@capacitor/network').then(({ Network }) =>
      Network.addListener('networkStatusChange', ({ connectionType }) => run(connectionType)),
    )
    return () => void listening.then((listener) => listener.remove())
  }
  const stop = new AbortController()
  const changed = async () => run(await networkType())
  addEventListener('online', changed, stop)
  addEventListener('offline', changed, stop)
  connection?.addEventListener('change', changed, stop)
  return () => stop.abort()
}
