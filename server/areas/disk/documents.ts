/*
 * Makes file contents from little more than a file name. draw picks a maker by the name's ending
 * and returns an object whose body is built on first reading and kept from then on. The office
 * makers write XML parts and leave the packing to zip, while pdf and png assemble their bytes by
 * hand, with offsets, lengths and checksums that must agree with the content. An ending without a
 * maker gets a short plain text.
 */
import { crc32, deflateSync } from 'node:zlib'
import { zip } from './zip'

export const mimeTypes: Record<string, string> = {
  txt: 'text/plain; charset=utf-8',
  png: 'image/png',
  pdf: 'application/pdf',
  docx: 'application/vnd.openxmlformats-officedocument.wordprocessingml.document',
  xlsx: 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet',
  zip: 'application/zip',
}

const xml = (text: string) => Buffer.from(`<?xml version="1.0" encoding="UTF-8" standalone="yes"?>${text}`)
const plain = (text: string) => text.replace(/[<>&]/g, (sign) => `&#${sign.charCodeAt(0)};`)
const schemas = 'http://schemas.openxmlformats.org'

/** An office file of one main part, and of what that part leads to. */
function office(type: string, main: string, parts: Record<string, string>) {
  // Relationship parts are covered by the Default entry for rels; the others each need an Override
  // with their type. Any part other than main is declared a worksheet, so a new kind of part needs
  // its own case in kindOf.
  const kinds = Object.keys(parts).filter((name) => !name.endsWith('.rels'))
  const kindOf = (name: string) => (name === main ? `${type}.main` : 'spreadsheetml.worksheet')
  return zip(
    Object.entries({
      '[Content_Types].xml': `<Types xmlns="${schemas}/package/2006/content-types"><Default Extension="rels" ContentType="application/vnd.openxmlformats-package.relationships+xml"/>${kinds.map((name) => `<Override PartName="/${name}" ContentType="application/vnd.openxmlformats-officedocument.${kindOf(name)}+xml"/>`).join('')}</Types>`,
      '_rels/.rels': relation('officeDocument', main),
      ...parts,
    }).map(([name, text]) => ({ name, body: xml(text) })),
  )
}
/**
 * Holds a single relationship with the id r1, which the workbook's sheet entry points to.
 */
const relation = (type: string, target: string) =>
  `<Relationships xmlns="${schemas}/package/2006/relationships"><Relationship Id="r1" Type="${schemas}/officeDocument/2006/relationships/${type}" Target="${target}"/></Relationships>`

const docx = (title: string) =>
  office('wordprocessingml.document', 'word/document.xml', {
    'word/document.xml': `<w:document xmlns:w="${schemas}/wordprocessingml/2006/main"><w:body>${[title, '本文件仅供公司内部使用。'].map((line) => `<w:p><w:r><w:t>${plain(line)}</w:t></w:r></w:p>`).join('')}</w:body></w:document>`,
  })

const xlsx = (title: string) =>
  office('spreadsheetml.sheet', 'xl/workbook.xml', {
    'xl/workbook.xml': `<workbook xmlns="${schemas}/spreadsheetml/2006/main" xmlns:r="${schemas}/officeDocument/2006/relationships"><sheets><sheet name="Sheet1" sheetId="1" r:id="r1"/></sheets></workbook>`,
    'xl/_rels/workbook.xml.rels': relation('worksheet', 'worksheets/sheet1.xml'),
    'xl/worksheets/sheet1.xml': `<worksheet xmlns="${schemas}/spreadsheetml/2006/main"><sheetData>${[
      [title],
      ['项目', '数量', '金额'],
      ['合计', '12', '3680.00'],
    ]
      .map((row) => `<row>${row.map((cell) => `<c t="inlineStr"><is><t>${plain(cell)}</t></is></c>`).join('')}</row>`)
      .join('')}</sheetData></worksheet>`,
  })

