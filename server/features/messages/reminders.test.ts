/*
 * Tests when reminders ring on the phones, as opposed to when they appear as messages. The clock
 * is moved through nights and mornings, a request by any user brings the reminders of the new day,
 * and ringReminders is called by hand. What rang is read from the push outbox, which keeps
 * growing, so later checks skip the lines they already know.
 */
import { readFileSync } from 'node:fs'
import { expect, test, vi } from 'vitest'
import { client, db } from '../../core/database'
import { outbox } from '../../core/outbox'
import { moveTo, testServer } from '../../testing'
import { sessions } from '../account/tables'
import { examPapers, examTakers } from '../exams/tables'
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
  // This is sent directly and not brought by the day, so it rings at once even at night.
  sendMessage({ type: 0, title: '停电通知', context: '夜里', receiveIds: people })
  // C1001 has now read everything, so his reminders from this night drop out of the morning ring.
  await get('C1001', 'GET /StationMessage/isReadByUserId')
  moveTo('2027-05-12T06:59')
  ringReminders()
  // Two messages to two people make 4 lines; one minute before seven nothing has been added.
  expect(rung()).toHaveLength(4)

  moveTo('2027-05-12T07:00')
  ringReminders()
  // The second call finds nothing, because the first has emptied the table of waiting reminders.
  ringReminders()
  expect(rung().slice(4)).toEqual([expect.stringMatching(/07:00:00 user-A1001 点检提醒 .+今日需要点检/)])

  // What a colleague has done in the night rings no more, nor what somebody else keeps now.
  moveTo('2027-05-13T02:00')
  await unread('A1001')
  // The device changes hands after the night's reminders were written, so the morning has to work
  // out anew whom they concern.
  client.exec("UPDATE device SET liable_id = 'user-C1001' WHERE id = 'device-1-1'")
  const checks = await get('C1001', 'GET /DeviceCheckRecord/findDetailMergeCycle', { deviceId: 'device-1-2' })
  const { id, details } = checks[0]!
  const looks = details.map(({ id, standardId }) => ({ id, standardId, isNormal: 0 }))
  await get('C1001', 'POST /DeviceCheckRecord/update', { id, details: looks })
  moveTo('2027-05-13T07:00')
  ringReminders()
  // Skips the 4 direct messages and the one ring of the first morning.
  const toCheck = rung()
    .slice(5)
    .filter(line => line.includes('点检提醒'))
  expect(toCheck).toEqual([expect.stringContaining('user-C1001')])

  // By day nobody has to wait.
  moveTo('2027-05-14T09:00')
  await unread('C1001')
  // At nine it is no longer night, so the request by C1001 makes A1001's phone ring without a call
  // to ringReminders.
  expect(rung().slice(6).join()).toMatch(/09:00:00 user-A1001 点检提醒/)
})

test('what ends tomorrow rings for those who have not done it in the night, and names only what is left', async () => {
  const people = ['user-A1001', 'user-A1002']
  // Sessions with a push address are removed as well, so that the two added below are the ones
  // that ring.
  client.exec(
    "DELETE FROM exam_taker; DELETE FROM distribution; DELETE FROM issue_task; DELETE FROM session WHERE push_address <> ''",
  )
  db.insert(sessions)
    .values(people.map(userId => ({ id: `${userId}-2`, pushAddress: userId, userId, usedTime: 0 })))
    .run()
  const [first, second] = db.select().from(examPapers).all() as [
    typeof examPapers.$inferSelect,
    typeof examPapers.$inferSelect,
  ]
  // Both papers have been open since 1 June and end on the 11th, so on the 10th their deadline is
  // what gets announced.
  client.exec(`UPDATE exam_paper SET validity_time_start = '2027-06-01 00:00:00', fixed_time_start = NULL,
    validity_time_end = '2027-06-11 23:59:59' WHERE id IN ('${first.id}', '${second.id}')`)
  const takers = people.flatMap(userId => [first, second].map(({ id: paperId }) => ({ paperId, userId })))
  db.insert(examTakers).values(takers).run()

  moveTo('2027-06-10T02:00')
  // A1003 takes neither exam; his request merely brings the reminders of the day while both papers
  // are still open for both people.
  await get('A1003', 'GET /StationMessage/queryCount', { isRead: 0 })
  // Of the four pairs of person and paper this finishes three: both of A1001 and the first of
  // A1002. Only A1002 with the second paper is left.
  client.exec(`UPDATE exam_taker SET finish_time = '2027-06-10 03:00:00'
    WHERE user_id = 'user-A1001' OR paper_id = '${first.id}'`)
  moveTo('2027-06-10T07:00')
  ringReminders()
  const rung = readFileSync(outbox('push'), 'utf8').split('\n')
  // The text was written at night about two exams, so naming just the second shows that it is made
  // anew in the morning.
  expect(rung.filter(line => line.includes('考试到期提醒'))).toEqual([
    expect.stringContaining(`user-A1002 考试到期提醒 考试“${second.title}”明天截止`),
  ])
})
