import { defineConfig } from 'vitest/config'
import { BaseSequencer, type TestSpecification } from 'vitest/node'
import { standInOnly } from './server/standInOnly.ts'

/** In a fresh clone Vitest begins with the largest files. These two are small, but take the longest. */
class LongestFirst extends BaseSequencer {
  async sort(files: TestSpecification[]) {
    const isLong = ({ moduleId }: TestSpecification) => /everyPage|doors/.test(moduleId)
    const sorted = await super.sort(files)
    return [...sorted.filter(isLong), ...sorted.filter((file) => !isLong(file))]
  }
}

process.env.TZ = 'Asia/Shanghai'
process.env.LC_ALL = 'C.UTF-8' // without a language Chromium garbles the names of Chinese files
for (const name of Object.keys(process.env)) if (name.startsWith('VITE_')) delete process.env[name]
standInOnly()

// The projects extend the app's settings and not these: a project that inherits `maxWorkers` ignores `--maxWorkers`.
export default defineConfig({
  test: {
    // no core is kept free: a walk spends much of its time waiting
    maxWorkers: '100%',
    sequence: { sequencer: LongestFirst },
    projects: [
      {
        extends: './vite.config.ts',
        test: {
          name: 'rules',
          include: ['tests/unit/**/*.test.ts'],
          setupFiles: 'tests/unit/browser.ts',
          testTimeout: 60_000,
        },
      },
      {
        extends: './vite.config.ts',
        test: {
          name: 'app',
          include: ['tests/browser/**/*.test.ts'],
          globalSetup: 'tests/browser/build.ts',
          // a worker loads the service and starts a browser once: what a test changes in a module stays for the next file
          isolate: false,
          testTimeout: 180_000,
          hookTimeout: 60_000,
          expect: { poll: { timeout: 30_000 } },
        },
      },
    ],
  },
})
