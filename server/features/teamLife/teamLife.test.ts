/*
 * Tests the handlers through a running test server, as several users whose short names stand for
 * different roles in the same albums and stories. All tests share that server and its demo data,
 * so they compare with a count taken beforehand or pick the record they have just added, instead
 * of expecting empty tables. Where a refusal is expected they use call, which returns code and
 * message; get returns the data itself.
 */
import { expect, test } from 'vitest'
import { testServer } from '../../testing'

const { call, get } = await testServer()
const day = '2026-03-01'
const album = { title: '义务植树', introduction: '绿化矿区', mapUrl: '/files/a.png', beginTime: day, endTime: day }
const picture = { filePath: '/files/b.png', fileTypeName: 'IMAGE' }

test('several people fill one album, likes add up, and only its owner deletes it with all that is in it', async () => {
  await get('A1001', 'POST /ActivityPhotos/add', album)
  // Filtered by creator and newest first, so the first entry is the album just added and not one
  // of the demo data.
  const { content } = await get('C1001', 'GET /ActivityPhotos/pageQuery', { createdBy: 'user-A1001' })
  const sourceId = content[0]!.id
  for (const who of ['A1001', 'C1001', 'C1001'])
    await get(who, 'POST /SplendidMoment/add', { sourceId, images: [picture, picture] })
  // Three moments by two people: whoever shares twice counts once.
  expect(await get('A1001', 'GET /ActivityPhotos/findById', { id: sourceId })).toMatchObject({ shareNum: 2 })

  const moments = await get('B1001', 'GET /SplendidMoment/query', { sourceId })
  // Moments come newest first, so the last one is the first that was added, by A1001.
  const own = moments.at(-1)!
  const state = async (who: string) => {
    const { liked, likeNum } = (await get(who, 'GET /SplendidMoment/query', { sourceId })).at(-1)!
    return [liked, likeNum]
  }
  // The demo data has likes of its own, so only the difference counts.
  const before = (await get('A1001', 'GET /SplendidMoment/likePageQuery')).totalElements
  // Without isOn each call switches the like. C1001 taps twice and ends without one, so B1001 and
  // A1001 remain, which makes 2. Liking one's own moment counts too.
  for (const who of ['B1001', 'C1001', 'C1001', 'A1001'])
    await get(who, 'GET /SplendidMoment/giveAlike', { id: own.id })
  expect(await state('B1001')).toEqual([true, 2])
  expect(await state('C1001')).toEqual([false, 2])
  expect(await get('A1001', 'GET /SplendidMoment/likePageQuery')).toMatchObject({ totalElements: before + 2 })

  // The refusal must leave the album in place, or the owner's own deletion in the next step would
  // fail.
  expect(await call('C1001', 'DELETE /ActivityPhotos/deleteById', { id: sourceId })).toMatchObject({ code: 1 })
  await get('A1001', 'DELETE /ActivityPhotos/deleteById', { id: sourceId })
  expect(await get('A1001', 'GET /SplendidMoment/likePageQuery')).toMatchObject({ totalElements: before })
  // Both the album and the moment in it must be gone: nothing can be added to the one, and the
  // other can't be liked.
  expect(await call('C1001', 'POST /SplendidMoment/add', { sourceId, images: [picture] })).toMatchObject({
    msg: '活动不存在或已删除',
  })
  expect(await call('C1001', 'GET /SplendidMoment/giveAlike', { id: own.id })).toMatchObject({
    msg: '内容不存在或已删除',
  })
})

test('everybody has his own honours, of the days that he asks for', async () => {
  const honours = async (who: string, query = {}) =>
    (await get(who, 'GET /HonorMedal/userQuery', query)).map(row => row.id)
  const [own, others] = [await honours('A1001'), await honours('A1002')]
  // Without this, the check for shared ids below would also pass on an empty list.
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
  // A real album is sent along, so that a refusal comes from the content and not from a missing
  // album.
  const { content } = await get('A1001', 'GET /ActivityPhotos/pageQuery')
  expect((await call('A1001', name, { sourceId: content[0]!.id, ...sent })).code).not.toBe(0)
})

test('a unit tells what it stands for and who is there today: a district of its teams, too', async () => {
  const read = (orgId: string) => get('A1001', 'GET /TeamCulture/findByOrgId', { orgId })
  // The three teams of the district. Their numbers, added up, must give what the district reports
  // for its teams.
  const teams = await Promise.all(['team-1-1', 'team-1-2', 'team-1-3'].map(read))
  const sum = (field: 'allNum' | 'dutyNum') => teams.reduce((total, team) => total + team[field], 0)
  const district = await read('district-1')
  // allNum counts the district's own people, here those whose ids contain a B, while teamAllNum
  // counts the people in the teams below it.
  expect(district).toMatchObject({
    name: '综采一队',
    teamIdea: '团结一心，干在实处',
    allNum: (await get('B1001', 'GET /User/query', { orgId: 'district-1' })).filter(({ id }) => /B/.test(id)).length,
    teamAllNum: sum('allNum'),
    dutyNum: sum('dutyNum'),
  })
  expect(await call('A1001', 'GET /TeamCulture/findByOrgId', { orgId: 'none' })).toMatchObject({ msg: '单位不存在' })
  // A team counts as its own only team, so both numbers agree. The goal only has to be non-empty.
  expect(teams[0]).toMatchObject({ allNum: teams[0]!.teamAllNum, teamGoal: expect.stringMatching(/./) })
})

