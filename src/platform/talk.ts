import { noted } from './told'

/** The phone's own screens for a call, a text and a mail open with what is given; the user sends. */
function open(address: string) {
  if (!noted('talk', address)) location.href = address
}
const digits = (number: string) => number.replace(/[^\d+*#,]/g, '')

export const call = (number: string) => open(`tel:${encodeURIComponent(digits(number))}`)
export const sms = (number = '', text = '') =>
  open(`sms:${digits(number)}${text && `?&body=${encodeURIComponent(text)}`}`)
export const mail = (address: string) => open(`mailto:${encodeURIComponent(address)}`)
