import { uri } from './uri'
import { noted } from './told'

/** Opens the phone's own screen for a call, a text message or a mail. The user sends it there. */
function open(address: string) {
  if (!noted('talk', address)) location.href = address
}
/** Numbers were typed by hand, perhaps in full-width digits. A comma before an extension makes the phone pause. */
const digits = (number: string) =>
  number
    .normalize('NFKC')
    .replace(/(\d\D*?)(转|分机|ext|x)/i, '$1,')
    .replace(/[^\d+*#,]/g, '')
    .replaceAll('#', '%23')

export const call = (number: string) => open(`tel:${digits(number)}`)
export const sms = (number = '', text = '') => open(`sms:${digits(number)}${text && uri`?&body=${text}`}`)
export const mail = (address: string) => open(`mailto:${encodeURIComponent(address.trim()).replace('%40', '@')}`)
