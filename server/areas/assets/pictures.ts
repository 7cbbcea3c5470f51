/**
 * Draws simple pictures of asset models as SVG text, out of nothing but rounded rectangles. Each
 * drawing is a list of boxes on a canvas of 100 by 100, and modelPicture lays them over a
 * background and wraps them in an svg element.
 */
const box = (x: number, y: number, width: number, height: number, fill: string, round = 2) =>
  `<rect x="${x}" y="${y}" width="${width}" height="${height}" rx="${round}" fill="${fill}"/>`
const [dark, light, screen] = ['#3d4450', '#b9c0ca', '#6fc3e8']

/**
 * Later boxes cover earlier ones, so a screen has to follow its case. A corner radius of half the
 * side makes a circle: the projector's lens is 20 wide with radius 10. Each key is also a valid
 * Drawing, and masterData uses it as a file name.
 */
const drawings = {
  laptop: [box(22, 26, 56, 38, dark), box(26, 30, 48, 30, screen, 1), box(14, 66, 72, 7, light, 3)],
  monitor: [
    box(16, 22, 68, 44, dark),
    box(19, 25, 62, 36, screen, 1),
    box(46, 66, 8, 9, dark),
    box(34, 74, 32, 4, dark),
  ],
  printer: [
    box(32, 20, 36, 20, '#fff'),
    box(18, 38, 64, 30, dark, 5),
    box(30, 56, 40, 24, '#fff'),
    box(70, 44, 6, 4, screen),
  ],
  projector: [
    box(16, 38, 68, 28, light, 6),
    box(54, 42, 20, 20, dark, 10),
    box(60, 48, 8, 8, screen, 4),
    box(24, 46, 20, 4, dark),
  ],
  chair: [
    box(34, 16, 32, 36, dark, 8),
    box(28, 54, 44, 9, dark, 4),
    box(47, 63, 6, 15, light),
    box(32, 77, 36, 5, light),
  ],
}
export type Drawing = keyof typeof drawings

/** A drawn picture for a model that nobody has photographed. */
export const modelPicture = (drawing: Drawing) =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 100 100">${box(0, 0, 100, 100, '#e9eef4', 0)}${drawings[drawing].join('')}</svg>`
