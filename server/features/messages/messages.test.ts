import { expect, test } from 'vitest'
import { testServer } from '../../testing'
import { sendMessage } from './service'

const { get } = await testServer()

test('messages are counted and read by their receiver alone, type by type', async () => {
  const unreadOf = (who: string) => get(who, 'GET /StationMessage/queryCount', { isRead: 0 })
  await get('A1001', 'GET /StationMessage/isReadByUserId')
  const others = await unreadOf('A1002')
  expect(others).toBeGreaterThan(0)
  expect(await unreadOf('A1001')).toBe(0)

  sendMessage(
    { type: 1, title: '任务下发', context: '新的任务', receiveIds: ['user-A1001', 'user-A1001'] },
    '2099-01-01 08:00:00',
  )
  sendMessage({ type: 6, title: '隐患待整改', context: '顶板', receiveIds: ['user-A1001'] })
  expect(await unreadOf('A1001')).toBe(2)
  expect((await get('A1001', 'GET /StationMessage/sortQuery'))[1]).toMatchObject({ title: '任务下发', notreadNum: 1 })

  await get('A1001', 'GET /StationMessage/isRead', { type: 1 })
  expect(await unreadOf('A1001')).toBe(1)
  // Whatever id a phone sends along, it is about its own messages.
  await get('A1001', 'GET /StationMessage/isReadByUserId', { userId: 'user-A1002' })
  expect([await unreadOf('A1001'), await unreadOf('A1002')]).toEqual([0, others])
})
