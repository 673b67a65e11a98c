// @vitest-environment happy-dom
import { beforeAll, expect, test, vi } from 'vitest'
import { defineComponent, ref } from 'vue'
import { back, fire, push, stack } from '../platform/navigator'
import { inPage, pageWith, settled, soon, startApp } from '../testing'
import { usePagedList } from './usePagedList'

let all: { id: string; title?: string }[] = Array.from({ length: 35 }, (_, index) => ({ id: `message-${index}` }))
const type = ref(1)
let list!: ReturnType<typeof usePagedList<'/StationMessage/pageQuery'>>
const List = defineComponent(() => {
  list = usePagedList('/StationMessage/pageQuery', { query: () => ({ receiveId: 'a', type: type.value }) })
  return () => list.rows.length
})
const Other = defineComponent(() => () => 'other')

let isOnline = true
let asked: string[] = []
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
  await list.more()
  await list.more()
  expect(list).toMatchObject({ status: 'noMore', rows: all })

  isOnline = false
  type.value = 2
  await settled()
  expect(list).toMatchObject({ status: 'failed', rows: [], answered: false })
})

test('whoever comes back to a long list gets the rows around him anew, and all of them when they no longer join on', async () => {
  isOnline = true
  all = Array.from({ length: 100 }, (_, index) => ({ id: `row-${index}`, title: 'old' }))
  // Still the list from before, asked for something else.
  type.value = 3
  await settled()
  while (list.rows.length < 60) await list.more()
  vi.spyOn(HTMLElement.prototype, 'scrollTop', 'get').mockReturnValue(1000)

  all = all.map(row => ({ ...row, title: 'new' }))
  await visit()
  expect(asked).toEqual(['2 of 10', '3 of 10', '4 of 10'])
  expect(list.rows.map(({ title }) => title)).toEqual(
    Array.from({ length: 60 }, (_, at) => (at < 20 || at >= 50 ? 'old' : 'new')),
  )

  all = all.filter(({ id }) => id !== 'row-33')
  await visit()
  expect(list.rows.map(({ id }) => id)).toEqual(all.slice(0, 50).map(({ id }) => id))
  await list.more()
  expect(list.rows.map(({ id }) => id)).toEqual(all.slice(0, 60).map(({ id }) => id))

  all = [{ id: 'row-new', title: 'new' }, ...all]
  await visit()
  expect(list.rows).toEqual(all.slice(0, 60))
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
  expect(await atBottom()).toBe(10)
  isSeen.value = true
  expect(await atBottom()).toBe(20)
  vi.spyOn(HTMLElement.prototype, 'scrollHeight', 'get').mockReturnValue(0)
  await atBottom()
  await soon(() => expect(list.rows).toHaveLength(45))
  const scrollTo = vi.spyOn(stack.at(-1)!.body!, 'scrollTo')
  type.value = 9
  await settled()
  expect(scrollTo).toHaveBeenCalledWith({ top: 0 })
})
