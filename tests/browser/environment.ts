import type { Browser } from 'playwright-core'
import type { Environment } from 'vitest/runtime'

/** When a worker has no more files to run, the browser that `openApp` has started for them is closed. */
export default {
  name: 'app',
  viteEnvironment: 'ssr',
  setup: () => ({ teardown: ({ browser }: { browser?: Browser }) => browser?.close() }),
} satisfies Environment
