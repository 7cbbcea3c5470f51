import { mergeConfig } from 'vite'
import { defineConfig } from 'vitest/config'
import app from './vite.config.ts'

process.env.TZ = 'Asia/Shanghai'
export default mergeConfig(
  app,
  defineConfig({
    test: {
      // each worker brings a browser of several processes, but a walk also spends much of its time waiting
      maxWorkers: '75%',
      projects: [
        {
          extends: true,
          test: { name: 'rules', include: ['tests/unit/**/*.test.ts'], setupFiles: 'tests/unit/browser.ts' },
        },
        {
          extends: true,
          test: {
            name: 'app',
            include: ['tests/browser/**/*.test.ts'],
            globalSetup: 'tests/browser/build.ts',
            testTimeout: 180_000,
            hookTimeout: 60_000,
            expect: { poll: { timeout: 30_000 } },
          },
        },
      ],
    },
  }),
)
