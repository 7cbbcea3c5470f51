import { generateKeyPairSync } from 'node:crypto'
import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { build } from 'vite'
import { needChromium } from '../../scripts/chromium'

/** The browser tests walk through the app as it is shipped. */
export default async function () {
  process.env.CHROMIUM = needChromium()
  const { publicKey, privateKey } = generateKeyPairSync('rsa', { modulusLength: 2048 })
  process.env.VITE_UPDATE_KEY = publicKey.export({ type: 'spki', format: 'der' }).toString('base64')
  process.env.UPDATE_SECRET = privateKey.export({ type: 'pkcs8', format: 'pem' }).toString()
  const outDir = await mkdtemp(join(tmpdir(), 'app-'))
  process.env.SITE = outDir
  await build({ logLevel: 'warn', build: { outDir, emptyOutDir: true } })
  return () => rm(outDir, { recursive: true })
}
