import { execFile } from 'node:child_process'
import { generateKeyPairSync } from 'node:crypto'
import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { promisify } from 'node:util'
import { needChromium } from '../../scripts/chromium'

const run = promisify(execFile)

/** Puts the app into a folder of its own: as it is shipped, or as one that warns of slips in its code. */
export async function buildApp(kind: 'production' | 'development') {
  const folder = await mkdtemp(join(tmpdir(), 'app-'))
  // by itself: here the compiler has long been loaded, as the test runner wants it
  const vite = 'node_modules/vite/bin/vite.js'
  // the mode leaves out .env.production.local, which names the real service
  const settings = '--mode test --logLevel error --emptyOutDir --bypass-lock'.split(' ')
  const env = { ...process.env, NODE_ENV: kind }
  await run(process.execPath, [vite, 'build', ...settings, '--outDir', folder], { env })
  return { folder, remove: () => rm(folder, { recursive: true }) }
}

/** The browser tests walk through the app as it is shipped. */
export default async function () {
  process.env.CHROMIUM = needChromium()
  const { publicKey, privateKey } = generateKeyPairSync('rsa', { modulusLength: 2048 })
  process.env.VITE_UPDATE_KEY = publicKey.export({ type: 'spki', format: 'der' }).toString('base64')
  process.env.VITE_ANDROID_PUSH = '1'
  process.env.UPDATE_SECRET = privateKey.export({ type: 'pkcs8', format: 'pem' }).toString()
  const { folder, remove } = await buildApp('production')
  process.env.SITE = folder
  return remove
}
