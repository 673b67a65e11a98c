import { expect, test } from 'vitest'
import { SESSION_ENDED } from '../../contract/core/endpoint'
import { testServer } from '../testing'

const { server, tokenOf } = await testServer()

const form = 'application/x-www-form-urlencoded'
const large = 'a=&'.repeat(100_000)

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
