import { crc32 } from 'node:zlib'

export interface Entry {
  /** With its folders: "合同/2026/报价单.xlsx". */
  name: string
  body: Buffer
}

const inNumbers = (parts: [value: number, bytes: 2 | 4][]) => {
  const buffer = Buffer.alloc(parts.reduce((all, [, bytes]) => all + bytes, 0))
  let at = 0
  for (const [value, bytes] of parts) at = buffer.writeUIntLE(value, at, bytes)
  return buffer
}

/** An archive of files as they are, without squeezing them. */
export function zip(entries: Entry[]) {
  const files: Buffer[] = []
  const index: Buffer[] = []
  let offset = 0
  for (const { name, body } of entries) {
    const title = Buffer.from(name)
    // version, names in UTF-8, stored, 1980-01-01, checksum, sizes, length of the name, nothing more
    const head = inNumbers([
      [20, 2],
      [0x800, 2],
      [0, 2],
      [0, 2],
      [0x21, 2],
      [crc32(body), 4],
      [body.length, 4],
      [body.length, 4],
      [title.length, 2],
      [0, 2],
    ])
    files.push(Buffer.from('PK\x03\x04'), head, title, body)
    index.push(Buffer.from('PK\x01\x02\x14\x00'), head, Buffer.alloc(10), inNumbers([[offset, 4]]), title)
    offset += 4 + head.length + title.length + body.length
  }
  const list = Buffer.concat(index)
  const end = inNumbers([
    [0, 4],
    [entries.length, 2],
    [entries.length, 2],
    [list.length, 4],
    [offset, 4],
    [0, 2],
  ])
  return Buffer.concat([...files, list, Buffer.from('PK\x05\x06'), end])
}
