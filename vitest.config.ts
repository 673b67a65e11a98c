import { defineConfig } from 'vitest/config'

// A machine that runs tests may have little room left.
const env = { DATA_DIR: ':memory:', DEMO_PASSWORD: 'Demo1234', DISK_RESERVE: '0', TZ: 'Asia/Shanghai' }

export default defineConfig({
  test: {
    reporters: ['default', './scripts/reporter.ts'],
    projects: [
      {
        extends: './vite.config.ts',
        root: import.meta.dirname,
        test: {
          name: 'units',
          include: ['{app,contract,server,scripts}/**/*.test.ts'],
          env,
          // A machine may be busy with other things.
          testTimeout: 60_000,
          hookTimeout: 60_000,
          pool: 'forks',
          server: { deps: { inline: ['vant'] } },
        },
      },
      {
        // Through the running system, in a real browser. Needs the built app.
        test: {
          name: 'journeys',
          include: ['tests/**/*.test.ts'],
          env,
          pool: 'forks',
          testTimeout: 180_000,
          hookTimeout: 60_000,
          expect: { poll: { timeout: 30_000 } },
          // A browser on a busy machine is late now and then. A real fault fails twice.
          retry: 1,
          maxWorkers: 4,
          sequence: { groupOrder: 1 },
        },
      },
    ],
  },
})
