import { execFileSync, spawnSync } from 'node:child_process'

// the headless shell comes first: it does the same work in less than half the processor time
const known = [
  'chromium-headless-shell',
  'chromium',
  'chromium-browser',
  'google-chrome',
  'google-chrome-stable',
  'chrome',
]
/** The full path of this machine's Chromium, from CHROMIUM or from the path. */
export function findChromium() {
  if (process.env.CHROMIUM) return process.env.CHROMIUM
  for (const name of known) {
    const found = spawnSync('sh', ['-c', `command -v ${name}`], { encoding: 'utf8' }).stdout?.trim()
    if (found) return found
  }
}

/** Debian's package where it may be installed; otherwise a line that says what to do. */
export function needChromium() {
  const found = findChromium()
  if (found) return found
  const mayInstall = process.getuid?.() === 0 && spawnSync('sh', ['-c', 'command -v apt-get']).status === 0
  if (!mayInstall) {
    console.error(
      'The browser tests need Chromium: install it (Debian: apt install chromium-headless-shell), or set CHROMIUM to its path.',
    )
    process.exit(1)
  }
  console.log('Installing Chromium for the browser tests …')
  const env = { ...process.env, DEBIAN_FRONTEND: 'noninteractive' }
  execFileSync('apt-get', ['update', '-q'], { stdio: 'ignore', env })
  execFileSync('apt-get', ['install', '-yq', '--no-install-recommends', 'chromium-headless-shell'], {
    stdio: 'ignore',
    env,
  })
  return findChromium()!
}
