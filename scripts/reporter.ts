import type { Reporter, TestModule } from 'vitest/node'

/** Ends a run with one line that says how it went. */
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
    setTimeout(() =>
      console.log(
        `\nTests: ${having('passed')} passed, ${having('failed') + broken + errors.length} failed${skipped ? `, ${skipped} skipped` : ''}`,
      ),
    )
  }
}
