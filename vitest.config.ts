import { defineConfig } from 'vitest/config'

process.env.TZ = 'Asia/Shanghai'
// The projects extend the app's settings and not these: a project that inherits `maxWorkers` ignores `--maxWorkers`.
export default defineConfig({
  test: {
    // no core is kept free: a walk spends much of its time waiting
    maxWorkers: '100%',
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
