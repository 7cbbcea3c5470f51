import { readdirSync, readFileSync } from 'node:fs'
import { expect, test } from 'vitest'

const files = readdirSync('src', { recursive: true, encoding: 'utf8' }).filter((file) => /\.(vue|css|ts)$/.test(file))

/** The build can't rewrite these, and the browser of the tests knows them all. */
const tooNew = /:has\(|color-mix\(|@container|@layer|\ddvh|^\s*(rotate|translate|scale): .*;|\(\?<[=!]|randomUUID/m

test('nothing is used that Chromium 90 or iOS 15 lacks', () => {
  const found = files.flatMap((file) => {
    const text = readFileSync(`src/${file}`, 'utf8')
    const hit = tooNew.exec(file === 'style.css' ? text.replaceAll('100dvh', '') : text)
    return hit ? `${file}: ${hit[0]}` : []
  })
  expect(found).toEqual([])
})
