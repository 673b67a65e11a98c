import { expect, test } from 'vitest'
import { nameFor, useNames } from './names'

const lost = (request: string) => {
  const { name, lose } = nameFor(request)
  lose()
  return name
}
const answered = (request: string) => nameFor(request).name

test('a try that got no answer is made again under its names, and only that one', async () => {
  const [button, other] = [useNames(), useNames()]
  const first = await button({ id: 'a', words: 'old' }, async () => [answered('plan'), lost('task'), answered('task')])
  expect(new Set(first).size).toBe(3)

  const rest = [
    await button({ id: 'b' }, async () => answered('task')),
    await other({ id: 'a' }, async () => answered('task')),
    answered('task'),
  ]
  expect(first).not.toEqual(expect.arrayContaining(rest))

  const again = async () => [answered('plan'), answered('task'), answered('task')]
  expect(await button({ id: 'a', words: 'new' }, again)).toEqual(first)
  const anew = await button({ id: 'a' }, again)
  expect(anew.filter(name => first.includes(name))).toEqual([])
})