test('an album is read as it was filled, and whoever filled it learns who likes it, the newest first', async () => {
  await get('A1002', 'POST /ActivityPhotos/add', album)
  const { content } = await get('C1001', 'GET /ActivityPhotos/pageQuery', { createdBy: 'user-A1002' })
  // Compares just the end of a path, since the server may return it with something in front.
  const path = (end: string) => ({ filePath: expect.stringMatching(`${end}$`) })
  const mapUrl = expect.stringMatching(/a\.png$/)
  expect(content[0]).toMatchObject({ ...album, mapUrl, createdName: '邓金山', shareNum: 0 })
  const sourceId = content[0]!.id
  const video = { filePath: '/files/c.mp4', fileTypeName: 'VIDEO' }
  // Pages of a single like, so that each step between pages shows exactly one row.
  const likesOf = (page = 0) => get('A1002', 'GET /SplendidMoment/likePageQuery', { page, size: 1 })
  const { totalElements: before } = await likesOf()
  await get('A1002', 'POST /SplendidMoment/add', { sourceId, images: [picture, picture] })
  await get('A1003', 'POST /SplendidMoment/add', { sourceId, videos: [video] })
  // The video was added last and therefore comes first. It belongs to A1003, the pictures to
  // A1002.
  const [newer, older] = await get('B1001', 'GET /SplendidMoment/query', { sourceId })
  expect([newer, older]).toMatchObject([
    { author: '袁晓东', images: [], videos: [path('c.mp4')], likeNum: 0, liked: false },
    { author: '邓金山', images: [path('b.png'), path('b.png')], videos: [] },
  ])

  // A switch that is tapped twice in bad signal still says what is wanted.
  for (const isOn of [true, true]) await get('B1001', 'GET /SplendidMoment/giveAlike', { id: older!.id, isOn })
  // This like goes to A1003's moment and must not show up among those that A1002 has received.
  await get('B1001', 'GET /SplendidMoment/giveAlike', { id: newer!.id, isOn: true })
  // Page 0 holds the like just given, page 1 one from before. This needs at least one like in the
  // demo data, or page 0 would already be the last.
  const [last, earlier] = [await likesOf(), await likesOf(1)]
  expect(last).toMatchObject({
    content: [{ author: '王建国', images: [path('b.png'), path('b.png')] }],
    totalElements: before + 1,
    last: false,
  })
  expect(earlier.content[0]!.id).not.toBe(last.content[0]!.id)
  // With before + 1 likes and one on each page, the page numbered before is the last: 4 earlier
  // likes make pages 0 to 4.
  expect(await likesOf(before)).toMatchObject({ last: true })
  // Takes back one like only: the video keeps its own.
  await get('B1001', 'GET /SplendidMoment/giveAlike', { id: older!.id, isOn: false })
  expect(await get('B1001', 'GET /SplendidMoment/query', { sourceId })).toMatchObject([
    { liked: true, likeNum: 1 },
    { liked: false, likeNum: 0 },
  ])
})

test('a story is liked once by each reader, and shown to all', async () => {
  const { id } = (await get('A1001', 'GET /PublicityManuscript/pageQuery')).content[0]!
  // A1001 asks for the same state twice, which must not switch it back. With C1001 that makes 2
  // likes, seen also by B1001, who gave none.
  for (const who of ['A1001', 'A1001', 'C1001'])
    await get(who, 'GET /PublicityManuscript/giveAlike', { id, isOn: true })
  const read = async (who: string) => {
    const story = await get(who, 'GET /PublicityManuscript/findById', { id })
    return [story.liked, story.likeNum, !!story.orgName]
  }
  expect([await read('A1001'), await read('B1001')]).toEqual([
    [true, 2, true],
    [false, 2, true],
  ])
  expect(await call('A1001', 'GET /PublicityManuscript/findById', { id: 'none' })).toMatchObject({
    msg: '稿件不存在或已撤下',
  })
})

test('what somebody has invented is his own to read', async () => {
  const { content } = await get('A1001', 'GET /InnovateRecord/pageQuery')
  // Every row must carry the name of the one who asks, although the request names nobody.
  expect(content.map(({ creator }) => creator)).toEqual(content.map(() => '梁宏伟'))
  const { id } = content[0]!
  // The single record must equal its row in the list, field by field.
  expect(await get('A1001', 'GET /InnovateRecord/findById', { id })).toEqual(content[0])
  // For others the record doesn't exist, so the message is the one for an unknown id.
  expect(await call('C1001', 'GET /InnovateRecord/findById', { id })).toMatchObject({ msg: '创新记录不存在' })
})
