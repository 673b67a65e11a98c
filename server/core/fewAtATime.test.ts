/*
 * Keeps work under way until the test calls its resolve function, so that the limit of three is
 * reached for certain.
 */
import { expect, test } from 'vitest'
import { fewAtATime } from './fewAtATime'

test('one person has three reports under way, and the next as soon as one of them has ended', async () => {
  const ends: (() => void)[] = []
  const draw = (who = 'li') => fewAtATime(who, () => new Promise<void>(resolve => ends.push(resolve)))
  const [first] = [draw(), draw(), draw()]
  await expect(draw()).rejects.toThrow('报表正在生成，请稍后再试')
  ends[0]!()
  // Once this has settled, its place is free again.
  await first
  const others = [draw(), draw('wang')]
  await expect(draw()).rejects.toThrow('报表正在生成')
  // Ends the first one a second time too, which does nothing.
  ends.forEach(end => end())
  await Promise.all(others)
  await expect(fewAtATime('li', () => Promise.reject(new Error('disk')))).rejects.toThrow('disk')
  expect(await fewAtATime('li', () => 'done')).toBe('done')
})
