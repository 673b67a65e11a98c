import { stripVTControlCharacters } from 'node:util'
import type { Reporter, TestCase, TestModule } from 'vitest/node'

/** With what went wrong at first: it does so again one day. */
const described = (test: TestCase) =>
  [
    `${test.module.relativeModuleId} > ${test.fullName}`,
    ...(test.result().errors ?? []).flatMap(({ message, diff = '' }) => [
      `    ${message.split('\n')[0]}`,
      ...stripVTControlCharacters(diff)
        .split('\n')
        .filter(line => /^[-+] /.test(line))
        .slice(0, 10)
        .map(line => `    ${line}`),
    ]),
  ].join('\n')

/** Ends a run with the tests that needed their second try, and one line that says how it went. */
export default class Summary implements Reporter {
  onTestRunEnd(modules: readonly TestModule[], errors: readonly unknown[]): void {
    const tests = modules.flatMap(module => [...module.children.allTests()])
    const having = (state: string) => tests.filter(test => test.result().state === state).length
    // A file can fail before or between its tests, too.
    const broken = modules.filter(
      module =>
        module.state() === 'failed' && [...module.children.allTests()].every(test => test.result().state !== 'failed'),
    ).length
    const skipped = having('skipped')
    const late = tests.filter(test => test.diagnostic()?.flaky)
    setTimeout(() => {
      if (late.length) console.log(`\nPassed at the second try only:\n${late.map(described).join('\n')}`)
      console.log(
        `\nTests: ${having('passed')} passed, ${having('failed') + broken + errors.length} failed${skipped ? `, ${skipped} skipped` : ''}`,
      )
    })
  }
}
