import { defineConfig } from 'vitest/config'
import { BaseSequencer, type TestSpecification } from 'vitest/node'
import { PATIENCE } from './scripts/patience.ts'

// A machine that runs tests may have little room left.
const env = { DATA_DIR: ':memory:', DEMO_PASSWORD: 'Demo1234', DISK_RESERVE: '0', TZ: 'Asia/Shanghai' }

/** What opens every page or asks every endpoint takes longest. Begun last, it would keep the others waiting. */
class LongestFirst extends BaseSequencer {
  async sort(files: TestSpecification[]): Promise<TestSpecification[]> {
    const isLong = ({ moduleId }: TestSpecification) =>
      Number(/(loading|tests.pages|strangers|pastDays)\.test/.test(moduleId))
    return (await super.sort(files)).sort((a, b) => isLong(b) - isLong(a))
  }
}

const limits = {
  testTimeout: 600_000,
  hookTimeout: 600_000,
  expect: { poll: { timeout: PATIENCE } },
}

export default defineConfig({
  test: {
    sequence: { sequencer: LongestFirst },
    reporters: ['default', './scripts/reporter.ts'],
    projects: [
      {
        extends: './vite.config.ts',
        root: import.meta.dirname,
        test: {
          name: 'units',
          include: ['{app,contract,server,scripts}/**/*.test.ts'],
          env,
          ...limits,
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
          ...limits,
          // A browser is late now and then, and the run ends with who was. A real fault fails twice.
          retry: 1,
          maxWorkers: 4,
          maxConcurrency: 8,
          sequence: { groupOrder: 1 },
        },
      },
    ],
  },
})
