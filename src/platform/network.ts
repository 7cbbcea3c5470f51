import { told } from './told'

export type NetworkType = 'wifi' | 'ethernet' | '2g' | '3g' | '4g' | '5g' | 'cellular' | 'unknown' | 'none'

interface Connection extends EventTarget {
  type?: string
}
const connection = (globalThis.navigator as (Navigator & { connection?: Connection }) | undefined)?.connection
const known: NetworkType[] = ['wifi', 'ethernet', 'cellular', 'none']

export async function networkType(): Promise<NetworkType> {
  if (!navigator.onLine) return 'none'
  return told()?.network ?? known.find((type) => type === connection?.type) ?? 'unknown'
}

/** Runs with each change until the returned function is called. */
export function onNetworkChange(run: (type: NetworkType) => unknown) {
  const changed = async () => run(await networkType())
  const sources = [
    [globalThis, 'online'],
    [globalThis, 'offline'],
    [connection, 'change'],
  ] as const
  for (const [source, event] of sources) source?.addEventListener(event, changed)
  return () => {
    for (const [source, event] of sources) source?.removeEventListener(event, changed)
  }
}
