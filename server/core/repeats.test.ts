import { createHash } from 'node:crypto'
import type { InjectOptions } from 'fastify'
import { expect, test } from 'vitest'
import { testServer } from '../testing'
import { answerOnce, MOST } from './repeats'

const { server, tokenOf } = await testServer()

test('what is sent again under its name is answered from memory, but not for strangers', async () => {
  const payload = { username: 'A1001', password: createHash('md5').update('Demo1234').digest('hex') }
  const ask = async (options: InjectOptions) =>
    (await server.inject({ ...options, headers: { ...options.headers, 'request-name': 'a' } })).json().data
  const drive = () => ask({ url: '/user/login', headers: { token: tokenOf('A1001') } })
  const logIn = () => ask({ method: 'POST', url: '/login', payload })
  expect(await drive()).toEqual(await drive())
  expect(await logIn()).not.toEqual(await logIn())
})

test('the oldest answers make room for new ones', async () => {
  let times = 0
  const ask = (name: string) => answerOnce(name, async () => `${++times}`.padEnd(MOST / 4))
  for (const name of ['a', 'b', 'c', 'c', 'd']) await ask(name)
  expect(times).toBe(4)
  await ask('d')
  expect(times).toBe(4)
  await ask('a')
  expect(times).toBe(5)
})
