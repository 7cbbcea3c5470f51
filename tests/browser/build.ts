import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { build } from 'vite'
import { needChromium } from '../../scripts/chromium'

/** The browser tests walk through the app as it is shipped. */
export default async function () {
  process.env.CHROMIUM = needChromium()
  const outDir = await mkdtemp(join(tmpdir(), 'app-'))
  process.env.SITE = outDir
  await build({ logLevel: 'warn', build: { outDir, emptyOutDir: true } })
  return () => rm(outDir, { recursive: true })
}
