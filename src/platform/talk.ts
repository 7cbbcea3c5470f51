import { uri } from './uri'
import { noted } from './told'

/** The phone's own screens for a call, a text and a mail open with what is given; the user sends. */
function open(address: string) {
  if (!noted('talk', address)) location.href = address
}
/** Numbers are typed in by hand, also in wide figures. An extension is dialled after a pause, not as part of the number. */
const digits = (number: string) =>
  number
    .normalize('NFKC')
    .replace(/(\d\D*?)(转|分机|ext|x)/i, '$1,')
    .replace(/[^\d+*#,]/g, '')
    .replaceAll('#', '%23')

export const call = (number: string) => open(`tel:${digits(number)}`)
export const sms = (number = '', text = '') => open(`sms:${digits(number)}${text && uri`?&body=${text}`}`)
export const mail = (address: string) => open(`mailto:${encodeURIComponent(address.trim()).replace('%40', '@')}`)