function pdf(title: string) {
  // The font's encoding reads two-byte codes, high byte first, so the little-endian buffer is
  // swapped before it becomes hex: 合 is written as 5408.
  const words = Buffer.from(title, 'utf16le').swap16().toString('hex')
  const drawn = `BT /F1 22 Tf 60 760 Td <${words}> Tj ET`
  // Object numbers come from the position in this list, starting at 1, and references such as 5 0
  // R rely on it.
  const objects = [
    '<</Type/Catalog/Pages 2 0 R>>',
    '<</Type/Pages/Kids[3 0 R]/Count 1>>',
    '<</Type/Page/Parent 2 0 R/MediaBox[0 0 595 842]/Contents 4 0 R/Resources<</Font<</F1 5 0 R>>>>>>',
    `<</Length ${drawn.length}>>stream\n${drawn}\nendstream`,
    '<</Type/Font/Subtype/Type0/BaseFont/STSong-Light/Encoding/UniGB-UCS2-H/DescendantFonts[6 0 R]>>',
    '<</Type/Font/Subtype/CIDFontType0/BaseFont/STSong-Light/CIDSystemInfo<</Registry(Adobe)/Ordering(GB1)/Supplement 2>>/FontDescriptor 7 0 R>>',
    '<</Type/FontDescriptor/FontName/STSong-Light/Flags 6/FontBBox[-25 -254 1000 880]/ItalicAngle 0/Ascent 880/Descent -120/CapHeight 880/StemV 93>>',
  ]
  let text = '%PDF-1.4\n'
  // Text length serves as the byte offset, which holds only while the whole text is ASCII; the
  // title is hex by now. The header has 9 characters, so the first entry starts with 0000000009.
  // An entry must be exactly 20 bytes, hence the blank before the line break.
  const places = objects.map((object, i) => {
    const at = text.length
    text += `${i + 1} 0 obj${object}endobj\n`
    return `${String(at).padStart(10, '0')} 00000 n \n`
  })
  const index = text.length
  text += `xref\n0 ${objects.length + 1}\n0000000000 65535 f \n${places.join('')}trailer<</Size ${objects.length + 1}/Root 1 0 R>>\nstartxref\n${index}\n%%EOF`
  return Buffer.from(text)
}

/** Hills under a sky; the name decides the colours. */
function png(title: string) {
  const [width, height] = [480, 360]
  const tone = [...title].reduce((sum, sign) => sum + sign.charCodeAt(0), 0) % 90
  // Each row starts with a filter byte, left at 0 for no filter, followed by three bytes per
  // pixel: 1441 bytes a row.
  const lines = Buffer.alloc(height * (width * 3 + 1))
  for (let y = 0; y < height; y++)
    for (let x = 0; x < width; x++) {
      const hill = y > 230 + 40 * Math.sin((x + tone * 9) / 70)
      // tone lies between 0 and 89, which keeps each channel within one byte; set would wrap
      // larger values, and it cuts off fractions.
      const colour = hill ? [40 + tone, 150 - tone / 2, 120] : [150 + tone / 2 + y / 6, 205 + y / 9, 250 - tone]
      lines.set(colour, y * (width * 3 + 1) + 1 + x * 3)
    }
  const part = (type: string, data: Buffer) => {
    // The checksum covers type and data, but the length counts only the data.
    const named = Buffer.concat([Buffer.from(type), data])
    const ends = Buffer.alloc(8)
    ends.writeUInt32BE(data.length, 0)
    ends.writeUInt32BE(crc32(named), 4)
    return Buffer.concat([ends.subarray(0, 4), named, ends.subarray(4)])
  }
  const size = Buffer.from([0, 0, width >> 8, width & 255, 0, 0, height >> 8, height & 255, 8, 2, 0, 0, 0])
  return Buffer.concat([
    Buffer.from('\x89PNG\r\n\x1a\n', 'latin1'),
    part('IHDR', size),
    part('IDAT', deflateSync(lines)),
    part('IEND', Buffer.alloc(0)),
  ])
}

const makers: Record<string, (title: string) => Buffer> = { docx, xlsx, pdf, png }

/** A file that can be opened, of the kind that its name says, drawn when it is first asked for and filled up to that many KB. */
export function draw(name: string, size = 0) {
  const at = name.lastIndexOf('.')
  const type = name.slice(at + 1)
  let drawn: Buffer | undefined
  return {
    name,
    type: mimeTypes[type] ?? 'application/octet-stream',
    // Asking for the body's length draws the file too. The buffer is at least as long as what was
    // made, so a small size cuts nothing off, and the rest is zero bytes: a size of 1843 gives
    // 1887232 bytes.
    get body() {
      if (drawn) return drawn
      const made = makers[type]?.(name.slice(0, at)) ?? Buffer.from(`${name.slice(0, at)}\n`)
      drawn = Buffer.alloc(Math.max(made.length, size * 1024))
      made.copy(drawn)
      return drawn
    },
  }
}
