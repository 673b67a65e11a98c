import { expect, test, vi } from 'vitest'
import { eq } from 'drizzle-orm'
import { db } from '../../core/database'
import { testServer } from '../../testing'
import { sessionIdOf } from '../account/service'
import { sessions } from '../account/tables'
import { users } from '../directory/tables'
import { markMatch } from './marking'

const { server, get, tokenOf } = await testServer()
const { token } = await get('A1001', 'GET /user/login')

const ask = async (url: string, query: object, key = token) =>
  (await server.inject({ url, query: query as Record<string, string>, headers: { token: key } })).json()
const list = async (filePath: string, query = {}) =>
  (await ask('/panFile/getfilelist', { filePath, ...query })).data.list

test('folders are listed page by page, and searched with all below them', async () => {
  const first = await list('/党政工团', { currentPage: 1, pageCount: 20 })
  const second = await list('/党政工团', { currentPage: 2, pageCount: 20 })
  expect(first).toHaveLength(20)
  expect(second.length).toBeGreaterThan(0)
  expect(first.slice(0, 4).every(({ isDir }: { isDir: number }) => isDir === 1)).toBe(true)
  expect((await list('/党政工团/01 党建工作'))[0]).toMatchObject({ fileName: '学习资料', isDir: 1 })
  const { data } = await ask('/panFile/search', { filePath: '/党政工团/01 党建工作', fileName: '学习' })
  expect(data.map(({ highLight }: { highLight: { fileName: string[] } }) => highLight.fileName[0])).toEqual([
    '<em>学习</em>资料',
    '<em>学习</em>笔记模板',
    '<em>学习</em>计划',
  ])
  expect((await ask('/panFile/search', { filePath: '/党政工团/01', fileName: '学习' })).data).toEqual([])
})

test('a file opens with the token of the drive or with its own link, in parts too', async () => {
  const file = (await list('/党政工团')).find(({ extendName }: { extendName: string }) => extendName === 'mp4')
  const open = (query: object, headers = {}) =>
    server.inject({ url: '/filetransfer/preview', query: { userFileId: file.id, ...query }, headers })
  expect(await open({ token })).toMatchObject({ statusCode: 200, headers: { 'content-type': 'video/mp4' } })
  expect((await open({ token }, { range: 'bytes=0-99' })).rawPayload).toHaveLength(100)
  expect((await open({ token, isMin: 'true' })).headers['content-type']).toBe('image/jpeg')
  const saved = await server.inject({ url: '/filetransfer/downloadfile', query: { userFileId: file.id, token } })
  const name = encodeURIComponent(`${file.fileName}.mp4`)
  expect([(await open({ token })).headers, saved.headers].map(headers => headers['content-disposition'])).toEqual([
    `inline; filename*=UTF-8''${name}`,
    `attachment; filename*=UTF-8''${name}`,
  ])
  for (const query of [{}, { token: tokenOf('A1001') }, { shareBatchNum: 'x' }])
    expect((await open(query)).statusCode).toBe(404)
})

test('the key in a listing lasts a day, a shared one as long as the account of whoever shared it', async () => {
  const file = (await list('/党政工团')).find(({ isDir }: { isDir: number }) => !isDir)
  const { shareBatchNum } = (await ask('/panFile/share', { userFileId: file.id })).data
  const open = async (shareBatchNum: string, userFileId = file.id) =>
    (await server.inject({ url: '/filetransfer/preview', query: { userFileId, shareBatchNum } })).statusCode
  const other = (await list('/党政工团')).find(({ id, isDir }: typeof file) => !isDir && id !== file.id)
  expect([await open(file.shareBatchNum), await open(shareBatchNum), await open(shareBatchNum, other.id)]).toEqual([
    200, 200, 404,
  ])
  // Without its last day a key is no other key.
  expect(await open(file.shareBatchNum.replace(/\.[\d-]+\./, '..'))).toBe(404)

  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 86_400_000 })
  expect(await open(file.shareBatchNum)).toBe(200)
  vi.setSystemTime(Date.now() + 86_400_000)
  expect([await open(file.shareBatchNum), await open(shareBatchNum)]).toEqual([404, 200])
  vi.useRealTimers()
  const account = (isDisabled: number) => db.update(users).set({ isDisabled }).where(eq(users.id, 'user-A1001')).run()
  account(1)
  expect([await open(file.shareBatchNum), await open(shareBatchNum)]).toEqual([404, 404])
  account(0)
})

test('marks belong to whoever sets them, and the drive closes with the session', async () => {
  const [file] = (await list('/党政工团')).filter(({ isDir }: { isDir: number }) => !isDir)
  const marked = async () => (await list('/党政工团')).find(({ id }: { id: string }) => id === file.id).isCollection
  const collect = (isOn?: boolean) =>
    server.inject({
      method: 'POST',
      url: '/panFile/changeCollection',
      payload: { userFileId: file.id, isOn },
      headers: { token },
    })
  const other = (await get('A1002', 'GET /user/login')).token
  for (const isOn of [undefined, true]) {
    await collect(isOn)
    expect(await marked()).toBe(1)
  }
  const { data } = await ask('/panFile/getfilelist', { filePath: '/党政工团' }, other)
  expect(data.list.filter(({ isCollection }: { isCollection: number | null }) => isCollection)).toEqual([])
  await collect()
  expect(await marked()).toBeNull()

  // Who opens the drive anew closes it where it was open before.
  const check = async (key: string) => (await ask('/user/checkuserlogininfo', {}, key)).code
  expect(await check(other)).toBe(0)
  const newer = (await get('A1002', 'GET /user/login')).token
  expect([await check(newer), await check(other)]).toEqual([0, 1])

  db.delete(sessions)
    .where(eq(sessions.id, sessionIdOf(tokenOf('A1001'))))
    .run()
  const refused = await ask('/panFile/getfilelist', { filePath: '/党政工团' })
  expect(refused.code).not.toBe(0)
  expect(refused.msg).not.toBe('登录状态已过期')
})

test('a name is no markup', () => expect(markMatch('<b>A&b</b>', 'a&')).toBe('&#60;b&#62;<em>A&#38;</em>b&#60;/b&#62;'))
