import { readFileSync } from 'node:fs'
import { expect, test, vi } from 'vitest'
import { client, db } from '../../core/database'
import { outbox } from '../../core/outbox'
import { moveTo, testServer } from '../../testing'
import { sessions } from '../account/tables'
import { ringReminders } from './reminders'
import { sendMessage } from './service'

vi.useFakeTimers({ toFake: ['Date'], now: new Date('2027-05-11T20:00:00+08:00') })
const { get } = await testServer()

test('what a day brings is there at once, and rings in the morning for those who have not read it', async () => {
  const people = ['user-A1001', 'user-C1001']
  db.insert(sessions)
    .values(people.map(userId => ({ id: userId, pushAddress: userId, userId, usedTime: 0 })))
    .run()
  const rung = () => readFileSync(outbox('push'), 'utf8').trim().split('\n')
  const unread = (who: string) => get(who, 'GET /StationMessage/queryCount', { isRead: 0 })
  const before = await unread('A1001')
  sendMessage({ type: 0, title: '停电通知', context: '晚上', receiveIds: people })

  moveTo('2027-05-12T02:00')
  // Somebody opens the app.
  expect(await unread('A1001')).toBeGreaterThan(before + 1)
  sendMessage({ type: 0, title: '停电通知', context: '夜里', receiveIds: people })
  await get('C1001', 'GET /StationMessage/isReadByUserId')
  moveTo('2027-05-12T06:59')
  ringReminders()
  expect(rung()).toHaveLength(4)

  moveTo('2027-05-12T07:00')
  ringReminders()
  ringReminders()
  expect(rung().slice(4)).toEqual([expect.stringMatching(/07:00:00 user-A1001 点检提醒 .+今日需要点检/)])

  // What a colleague has done in the night rings no more, nor what somebody else keeps now.
  moveTo('2027-05-13T02:00')
  await unread('A1001')
  client.exec("UPDATE device SET liable_id = 'user-C1001' WHERE id = 'device-1-1'")
  const checks = await get('C1001', 'GET /DeviceCheckRecord/findDetailMergeCycle', { deviceId: 'device-1-2' })
  const { id, details } = checks[0]!
  const looks = details.map(({ id, standardId }) => ({ id, standardId, isNormal: 0 }))
  await get('C1001', 'POST /DeviceCheckRecord/update', { id, details: looks })
  moveTo('2027-05-13T07:00')
  ringReminders()
  const toCheck = rung()
    .slice(5)
    .filter(line => line.includes('点检提醒'))
  expect(toCheck).toEqual([expect.stringContaining('user-C1001')])

  // By day nobody has to wait.
  moveTo('2027-05-14T09:00')
  await unread('C1001')
  expect(rung().slice(6).join()).toMatch(/09:00:00 user-A1001 点检提醒/)
})
