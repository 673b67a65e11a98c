/*
 * Tests messages from sending to reading, and their way to the phones. The first test goes through
 * the endpoints and compares two users, so that a change leaking from one to the other shows up.
 * The second sends inside and outside a transaction and looks at the outbox file, then at a small
 * local server that plays the gateway.
 */
import { createServer } from 'node:http'
import { readFileSync } from 'node:fs'
import { text } from 'node:stream/consumers'
import { expect, test } from 'vitest'
import { db, transaction } from '../../core/database'
import { outbox } from '../../core/outbox'
import { settings } from '../../core/settings'
import { testServer } from '../../testing'
import { sessions } from '../account/tables'
import { sendMessage } from './service'

const { get } = await testServer()

test('messages are counted and read by their receiver alone, type by type', async () => {
  const unreadOf = (who: string) => get(who, 'GET /StationMessage/queryCount', { isRead: 0 })
  // Brings A1001 down to zero unread, so the counts below come from this test's messages alone.
  await get('A1001', 'GET /StationMessage/isReadByUserId')
  const others = await unreadOf('A1002')
  expect(others).toBeGreaterThan(0)
  expect(await unreadOf('A1001')).toBe(0)

  // The receiver is named twice but gets one message: with the next one the count is 2, not 3.
  sendMessage(
    { type: 1, title: '临时任务', context: '新的任务', receiveIds: ['user-A1001', 'user-A1001'] },
    '2099-01-01 08:00:00',
  )
  sendMessage({ type: 6, title: '隐患待整改', context: '顶板', receiveIds: ['user-A1001'] })
  expect(await unreadOf('A1001')).toBe(2)
  expect((await get('A1001', 'GET /StationMessage/sortQuery'))[1]).toMatchObject({ title: '临时任务', notreadNum: 1 })

  const ofTasks = await get('A1001', 'GET /StationMessage/pageQuery', { type: 1 })
  expect(ofTasks.content[0]).toMatchObject({ title: '临时任务', context: '新的任务', sendTime: '2099-01-01 08:00:00' })
  expect(new Set(ofTasks.content.map(({ type }) => type))).toEqual(new Set([1]))

  await get('A1001', 'GET /StationMessage/isRead', { type: 1 })
  expect(await unreadOf('A1001')).toBe(1)
  // Whatever id a phone sends along, it is about its own messages.
  await get('A1001', 'GET /StationMessage/isReadByUserId', { userId: 'user-A1002' })
  // A1002 still has as many unread as at the start, so the foreign id sent along had no effect.
  expect([await unreadOf('A1001'), await unreadOf('A1002')]).toEqual([0, others])
})

test('a message goes to the phones of its receivers once it holds: to the file, or to the gateway', async () => {
  const phones = ['phone-1', 'phone-2', 'web-1']
  db.insert(sessions)
    .values(phones.map(id => ({ id, pushAddress: id, userId: 'user-A1003', usedTime: 0 })))
    .run()
  const tell = (title: string) =>
    sendMessage({ type: 0, title, context: '请\n查看', receiveIds: ['user-A1003', 'user-A1004'] })
  // The push waits for the commit. This transaction is rolled back, so its title must not turn up
  // in the file.
  expect(() =>
    transaction(() => {
      tell('已撤回')
      throw new Error('undone')
    }),
  ).toThrow('undone')
  transaction(() => tell('班前会'))
  // One line for each of the three sessions, the browser included, and with the line break turned
  // into a space.
  expect(readFileSync(outbox('push'), 'utf8').match(/user-.*/g)).toEqual(Array(3).fill('user-A1003 班前会 请 查看'))

  const gateway = createServer()
  // The handler is in place before anything is sent, so the request can't be missed.
  const request = new Promise<unknown[]>(resolve =>
    gateway.on('request', async (message, reply) => {
      reply.end()
      resolve([message.headers.authorization, JSON.parse(await text(message))])
    }),
  )
  // Port 0 lets the system pick a free port, which is read back for pushUrl.
  await new Promise<void>(ready => gateway.listen(0, '127.0.0.1', ready))
  Object.assign(settings, {
    pushUrl: `http://127.0.0.1:${(gateway.address() as { port: number }).port}`,
    pushKey: 'secret',
  })
  tell('停电通知')
  // Unlike the file, the gateway gets a single request that leaves out web-1 and keeps the line
  // break.
  expect(await request).toEqual(['Bearer secret', { to: ['phone-1', 'phone-2'], title: '停电通知', text: '请\n查看' }])
  // The settings object is shared, so without this later pushes would go to the closed server.
  settings.pushUrl = undefined
  gateway.close()
})
