import { encode } from 'uqr'
import { appname } from '@/app.config'
import { siteUrl } from '@/util/request'
import { layOut, panelTop, type PosterTexts } from './layout'

type Pen = CanvasRenderingContext2D
const font = (size: number) => `normal normal ${size}px sans-serif`

function drawClock(pen: Pen, x: number, y: number) {
  pen.strokeStyle = '#666666'
  pen.beginPath()
  pen.arc(x, y, 6, 0, 2 * Math.PI)
  pen.moveTo(x, y - 3.5)
  pen.lineTo(x, y)
  pen.lineTo(x + 2.5, y + 2)
  pen.stroke()
}

function drawCode(pen: Pen, left: number, top: number, side: number) {
  const { data, size } = encode(siteUrl, { border: 0 })
  const unit = side / size
  // one path for all squares: if they were filled one by one, there would be fine lines between them
  pen.beginPath()
  for (const [y, row] of data.entries())
    for (const [x, dark] of row.entries()) if (dark) pen.rect(left + x * unit, top + y * unit, unit, unit)
  pen.fillStyle = '#000000'
  pen.fill()
}

/** How many pixels are drawn for one on the screen: three, or as many as phones allow for a canvas of this size. */
const scaleFor = (width: number, height: number) => Math.min(3, 16_000 / height, Math.sqrt(16e6 / (width * height)))

export function drawPoster(canvas: HTMLCanvasElement, texts: PosterTexts, windowWidth: number) {
  const pen = canvas.getContext('2d')!
  const { width, height, panelHeight, lines } = layOut(texts, appname, windowWidth, (text, size) => {
    pen.font = font(size)
    return pen.measureText(text).width
  })
  const scale = scaleFor(width, height)
  canvas.width = width * scale
  canvas.height = height * scale
  pen.scale(scale, scale)

  const ground = pen.createLinearGradient(0, 0, width, height)
  ground.addColorStop(0, '#28c0c6')
  ground.addColorStop(1, '#0f8f9e')
  pen.fillStyle = ground
  pen.fillRect(0, 0, width, height)

  pen.fillStyle = '#ffffff'
  pen.fillRect(15, panelTop, width - 30, panelHeight)
  pen.font = 'normal 600 24px sans-serif'
  pen.textAlign = 'right'
  pen.fillText(appname, width - 15, 48, width - 30)
  pen.textAlign = 'left'

  drawClock(pen, 36, 91)
  for (const { text, x, y, size, colour } of lines) {
    pen.font = font(size)
    pen.fillStyle = colour
    pen.fillText(text, x, y)
  }
  drawCode(pen, width - 95, height - 95, 70)
}
