import { generateKeyPairSync } from 'node:crypto'
import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { build } from 'vite'
import { needChromium } from '../../scripts/chromium'

/** Puts the app into a folder of its own: as it is shipped, or as one that warns of slips in its code. */
export async function buildApp(kind: 'production' | 'development') {
  const before = process.env.NODE_ENV
  process.env.NODE_ENV = kind // which the test runner has set for itself
  const outDir = await mkdtemp(join(tmpdir(), 'app-'))
  await build({ logLevel: 'warn', build: { outDir, emptyOutDir: true } })
  process.env.NODE_ENV = before
  return { folder: outDir, remove: () => rm(outDir, { recursive: true }) }
}

/** The browser tests walk through the app as it is shipped. */
export default async function () {
  process.env.CHROMIUM = needChromium()
  const { publicKey, privateKey } = generateKeyPairSync('rsa', { modulusLength: 2048 })
  process.env.VITE_UPDATE_KEY = publicKey.export({ type: 'spki', format: 'der' }).toString('base64')
  process.env.UPDATE_SECRET = privateKey.export({ type: 'pkcs8', format: 'pem' }).toString()
  const { folder, remove } = await buildApp('production')
  process.env.SITE = folder
  return remove
}
