/**
 * Draws simple SVG pictures of goods out of rectangles, paths and circles. The shapes are put
 * together once, when the module loads, and goodsPicture joins those of one drawing over a tinted
 * ground. A shape filled with currentColor takes the colour set on the svg element, so the same
 * drawing can appear in different colours while its fixed fills stay as they are.
 */
const rect = (x: number, y: number, width: number, height: number, fill = 'currentColor', round = 3) =>
  `<rect x="${x}" y="${y}" width="${width}" height="${height}" rx="${round}" fill="${fill}"/>`
const path = (d: string, fill = 'currentColor') => `<path d="${d}" fill="${fill}"/>`
const disc = (x: number, y: number, r: number, fill = 'currentColor') =>
  `<circle cx="${x}" cy="${y}" r="${r}" fill="${fill}"/>`
const [white, dark] = ['#fff', '#39404d']

/**
 * Later shapes cover earlier ones: the tape is a coloured disc, then a white one, then a grey
 * core. Passing undefined keeps the default fill where only the corner radius differs.
 */
const drawings = {
  pen: [path('M70 16l12 12-44 44-12-12z'), path('M26 60l12 12-20 8z', dark), path('M62 24l12 12-4 4-12-12z', white)],
  paper: [rect(30, 16, 46, 60, '#dfe3e8'), rect(24, 22, 46, 62, white), rect(24, 42, 46, 22, undefined, 0)],
  book: [rect(26, 16, 50, 68), rect(26, 16, 8, 68, dark), rect(42, 30, 26, 12, white, 2)],
  folder: [path('M16 26h26l6 8h36v44H16z'), rect(22, 38, 56, 8, white, 1), rect(16, 44, 68, 34)],
  box: [rect(20, 34, 60, 46), rect(16, 24, 68, 14, dark), rect(38, 50, 24, 12, white, 2)],
  tape: [disc(50, 50, 32), disc(50, 50, 19, white), disc(50, 50, 14, '#dfe3e8')],
  stapler: [rect(16, 66, 68, 9, dark), path('M18 42q2-8 10-6l54 16v14H70V58L18 50z')],
  calculator: [
    rect(28, 16, 44, 68, undefined, 6),
    rect(34, 23, 32, 14, white, 2),
    ...[48, 60, 72].flatMap((y) => [38, 50, 62].map((x) => disc(x, y, 3.5, white))),
  ],
  printer: [rect(32, 18, 36, 24, white), rect(16, 36, 68, 32, undefined, 6), rect(32, 56, 36, 26, white)],
  toner: [rect(14, 38, 72, 26, dark, 8), rect(28, 32, 44, 12), rect(22, 52, 56, 5)],
  chair: [
    rect(32, 14, 36, 36, undefined, 10),
    rect(26, 54, 48, 10, undefined, 5),
    path('M48 64h4v14h16v5H32v-5h16z', dark),
  ],
}
export type Drawing = keyof typeof drawings

const colours = [
  ['#3d6fd1', '#e4ecfb'],
  ['#d9574a', '#fbe8e5'],
  ['#2f9c76', '#e0f3ec'],
  ['#e29a2d', '#fcf0dc'],
  ['#6b62c9', '#eae8f9'],
]
/** A drawing in the place of a photo of the goods; `turn` picks its colour. */
export function goodsPicture(drawing: Drawing, turn: number) {
  // The colours repeat after five, so turn 7 takes the third pair. `turn` must be a whole number
  // from 0 up, or there is no pair to unpack.
  const [colour, ground] = colours[turn % colours.length]
  const shapes = rect(0, 0, 100, 100, ground, 0) + drawings[drawing].join('')
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 100 100" color="${colour}">${shapes}</svg>`
}
