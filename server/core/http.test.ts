/*
 * Sends requests through the whole server without a network and checks the envelope that comes
 * back. One server from testServer is shared by most tests, while the test of notes and file
 * addresses builds its own with a single open endpoint. Limits per person are tried with different
 * members, so that what one uses up does not disturb another.
 */
import { expect, test, vi } from 'vitest'
import { openEndpoint, SESSION_ENDED } from '../../contract/core/endpoint'
import { Text, Type } from '../../contract/core/schema'
import { testServer } from '../testing'
import { today } from './dates'
import { addEndpoints, createServer } from './http'
import { settings } from './settings'

const { server, call, tokenOf } = await testServer()

const form = 'application/x-www-form-urlencoded'
/**
 * 300,000 bytes: more than the 16,384 a stranger may send, less than the 4,194,304 of a member.
 */
const large = 'a=&'.repeat(100_000)

// The broken JSON is answered with the ended session, which proves that the body is not parsed
// before the token is checked.
test.each([
  ['a large form from a stranger', '/login', form, large, '', '提交的内容过大'],
  ['one to an address that is none', '/nowhere', form, large, '', '提交的内容过大'],
  ['anything that takes a session', '/DailyTask/submitDailyTask', 'application/json', '{', '', SESSION_ENDED],
  ['a file where none is taken', '/login', 'multipart/form-data; boundary=a', '--a--', '', '请求格式不正确'],
  ['a large form of a member', '/ExamDetail/collectiondel', form, `id=a&${large}`, 'A1001', ''],
])('%s', async (_, url, type, payload, who, msg) => {
  const headers = { 'content-type': type, ...(who && { token: tokenOf(who) }) }
  expect((await server.inject({ method: 'POST', url, headers, payload })).json().msg).toBe(msg)
})

test('something to know is said beside an answer, and files have the address of the server that is asked', async () => {
  const own = createServer()
  const endpoints = { 'POST /photo': openEndpoint(Type.Object({ a: Type.Integer() }), Type.Object({ photo: Text })) }
  addEndpoints(own, () => undefined, endpoints, {
    'POST /photo'({ a }, { addNote }) {
      if (a > 0) addNote('另一张已删除')
      // The code sits on the cause, as when a failed query wraps the error of the database.
      if (a < 0) throw new Error('query', { cause: Object.assign(new Error('full'), { code: 'SQLITE_FULL' }) })
      return { photo: '/files/a.png', secret: 'not declared' }
    },
  })
  const ask = async (a: number) => (await own.inject({ method: 'POST', url: `/photo?a=${a}`, payload: {} })).json()
  // The secret is gone because the response schema does not declare it.
  expect(await ask(1)).toEqual({ code: 0, msg: '另一张已删除', data: { photo: 'http://localhost:80/files/a.png' } })
  settings.publicUrl = 'https://teams.example'
  expect(await ask(0)).toEqual({ code: 0, msg: '', data: { photo: 'https://teams.example/files/a.png' } })
  settings.publicUrl = undefined
  const printed = vi.spyOn(console, 'error').mockImplementation(() => {})
  expect(await ask(-1)).toMatchObject({ code: 507, msg: '服务器存储空间不足，请联系管理员' })
  expect(printed).toHaveBeenCalledWith(expect.stringContaining('磁盘已满'))
  // %E0 alone is no complete UTF-8 character, so the address fails before a route is found.
  expect((await own.inject('/%E0')).json()).toMatchObject({ msg: '请求格式不正确' })
})

test('who has sent too much today still reports a danger, and others go on', async () => {
  const send = async (who: string, length: number) =>
    (
      await call(
        who,
        'POST /AttendanceDetail/add',
        Array(length).fill({ userId: 'nobody', date: today(), tenantId: 'a'.repeat(9000) }),
      )
    ).msg
  const answers = new Set<string>()
  // Each request carries about 450 KB. The set keeps answers in order of first appearance, so the
  // limit must come after the ordinary refusal, and refused records count towards it.
  for (let i = 0; i < 60; i++) answers.add(await send('A1002', 50))
  expect([...answers]).toEqual(['人员不存在', '今天提交的内容过多，请明天再试'])
  expect([await send('A1002', 5), await send('A1003', 50)]).toEqual(['人员不存在', '人员不存在'])
})

test('one person has three reports drawn at a time', async () => {
  const ask = (who: string) => call(who, 'GET /Device/exportPdf')
  const codes = (await Promise.all([...Array(9).fill('A1001'), 'A1002'].map(ask))).map(({ code }) => code)
  expect(codes).toEqual([0, 0, 0, 1, 1, 1, 1, 1, 1, 0])
  // The places are free again once the first reports are done.
  expect((await ask('A1001')).code).toBe(0)
})
