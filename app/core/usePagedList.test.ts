// @vitest-environment happy-dom
import { beforeAll, expect, test, vi } from 'vitest'
import { defineComponent, ref } from 'vue'
import { back, push } from '../platform/navigator'
import { fire, stack } from '../platform/stack'
import { inPage, pageWith, settled, soon, startApp } from '../testing'
import { pageAround } from './places'
import { usePagedList } from './usePagedList'

/**
 * What the server holds. Tests replace the array to let rows come, go or move between two
 * questions.
 */
let all: { id: string; title?: string }[] = Array.from({ length: 35 }, (_, index) => ({ id: `message-${index}` }))
/**
 * Part of the query, so each new value makes the list start anew.
 */
const type = ref(1)
let list!: ReturnType<typeof usePagedList<'/StationMessage/pageQuery'>>
/**
 * Hands its list to the outer variable, through which the tests reach it while the page is
 * mounted.
 */
const List = defineComponent(() => {
  list = usePagedList('/StationMessage/pageQuery', { query: () => ({ receiveId: 'a', type: type.value }) })
  return () => list.rows.length
})
const Other = defineComponent(() => () => 'other')

let isOnline = true
let asked: string[] = []
/**
 * Leaves the page and comes back, which runs the refresh on show. `asked` is emptied in between
 * and so holds just the questions of the return.
 */
const visit = async () => {
  push('/other')
  await settled()
  asked = []
  back()
  await settled()
}

beforeAll(() => {
  vi.stubGlobal('fetch', async (address: string) => {
    if (!isOnline) throw new TypeError('offline')
    const [number, size] = ['page', 'size'].map(name => Number(new URL(address).searchParams.get(name))) as [
      number,
      number,
    ]
    asked.push(`${number} of ${size}`)
    // Pages count from zero: page 1 of size 10 is rows 10 to 19.
    const content = all.slice(number * size, (number + 1) * size)
    return new Response(
      JSON.stringify({
        code: 0,
        msg: '',
        data: { content, number, last: (number + 1) * size >= all.length, totalElements: all.length },
      }),
    )
  })
  // Every page is short here, so the list would load whole by itself.
  vi.spyOn(HTMLElement.prototype, 'scrollHeight', 'get').mockReturnValue(2000)
})

test('a list has every row once, though rows come, the user leaves or a load fails; a filter that fails leaves none', async () => {
  startApp([pageWith('/list', List), pageWith('/other', Other)])
  await settled()
  all = [{ id: 'message-new' }, ...all]
  // The total has gone from 35 to 36, so the next rows do not fit. The list is read from its start
  // instead, with one step more: 10 + 10 = 20 rows.
  await list.more()
  expect(list.rows).toEqual(all.slice(0, 20))
  await list.more()
  expect(list.rows).toHaveLength(30)

  await visit()
  expect(list.rows).toEqual(all.slice(0, 30))

  vi.spyOn(console, 'error').mockImplementation(() => undefined)
  isOnline = false
  await visit()
  expect(list).toMatchObject({ status: 'failed', rows: { length: 30 } })
  isOnline = true
  // After a failure the first call repeats what failed, the 30 rows; the second one fetches the
  // remaining 6.
  await list.more()
  await list.more()
  expect(list).toMatchObject({ status: 'noMore', rows: all })

  // Unlike the failure above, this one follows a new filter: the rows belong to the old one and
  // have to go.
  isOnline = false
  type.value = 2
  await settled()
  expect(list).toMatchObject({ status: 'failed', rows: [], answered: false })
})

/** A list of its own, which has grown to so many rows. `seen` is the part of it where the user is. */
async function longList(length: number, seen: number): Promise<void> {
  isOnline = true
  // Fifty rows more than are loaded, so that the list can still grow.
  all = Array.from({ length: length + 50 }, (_, index) => ({ id: `row-${index}`, title: 'old' }))
  type.value++
  await settled()
  // Above 200 rows a step also reads known rows again, and its page may reach past what was
  // wanted. The list can therefore end up longer than `length`, so tests take the real length from
  // `list.rows`.
  while (list.rows.length < length) await list.more()
  vi.spyOn(HTMLElement.prototype, 'scrollTop', 'get').mockReturnValue(2000 * seen)
}
const idsOf = (rows: { id: string }[]) => rows.map(({ id }) => id)
const without = (...ids: string[]) => all.filter(({ id }) => !ids.includes(id))

test('of up to 200 rows whoever comes back finds all as they are now, by one question', async () => {
  await longList(150, 0.5)
  const { length } = list.rows
  all = [{ id: 'new' }, ...without('row-3', 'row-70', 'row-71').map(row => ({ ...row, title: 'new' }))]
  await visit()
  expect(asked).toHaveLength(1)
  // The reload asks for whole tens: 150 rows stay 150, 151 would become 160.
  expect(list.rows).toEqual(all.slice(0, Math.ceil(length / 10) * 10))
})

