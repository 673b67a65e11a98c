/*
 * Runs small goes through useNames and compares the names that nameFor hands out within them. The
 * helpers play the ways a request can end: without an answer, refused, or done. A helper shares
 * the names of a go only when it is called inside its work; outside, it gets a fresh name. How a
 * go ended decides whether its names return in the next.
 */
import { expect, test } from 'vitest'
import { nameFor, useNames } from './names'

const lost = (request: string) => {
  const { name, lose } = nameFor(request)
  lose()
  return name
}
/**
 * Neither finish nor lose is called, so the request counts as asked but not as done.
 */
const refused = (request: string) => nameFor(request).name
const done = (request: string) => {
  const { name, finish } = nameFor(request)
  finish()
  return name
}

test('a try that got no answer is made again under its names, and only that one', async () => {
  const [button, other] = [useNames(), useNames()]
  // The two equal requests get the places 'task 0' and 'task 1', hence three different names. One
  // lost answer keeps all three.
  const first = await button({ id: 'a', words: 'old' }, async () => [done('plan'), lost('task'), done('task')])
  expect(new Set(first).size).toBe(3)

  // None of these may take over a name: another id is another subject, another button keeps its
  // own names, and the last call belongs to no go.
  const rest = [
    await button({ id: 'b' }, async () => done('task')),
    await other({ id: 'a' }, async () => done('task')),
    done('task'),
  ]
  expect(first).not.toEqual(expect.arrayContaining(rest))

  const again = async () => [done('plan'), done('task'), done('task')]
  // The id alone makes the subject, so the changed words do not matter. With three of three done
  // the names are dropped, and the next go gets new ones.
  expect(await button({ id: 'a', words: 'new' }, again)).toEqual(first)
  const anew = await button({ id: 'a' }, again)
  expect(anew.filter(name => first.includes(name))).toEqual([])
})

test('what the form or the server refuses says nothing about a try before it', async () => {
  const form = useNames()
  const first = await form('', async () => lost('task'))
  // Nothing is asked here, so the kept names are neither dropped nor replaced. The same holds when
  // the work throws before it sends.
  await form('', async () => undefined)
  await expect(form('', () => Promise.reject(new Error('slip')))).rejects.toThrow('slip')
  expect(await form('', async () => refused('task'))).toBe(first)
  expect(await form('', async () => done('task'))).toBe(first)
  expect(await form('', async () => refused('task'))).not.toBe(first)
})

test('what is only done in part is sent again under its names', async () => {
  const form = useNames()
  const first = await form('', async () => [done('plan'), lost('task')])
  // One of two is done, which is too few to drop the names; two of two in the next go are enough.
  expect(await form('', async () => [done('plan'), refused('task')])).toEqual(first)
  expect(await form('', async () => [done('plan'), done('task')])).toEqual(first)
  expect(await form('', async () => [done('plan'), done('task')])).not.toEqual(first)
})

test('whether the last try was done is not known until something that is sent has its answer', async () => {
  const form = useNames()
  const after = async (work: () => unknown) => {
    await form('', async () => work())
    return form.isUnsure.value
  }
  expect(await after(() => lost('task'))).toBe(true)
  // A go that asks nothing leaves isUnsure as the lost try before it has set it.
  expect(await after(() => undefined)).toBe(true)
  expect(await after(() => refused('task'))).toBe(false)
})
