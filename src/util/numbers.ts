/** Whether the service accepts the text as a number: at most one point, and no separators. */
export const isNumber = (text: string) => /^-?(\d+\.?\d*|\.\d+)$/.test(text)
export const isCount = (text: string) => /^\d+$/.test(text)
export const isMobile = (text: string) => /^1[3-9]\d{9}$/.test(text)

/** Removes the invisible signs that are copied along with a text. Names keep theirs, which may join an emoji. */
const visible = (text: string) => text.replace(/\p{Cf}/gu, '')

/** The signs of a Chinese keyboard as those that machines read: "１２。5" is "12.5". */
const toPlain = (text: string) =>
  visible(text)
    .replace(/[！-～]/g, (wide) => String.fromCharCode(wide.charCodeAt(0) - 0xfee0))
    .replace(/。/g, '.')

/**
 * Turns a typed text into a number that the service accepts: "１２。5" into "12.5", "1,200" into "1200". If the meaning
 * isn't clear, the text stays as it is: "12,5" may be 12.5 or 125.
 */
export function tidyNumber(text: string) {
  const plain = toPlain(text).trim()
  const number = /^-?[1-9]\d{0,2}([,\s]\d{3})+(\.\d*)?$/.test(plain) ? plain.replace(/[,\s]/g, '') : plain
  if (!plain) return ''
  return isNumber(number) ? number.replace(/^(-?)0+(?=\d)/, '$1').replace(/\.$/, '') : text
}

/** The same for an amount, which it rounds to the cent. */
export function tidyAmount(text: string) {
  const number = tidyNumber(text)
  return /^-?\d*\.\d{3,}$/.test(number) ? String(amountFor(1, number)) : number
}

/**
 * Removes blanks around a text, and what stands between the digits of a copied mobile number: "138-0013-8000", or
 * "+86 1 (380) 013-8000" as phones set to English write it. Grouped otherwise it is something else, such as a contract.
 */
export function tidyLine(text: string) {
  const local = visible(text).replace('+86', '')
  const mobile = local.replace(/[\s()\p{Dash}]/gu, '')
  const groups = local.match(/\d+/g) ?? []
  const isGrouped = /^(11|3,4,4|1,3,3,4)$/.test(String(groups.map(({ length }) => length)))
  return isMobile(mobile) && isGrouped ? mobile : text.trim()
}

/** The same for a telephone, an account and the like. Their wide digits and signs become plain, but not a Chinese note. */
export const tidyCode = (text: string) => tidyLine(/\p{Script=Han}/u.test(text) ? text : toPlain(text))

export const toInt = (value: unknown) => parseInt(tidyNumber(String(value)), 10) || 0

/** The whole part of a typed count: 2 for "2.5". Never less than 0. */
export const wholePart = (count: string | number) => Math.max(0, toInt(count))

const round = (value: number) => Math.round(value * 100) / 100

/** The number that a text stands for. 0 if it isn't one as a whole, such as "12,5". */
export function toNumber(value: unknown) {
  if (typeof value === 'number') return value || 0
  const text = tidyNumber(String(value))
  return isNumber(text) ? Number(text) : 0
}
/** The same, rounded to the cent. For amounts, but not for prices: a screw may cost 0.035. */
export const toFloat = (value: unknown) => round(toNumber(value))

/**
 * Count times price, rounded to the cent. Half a cent is rounded up: 3 × 8.165 is 24.5. The computer's binary fractions
 * make it a little less, which `toPrecision` corrects.
 */
export const amountFor = (count: unknown, price: unknown) =>
  Math.round(Number((toNumber(count) * toNumber(price) * 100).toPrecision(15))) / 100

/** The amount in a text that may also contain a currency sign and separators. */
export const rmoney = (money: unknown) =>
  toFloat(typeof money === 'number' ? money : String(money ?? '').replace(/[^\d.-]/g, ''))

/** Adds amounts in whole cents, so that the sum is exact. */
export const sumMoney = (amounts: unknown[]) =>
  amounts.reduce<number>((cents, amount) => cents + Math.round(toFloat(amount) * 100), 0) / 100
