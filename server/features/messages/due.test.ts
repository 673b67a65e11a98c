/*
 * Checks who is reminded the day before learning, a rectification or an exam is due. Data goes in
 * through services, an endpoint and plain SQL, the clock is moved by hand, and the messages are
 * read back over the endpoint. Both tests share one database and one clock that moves forward, so
 * their order matters.
 */
import { expect, test, vi } from 'vitest'

// Only Date is faked, so real timers keep working for the server. It happens before the dynamic
// imports, so those modules already load with this date.
vi.useFakeTimers({ toFake: ['Date'], now: new Date('2027-05-11T09:00:00+08:00') })
const { client, db } = await import('../../core/database')
const { moveTo, testServer } = await import('../../testing')
const { examPapers, examTakers } = await import('../exams/tables')
const { issueLearning } = await import('../issuedLearning/service')
const { get } = await testServer()

// Clears what the demo data brought, so that the exact lists expected below hold nothing but this
// test's own items.
client.exec('DELETE FROM distribution; DELETE FROM exam_taker; DELETE FROM issue_task; DELETE FROM message')

const remindersOf = async (who: string) =>
  (await get(who, 'GET /StationMessage/pageQuery', { type: 3, size: 100 })).content
    .map(({ title, context }) => `${title} ${context}`)
    .sort()

test('whoever still has something to do is told once, the day before it is due, and not what he has done', async () => {
  const courses = client.prepare('SELECT id, name FROM course WHERE is_publish = 1 AND type = 0 LIMIT 2').all() as {
    id: string
    name: string
  }[]
  // Each course is issued separately, yet one message is expected for both: it names the first and
  // counts 2.
  for (const { id } of courses) {
    const issue = { items: [{ id, kind: 'course' as const }], userIds: ['user-A1001', 'user-A1002'] }
    issueLearning({ ...issue, endTime: '2027-05-13 23:59:59' }, { id: 'user-C1001', orgId: 'team-1-1' })
  }
  // Signs every distribution row for A1002, which makes him done with the learning while A1001
  // still has it open.
  const signature = "INSERT INTO learning_signature SELECT distribution.id, 'user-A1002', knowledge_base_id, '', ?"
  client.prepare(`${signature} FROM distribution`).run(['2027-05-11 09:00:00'])

  const paper = db.select().from(examPapers).get()!
  client.prepare('UPDATE exam_paper SET validity_time_end = ? WHERE id = ?').run(['2027-05-13 18:00:00', paper.id])
  db.insert(examTakers)
    .values([
      { paperId: paper.id, userId: 'user-A1001' },
      { paperId: paper.id, userId: 'user-A1002', finishTime: '2027-05-11 08:00:00' },
    ])
    .run()

  await get('C1001', 'POST /HiddenDangerRecord/add', {
    ...{ type: '1', urgencyDegree: '2', checkLevel: '1', description: '护网缺失', rectifyWayState: 2 },
    ...{ teamRectifyPeriod: '2027-05-13', teamRectifyRequire: '补网', rectifyLeaderId: 'user-A1001' },
    rectifyHelperList: ['user-A1002'],
  })
  expect(await remindersOf('A1001')).toEqual([])

  moveTo('2027-05-12T08:00')
  const told = [
    `学习到期提醒 必学内容“${courses[0]!.name}”等2项明天到期，请及时完成学习。`,
    '整改到期提醒 “护网缺失”的整改明天到期，请及时提交整改结果。',
    `考试到期提醒 考试“${paper.title}”明天截止，请及时作答并交卷。`,
  ].sort()
  expect(await remindersOf('A1001')).toEqual(told)
  // The server starts anew.
  await testServer()
  // On the due day itself the list is unchanged: neither the second server start nor the new day
  // has added a message.
  moveTo('2027-05-13T08:00')
  expect(await remindersOf('A1001')).toEqual(told)
  expect(await remindersOf('A1002')).toEqual([])
})

test('an exam that can be taken tomorrow only is announced with its time, and no other before its last day', async () => {
  client.exec('DELETE FROM distribution; DELETE FROM issue_task; DELETE FROM exam_taker')
  const papers = db.select().from(examPapers).all()
  const announced: string[] = []
  for (const [day, start, fixed] of [
    ['20', '2027-05-21 00:00:00', '2027-05-21 14:00:00'],
    ['22', '2027-05-23 00:00:00', null],
    ['24', '2027-05-24 00:00:00', null],
  ] as const) {
    // Each round adds one text, so the length so far is also the index of the next unused paper.
    const { id, title } = papers[announced.length]!
    // The exam ends on the day after the reminder: day 20 gives 2027-05-21 23:59:59. The first two
    // papers also start on that day, with and without a fixed time, while the third has been open
    // since the 24th and so gets the deadline text.
    const end = `2027-05-${Number(day) + 1} 23:59:59`
    client
      .prepare(
        'UPDATE exam_paper SET validity_time_start = ?, fixed_time_start = ?, validity_time_end = ? WHERE id = ?',
      )
      .run([start, fixed, end, id])
    db.insert(examTakers).values({ paperId: id, userId: 'user-A1003' }).run()
    moveTo(`2027-05-${day}T08:00`)
    const { content } = await get('A1003', 'GET /StationMessage/pageQuery', { type: 3, size: 1 })
    // Cutting out the paper's title leaves empty quotation marks, so the expected texts don't
    // depend on the demo papers.
    announced.push(`${content[0]!.title} ${content[0]!.context.replace(title, '')}`)
  }
  expect(announced).toEqual([
    '考试提醒 考试“”明天14:00起可以作答，仅限当天，请按时参加。',
    '考试提醒 考试“”明天可以作答，仅限当天，请按时参加。',
    '考试到期提醒 考试“”明天截止，请及时作答并交卷。',
  ])
})
