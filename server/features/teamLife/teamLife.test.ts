import { expect, test } from 'vitest'
import { testServer } from '../../testing'

const { call, get } = await testServer()
const day = '2026-03-01'
const album = { title: '义务植树', introduction: '绿化矿区', mapUrl: '/files/a.png', beginTime: day, endTime: day }
const picture = { filePath: '/files/b.png', fileTypeName: 'IMAGE' }

test('several people fill one album, likes add up, and only its owner deletes it with all that is in it', async () => {
  await get('A1001', 'POST /ActivityPhotos/add', album)
  const { content } = await get('C1001', 'GET /ActivityPhotos/pageQuery', { createdBy: 'user-A1001' })
  const sourceId = content[0]!.id
  for (const who of ['A1001', 'C1001', 'C1001'])
    await get(who, 'POST /SplendidMoment/add', { sourceId, images: [picture, picture] })
  expect(await get('A1001', 'GET /ActivityPhotos/findById', { id: sourceId })).toMatchObject({ shareNum: 2 })

  const moments = await get('B1001', 'GET /SplendidMoment/query', { sourceId })
  const own = moments.at(-1)!
  const state = async (who: string) => {
    const { liked, likeNum } = (await get(who, 'GET /SplendidMoment/query', { sourceId })).at(-1)!
    return [liked, likeNum]
  }
  const before = (await get('A1001', 'GET /SplendidMoment/likePageQuery')).totalElements
  for (const who of ['B1001', 'C1001', 'C1001', 'A1001'])
    await get(who, 'GET /SplendidMoment/giveAlike', { id: own.id })
  expect(await state('B1001')).toEqual([true, 2])
  expect(await state('C1001')).toEqual([false, 2])
  expect(await get('A1001', 'GET /SplendidMoment/likePageQuery')).toMatchObject({ totalElements: before + 2 })

  expect(await call('C1001', 'DELETE /ActivityPhotos/deleteById', { id: sourceId })).toMatchObject({ code: 1 })
  await get('A1001', 'DELETE /ActivityPhotos/deleteById', { id: sourceId })
  expect(await get('A1001', 'GET /SplendidMoment/likePageQuery')).toMatchObject({ totalElements: before })
  expect(await call('C1001', 'POST /SplendidMoment/add', { sourceId, images: [picture] })).toMatchObject({
    msg: '活动不存在或已删除',
  })
})

test('everybody has his own honours, of the days that he asks for', async () => {
  const honours = async (who: string, query = {}) =>
    (await get(who, 'GET /HonorMedal/userQuery', query)).map(row => row.id)
  const [own, others] = [await honours('A1001'), await honours('A1002')]
  expect(own.length).toBeGreaterThan(0)
  expect(own.filter(id => others.includes(id))).toEqual([])
  expect(await honours('A1001', { endTime: '2000-01-01' })).toEqual([])
})

test.each([
  ['an album that ends before it begins', 'POST /ActivityPhotos/add', { ...album, endTime: '2026-02-28' }],
  ['an album without a name', 'POST /ActivityPhotos/add', { ...album, title: ' ' }],
  ['ten pictures', 'POST /SplendidMoment/add', { images: Array(10).fill(picture) }],
  ['pictures with a video', 'POST /SplendidMoment/add', { images: [picture], videos: [picture] }],
  ['nothing', 'POST /SplendidMoment/add', {}],
] as const)('refuses %s', async (_what, name, sent) => {
  const { content } = await get('A1001', 'GET /ActivityPhotos/pageQuery')
  expect((await call('A1001', name, { sourceId: content[0]!.id, ...sent })).code).not.toBe(0)
})
