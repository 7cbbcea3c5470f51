/** With a point, if any, and without separators: what the service takes for a number. */
export const isNumber = (text: string) => /^-?(\d+\.?\d*|\.\d+)$/.test(text)
export const isCount = (text: string) => /^\d+$/.test(text)
export const isMobile = (text: string) => /^1[3-9]\d{9}$/.test(text)

/**
 * A typed text that is plainly meant as a number, as that number: "１２。5" is 12.5, "1,200" is 1200. Any other text
 * stays as it is: "12,5" may be 12.5 or 125.
 */
export function tidyNumber(text: string) {
  const plain = text
    .replace(/[！-～]/g, (wide) => String.fromCharCode(wide.charCodeAt(0) - 0xfee0))
    .replace(/。/g, '.')
    .trim()
  const number = /^-?[1-9]\d{0,2}([,\s]\d{3})+(\.\d*)?$/.test(plain) ? plain.replace(/[,\s]/g, '') : plain
  if (!plain) return ''
  return isNumber(number) ? number.replace(/^(-?)0+(?=\d)/, '$1').replace(/\.$/, '') : text
}

/** A typed amount, to the cent. */
export function tidyAmount(text: string) {
  const number = tidyNumber(text)
  return /^-?\d*\.\d{3,}$/.test(number) ? String(toFloat(number)) : number
}

/** A typed line without blanks around it. A copied mobile number also has some inside, and signs that nobody sees. */
export function tidyLine(text: string) {
  const mobile = text.replace(/[\s\u202a-\u202e]/g, '')
  return isMobile(mobile) ? mobile : text.trim()
}

export const toInt = (value: unknown) => parseInt(tidyNumber(String(value)), 10) || 0

/** Of a typed count: "2.5" is 2, and less than nothing is nothing. */
export const wholePart = (count: string | number) => Math.max(0, toInt(count))

const round = (value: number) => Math.round(value * 100) / 100

/** A text that is no number as a whole, such as "12,5", counts as nothing. */
export function toNumber(value: unknown) {
  if (typeof value === 'number') return value || 0
  const text = tidyNumber(String(value))
  return isNumber(text) ? Number(text) : 0
}
/** The same to the cent: for amounts. A price may be finer, such as 0.035 for a screw. */
export const toFloat = (value: unknown) => round(toNumber(value))

/**
 * What a count comes to at that price, to the cent. Exact halves go up: 3 × 8.165 is 24.5, although binary fractions
 * make it a trace less.
 */
export const amountFor = (count: unknown, price: unknown) =>
  Math.round(Number((toNumber(count) * toNumber(price) * 100).toPrecision(15))) / 100

/** Reads a money text with its signs and separators. */
export const rmoney = (money: unknown) =>
  toFloat(typeof money === 'number' ? money : String(money ?? '').replace(/[^\d.-]/g, ''))

/** Exact to the cent, whatever binary fractions the amounts are. */
export const sumMoney = (amounts: unknown[]) =>
  amounts.reduce<number>((cents, amount) => cents + Math.round(toFloat(amount) * 100), 0) / 100
