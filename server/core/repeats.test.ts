/*
 * Checks against a migrated database that `answerOnce` does the work once for a name and then
 * hands out the kept answer. The work is `count`, so the number that comes back tells whether it
 * ran again. `times` and the stored answers go on from test to test, so the order of the tests
 * matters.
 */
import { expect, test, vi } from 'vitest'
import { db } from './database'
import { migrate } from './migrations'
import { refuse } from './refusal'
import { answerOnce } from './repeats'
import { answers } from './tables'

migrate()

let times = 0
const count = () => ++times

test('what comes again under its name is not carried out again, and other words are told apart', async () => {
  const first = await answerOnce('a', { text: '顶板' }, count)
  expect(first).toEqual({ data: 1, msg: '' })
  expect(await answerOnce('a', { text: '顶板' }, count)).toEqual(first)
  expect(await answerOnce('a', { text: '底板' }, count)).toEqual({ data: 1, msg: expect.stringContaining('未生效') })
  // The answer of `a` was kept without `replaces`, so a later try that has it cannot take its
  // place.
  expect(await answerOnce('a', { text: '底板' }, count, true)).toMatchObject({ data: 1 })
  expect(await answerOnce('b', { text: '顶板' }, count, true)).toEqual({ data: 2, msg: '' })
  // The first round replaces the answer; the second sends the same again and hears 3 without
  // counting.
  for (let tries = 0; tries < 2; tries++)
    expect(await answerOnce('b', { text: '底板' }, count, true)).toEqual({ data: 3, msg: '' })
})

test('what is sent again counts anew only where somebody else has changed it in the meantime, and the sender knows', async () => {
  const send = async (replaces: boolean, ...loaded: string[]) =>
    (await answerOnce(`h${replaces}`, [{ text: '顶板', loaded }], count, replaces)).data
  for (const replaces of [true, false]) {
    const first = await send(replaces, '')
    expect(await send(replaces, '', '顶板')).toBe(first)
    // With `replaces`, the first entry of `loaded` is part of what is compared: '底板' in place of
    // '' makes it another change. Without it, `loaded` plays no part.
    expect(await send(replaces, '底板', '顶板')).toBe(replaces ? times : first)
    expect(times).toBe((first as number) + (replaces ? 1 : 0))
  }
})

test('a refusal is not kept, and neither is what was changed before it', async () => {
  const fail = () => {
    count()
    refuse('库存不足')
  }
  await expect(answerOnce('c', {}, fail)).rejects.toThrow('库存不足')
  // Thrown at once or rejected later, a refusal takes different ways through `answerOnce`, and
  // neither may leave an answer behind.
  await expect(answerOnce('c', {}, async () => fail())).rejects.toThrow('库存不足')
  const before = times
  expect((await answerOnce('c', {}, count)).data).toBe(before + 1)
})

test('what comes again while the first is still at work waits for it', async () => {
  const slowly = async () => {
    await new Promise(resolve => setTimeout(resolve, 20))
    return count()
  }
  const [first, ...others] = await Promise.all([1, 2, 3].map(() => answerOnce('d', {}, slowly)))
  expect(others).toEqual([first, first])
})

test('answers go after a week', async () => {
  vi.useFakeTimers({ now: Date.now() + 6.9 * 86_400_000, toFake: ['Date'] })
  const before = times
  await answerOnce('h', {}, count)
  expect((await answerOnce('a', {}, count)).data).toBe(1)
  vi.setSystemTime(Date.now() + 86_400_000)
  for (const name of ['e', 'f', 'g']) await answerOnce(name, {}, count)
  vi.useRealTimers()
  // Seven names are kept before `e`. Then `e`, `f` and `g` each clear the two oldest and add
  // themselves, 7 - 6 + 3 = 4, and `h`, only a day old, is among those left.
  expect(db.select().from(answers).all()).toHaveLength(4)
  expect(times).toBe(before + 4)
})
