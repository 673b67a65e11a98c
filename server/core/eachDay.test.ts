/*
 * Runs a day of two pieces through a failure and then a success, and reads what ran when from the
 * order of one shared list.
 */
import { expect, test } from 'vitest'
import { eachDay } from './eachDay'

test('a day opens once, in pieces between which others go on, and again after a failure', async () => {
  const done: string[] = []
  let fails = true
  const startDay = eachDay([
    function* () {
      yield done.push('checks')
      if (fails) throw new Error('disk')
      yield done.push('messages')
    },
  ])
  await expect(startDay()).rejects.toThrow('disk')
  fails = false
  // Queued before the day opens, so it runs in the first pause between pieces.
  setImmediate(() => done.push('another request'))
  await Promise.all([startDay(), startDay()])
  await startDay()
  expect(done).toEqual(['checks', 'checks', 'another request', 'messages'])
})
