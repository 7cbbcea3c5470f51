export const toInt = (value: unknown) => parseInt(String(value), 10) || 0

const round = (value: number) => Math.round(value * 100) / 100
export const toFloat = (value: unknown) => round(parseFloat(String(value)) || 0)

/** Reads a money text with its signs and separators. */
export const rmoney = (money: unknown) =>
  typeof money === 'number' ? round(money) : toFloat(String(money ?? '').replace(/[^\d.-]/g, ''))

/** Exact to the cent, whatever binary fractions the amounts are. */
export const sumMoney = (amounts: unknown[]) =>
  amounts.reduce<number>((cents, amount) => cents + Math.round(toFloat(amount) * 100), 0) / 100
