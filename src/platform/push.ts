import { storage } from './storage'

const random = () =>
  Array.from(crypto.getRandomValues(new Uint8Array(16)), (n) => n.toString(16).padStart(2, '0')).join('')

let id = storage.get<string>('clientid')
/** Names this phone to the service. Until the push service has given one, the app's own serves, and is kept. */
export function clientId() {
  if (!id) storage.set('clientid', (id = random()))
  return id
}