test('of a longer list the part around the user is read anew, and the rest stays', async () => {
  await longList(300, 0.5)
  const before = [...list.rows]
  const place = Math.floor(before.length / 2)
  // One row comes at the top and one goes from the middle, so the total stays the same. Rows
  // before the gap move down by one, those after it keep their places.
  all = [{ id: 'new' }, ...without(before[place]!.id).map(row => ({ ...row, title: 'new' }))]
  await visit()
  expect(asked).toHaveLength(1)
  // The size of the one page asked for: a part around the user, not the 300 rows.
  expect(Number(asked[0]!.split(' of ')[1])).toBeLessThan(40)
  // Neither the one that has gone, nor another one too few or twice.
  expect(idsOf(list.rows)).toEqual(idsOf(before).filter((_, at) => at !== place))
  expect(list.rows.filter(({ title }) => title === 'new').length).toBeGreaterThan(10)
  // Both ends were not read again and keep their old titles, which is also why the new first row
  // is missing from the list.
  expect([list.rows[0]!.title, list.rows.at(-1)!.title]).toEqual(['old', 'old'])

  while (list.status === 'more') await list.more()
  expect(idsOf(list.rows).slice(-60)).toEqual(idsOf(all).slice(-60))
  expect(new Set(idsOf(list.rows)).size).toBe(list.rows.length)
})

// The two lengths lie on either side of the limit of 200. One row goes and one comes, so the total
// cannot betray the change; the place of the last known row has to. The short list then reloads,
// the long one goes on after that row.
test.each([30, 300])('after %i rows none is left out when one goes and another comes meanwhile', async length => {
  await longList(length, 0)
  all = [...without('row-5'), { id: 'last' }]
  while (list.status === 'more') await list.more()
  const missing = all.filter(({ id }) => !list.rows.some(row => row.id === id))
  expect([missing, new Set(idsOf(list.rows)).size]).toEqual([[], list.rows.length])
})

test.each([0, 0.5])('rows that have changed places leave none out of a long list, seen at %d of it', async seen => {
  await longList(300, seen)
  const { length } = list.rows
  // Row 250 is already in the list and turns up again in the part that is read anew, at the top or
  // in the middle. It must leave its old place, and the rows between must not get lost.
  const moved = all[250]!
  const others = without(moved.id)
  all = [...others.slice(0, length * seen), moved, ...others.slice(length * seen)]
  await visit()
  expect(idsOf(list.rows)).toEqual(idsOf(all).slice(0, list.rows.length))
})

test('rows are asked for by the smallest page that holds them', () => {
  for (let from = 0; from < 60; from++)
    for (let to = from + 1; to < 90; to++) {
      const { page, size } = pageAround(from, to)
      // The page starts at or before `from`, ends at or after `to`, and is no larger than the
      // first page of `to` rows, which would do in any case.
      expect([page * size <= from, (page + 1) * size >= to, size <= to]).toEqual([true, true, true])
    }
  // 23 × 13 = 299 and 24 × 13 = 312, so the page holds places 299 to 311. Size 12 fails: its page
  // 24 ends at 300.
  expect(pageAround(299, 310)).toEqual({ page: 23, size: 13 })
})

test('a list grows while it is seen, until it fills the page, and a new filter begins at its top', async () => {
  all = Array.from({ length: 45 }, (_, index) => ({ id: `row-${index}` }))
  const isSeen = ref(false)
  const list = await inPage(() =>
    usePagedList('/StationMessage/pageQuery', { query: () => ({ type: type.value }), isSeen: () => isSeen.value }),
  )
  const atBottom = async () => {
    fire(stack.at(-1), 'reachBottom')
    await settled()
    return list.rows.length
  }
  // Unseen, the list ignores the bottom of the page and keeps its first ten rows.
  expect(await atBottom()).toBe(10)
  isSeen.value = true
  expect(await atBottom()).toBe(20)
  // With no height the page counts as short, so each load starts the next by itself: one pull to
  // the bottom leads from 20 rows over 30 and 40 to 45.
  vi.spyOn(HTMLElement.prototype, 'scrollHeight', 'get').mockReturnValue(0)
  await atBottom()
  await soon(() => expect(list.rows).toHaveLength(45))
  const scrollTo = vi.spyOn(stack.at(-1)!.body!, 'scrollTo')
  type.value = 9
  await settled()
  expect(scrollTo).toHaveBeenCalledWith({ top: 0 })
})
