import { execFileSync } from 'node:child_process'
import { existsSync } from 'node:fs'
import { delimiter, join } from 'node:path'

/** The full path of a program that is started by its name alone. */
const onPath = (name: string) =>
  (process.env.PATH ?? '')
    .split(delimiter)
    .map((folder) => join(folder, name))
    .find((file) => existsSync(file))

// the headless shell comes first: it does the same work in less than half the processor time
const known = [
  'chromium-headless-shell',
  'chromium',
  'chromium-browser',
  'google-chrome',
  'google-chrome-stable',
  'chrome',
]
/** Where Windows and Macs keep their programs, which are on no path there. */
const usual = [
  ...['PROGRAMFILES', 'PROGRAMFILES(X86)', 'LOCALAPPDATA'].flatMap((folder) => [
    `${process.env[folder]}/Google/Chrome/Application/chrome.exe`,
    `${process.env[folder]}/Microsoft/Edge/Application/msedge.exe`,
  ]),
  '/Applications/Google Chrome.app/Contents/MacOS/Google Chrome',
  '/Applications/Microsoft Edge.app/Contents/MacOS/Microsoft Edge',
]
/** The full path of this machine's Chromium, Chrome or Edge, or of the one that CHROMIUM names. */
export const findChromium = () =>
  process.env.CHROMIUM || known.map(onPath).find(Boolean) || usual.find((file) => existsSync(file))

/** Debian's package where it may be installed; otherwise a line that says what to do. */
export function needChromium() {
  const found = findChromium()
  if (found) return found
  const mayInstall = process.getuid?.() === 0 && onPath('apt-get')
  if (!mayInstall) {
    console.error(
      'The browser tests need Chromium, Chrome or Edge: install one (Debian: apt install chromium-headless-shell), or set CHROMIUM to its path.',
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
