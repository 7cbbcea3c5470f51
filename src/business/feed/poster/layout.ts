export interface PosterTexts {
  /** The heading. */
  name: string
  detail: string
  time: string
}
interface Line {
  text: string
  x: number
  /** The text's baseline, in px. */
  y: number
  size: number
  colour: string
}
type Measure = (text: string, size: number) => number

export const panelTop = 70
const leastPanel = 330

/** A character with the closing marks after it, which may not begin a line. A long row of them may be parted. */
const signs = /.[\p{Pe}\p{Pf}，、。．；：？！…％,.;:?!%]{0,9}/gu

function wrap(text: string, fits: (line: string) => boolean) {
  return text.split(/\r\n|\r|\n/).flatMap((paragraph) => {
    const lines = ['']
    for (const sign of paragraph.match(signs) ?? []) {
      const last = lines.length - 1
      if (!lines[last] || fits(lines[last] + sign)) lines[last] += sign
      else lines.push(sign)
    }
    return lines
  })
}

/** Places the lines of a poster, and says how large the poster is. */
export function layOut({ name, detail, time }: PosterTexts, site: string, windowWidth: number, measure: Measure) {
  const lines: Line[] = []
  /** Adds a text, and gives the position of its end. */
  function block(text: string, top: number, { x = 30, size = 14, colour = '#666666', lineHeight = 20 } = {}) {
    const wrapped = wrap(text, (line) => measure(line, size) <= windowWidth - 2 * x - 35)
    for (const [i, line] of wrapped.entries())
      lines.push({ text: line, x, y: top + lineHeight * (i + 1), size, colour })
    return top + lineHeight * wrapped.length
  }
  const timeEnd = block(time, 71, { x: 45, lineHeight: 25 })
  const nameEnd = block(name, timeEnd + 10, { size: 16, colour: '#000000' })
  const textEnd = block(detail, nameEnd + 5)

  const needed = textEnd + 14
  const panelHeight = Math.max(needed, leastPanel)
  const siteEnd = block(site, needed < leastPanel ? leastPanel + 10 : textEnd + 30, { size: 12 })
  block('一体化办公管理云平台', siteEnd, { size: 12 })
  return { lines, panelHeight, width: windowWidth - 30, height: panelTop + panelHeight + 15 }
}
