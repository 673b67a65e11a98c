import { expect, vi } from 'vitest'
import { settled } from '../app/testing'

// A piece of text on each line, so that a diff shows what has changed on a long page.
expect.addSnapshotSerializer({ test: value => typeof value === 'string', serialize: String })

/**
 * Something reads as it is kept beside the test, in `__snapshots__`, once it has come to rest. After a change that was
 * meant, `npx vitest run <file> -u` writes it anew.
 */
export async function readsAsKept(read: () => string): Promise<void> {
  let text = ''
  for (let turns = 0; turns < 3; turns++) {
    await vi.dynamicImportSettled()
    await settled()
    if (read() !== text) turns = 0
    text = read()
  }
  expect(text).toMatchSnapshot()
}
