/**
 * Turns a text into a QR code drawn as SVG. The text becomes data bytes, checksOf appends the
 * check bytes, and the bits of both are then laid into the grid. A cell of the grid stays
 * undefined until something is drawn on it, and the data goes just into undefined cells, so every
 * fixed pattern must be drawn before the zigzag starts.
 */
const size = 37
const dataBytes = 108
const checkBytes = 26
/** Error correction L, mask 0. */
const format = 0b111011111000100

/** Multiplication in the field that the check bytes are reckoned in. */
function times(a: number, b: number) {
  // Adds shifted copies of a by XOR, one for each set bit of b. When a outgrows eight bits, 0x11d
  // brings it back: times(128, 2) is 256 ^ 285 = 29.
  let product = 0
  for (; b; b >>= 1) {
    if (b & 1) product ^= a
    a = (a << 1) ^ (a & 128 ? 0x11d : 0)
  }
  return product
}
function checksOf(data: number[]) {
  // Multiplies one factor after the other into the polynomial, highest power first: [1] becomes
  // [1, 1] in the first round, and 27 factors stand at the end.
  let generator = [1]
  for (let i = 0, root = 1; i < checkBytes; i++, root = times(root, 2))
    generator = [...generator, 0].map((factor, at) => factor ^ times(generator[at - 1] ?? 0, root))
  const rest = [...data, ...Array<number>(checkBytes).fill(0)]
  // Long division in place. The generator starts with 1, so each step clears the leading byte, and
  // the remainder is left in the last 26.
  for (let i = 0; i < data.length; i++) {
    const lead = rest[i]
    generator.forEach((factor, at) => (rest[i + at] ^= times(factor, lead)))
  }
  return rest.slice(data.length)
}

/** The QR code of a text of up to 106 bytes: always version 5, which has one block and one alignment mark. */
export function qrCode(text: string) {
  const bytes = Buffer.from(text)
  if (bytes.length > dataBytes - 2) throw new RangeError('too long for this QR code')
  const bits = `0100${bytes.length.toString(2).padStart(8, '0')}${[...bytes].map((byte) => byte.toString(2).padStart(8, '0')).join('')}0000`
  const data = bits.match(/.{8}/g)!.map((byte) => parseInt(byte, 2))
  // The difference starts at 2, so 0xec comes first and 0x11 follows in turn.
  while (data.length < dataBytes) data.push((data.length - bytes.length) % 2 ? 0x11 : 0xec)
  const codewords = [...data, ...checksOf(data)]

  const dark: boolean[][] = Array.from({ length: size }, () => [])
  const square = (x: number, y: number, reach: number, isDark: (ring: number) => boolean) => {
    for (let dy = -reach; dy <= reach; dy++)
      for (let dx = -reach; dx <= reach; dx++)
        if (dark[y + dy] && x + dx >= 0 && x + dx < size)
          dark[y + dy][x + dx] = isDark(Math.max(Math.abs(dx), Math.abs(dy)))
  }
  for (let i = 8; i < size - 8; i++) dark[6][i] = dark[i][6] = i % 2 === 0
  for (const [x, y] of [
    [3, 3],
    [size - 4, 3],
    [3, size - 4],
  ])
    square(x, y, 4, (ring) => ring < 2 || ring === 3)
  square(30, 30, 2, (ring) => ring !== 1)
  for (let i = 0; i < 15; i++) {
    const bit = !!((format >> i) & 1)
    dark[i < 6 ? i : i < 8 ? i + 1 : size - 15 + i][8] = bit
    dark[8][i < 8 ? size - 1 - i : i === 8 ? 7 : 14 - i] = bit
  }
  dark[size - 8][8] = true

  // two columns at a time from the right, up and down in turn, past the upright timing line
  let next = 0
  for (let right = size - 1; right > 0; right -= 2) {
    if (right === 6) right = 5
    const up = ((right + 1) & 2) === 0 // 36 goes up
    for (let step = 0; step < size; step++)
      for (const x of [right, right - 1]) {
        const y = up ? size - 1 - step : step
        if (dark[y][x] !== undefined) continue
        const bit = !!((codewords[next >> 3] ?? 0) & (128 >> (next & 7)))
        dark[y][x] = bit !== ((x + y) % 2 === 0)
        next++
      }
  }
  const path = dark.flatMap((row, y) => row.map((on, x) => (on ? `M${x + 4} ${y + 4}h1v1h-1z` : ''))).join('')
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${size + 8} ${size + 8}"><path fill="#fff" d="M0 0h${size + 8}v${size + 8}H0z"/><path d="${path}"/></svg>`
}
