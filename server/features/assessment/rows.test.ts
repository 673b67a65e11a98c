/*
 * Checks what the assessment endpoints answer on 16 March 2027: the rows of a day, rankings, what
 * waits, months, and all that stands in one person's day. Requests go through a test server, while
 * SQL sets up states directly. The tests share the database and run in order, so scores and
 * confirmations of one are still there in the next. That is why a test looks for a month that is
 * still unconfirmed instead of naming a person.
 */
import { expect, test, vi } from 'vitest'
import { rectifiedKinds, type Rectified } from '../../../contract/issues/kinds'
import { client } from '../../core/database'
import { testServer } from '../../testing'
import { findUser } from '../directory/service'

// Stands before testServer(), so that the server starts on this day. Only Date is faked, and
// timers go on.
vi.useFakeTimers({ toFake: ['Date'], now: new Date('2027-03-16T10:00:00+08:00') })
const { get } = await testServer()

const today = '2027-03-16'
const [membersId, other] = ['user-A1001', 'user-A1002']
/**
 * Saves as the leader of the team, since only a leader may and only for his own people.
 */
const save = (rows: object[]) => get('C1001', 'POST /DailyAssess/addAndSave', rows)
/**
 * The detail of a day is for leaders only, so C1001 asks here too.
 */
const dayOf = (assessDate: string, id = membersId) =>
  get('C1001', 'GET /DailyAssess/dailyAssessDetail', { membersId: id, assessDate })

test('a leader reads of each day what somebody had to do, how he was there, and what he got for it', async () => {
  // All his tasks get one name. The row further down must show it once, although taskNum is above
  // 1.
  client.prepare("update daily_task set task_name = '铺轨' where director_id = ?").run([membersId])
  const { dailyTask } = await dayOf(today)
  expect(dailyTask!.length).toBeGreaterThan(1)
  await get('C1001', 'POST /AttendanceDetail/add', [
    { userId: membersId, date: today, attendanceId: 'attendance-type-5' },
  ])
  // The score comes as text and the remark with blanks around it. They are stored as the number
  // 91.5 and trimmed.
  await save([{ membersId, assessDate: today, score: '91.5', description: ' 现场整洁 ' }])

  const rows = await get('A1002', 'GET /DailyAssess/query', { assessDate: today })
  const { name, avatar } = findUser(membersId)!
  // The whole row is compared, so a field that is added or lost fails here. Only the id is left
  // open, as long as it is not empty.
  expect(rows.find(row => row.membersId === membersId)).toEqual({
    ...{ membersId, membersName: name, code: 'A1001', avatar, id: expect.stringMatching(/./), assessDate: today },
    ...{ score: 91.5, description: '现场整洁', isMonthlyAssess: false },
    ...{ taskStatus: true, taskNum: dailyTask!.length, task: '铺轨' },
    ...{ attendanceTypeId: 'attendance-type-5', attendanceTypeName: '旷工', state: 1 },
  })
  // Whoever had work is to be assessed, and comes first.
  const worked = rows.map(({ taskStatus }) => taskStatus)
  expect(worked).toEqual([...worked].sort((a, b) => Number(b) - Number(a)))
  // With only one kind of row, any order would have passed the line above.
  expect(new Set(worked).size).toBe(2)
  // Only the remark is changed.
  await save([{ membersId, assessDate: today, score: 91.5, description: '' }])
  // The empty remark has replaced the old one, and the score is still there.
  const [scored] = await get('A1002', 'GET /DailyAssess/queryFromApp', {
    ...{ membersId, beginAssessDate: today, endAssessDate: today },
  })
  expect(scored).toMatchObject({ score: 91.5, description: '' })
})

test('the scores of a day are those of a team, best first, or of one person', async () => {
  // The first of the two already has 91.5 from the test before, so this replaces a score as well
  // as adding one.
  await save([
    { membersId, assessDate: today, score: 70 },
    { membersId: other, assessDate: today, score: 95 },
  ])
  // B1001 is asked on purpose with an orgId, which names the team for somebody who is not its
  // leader.
  const scores = async (query: object) =>
    (await get('B1001', 'GET /DailyAssess/findAll', { assessDate: today, ...query })).map(row => row.score)
  const ofTeam = await scores({ orgId: 'team-1-1' })
  expect(ofTeam).toEqual([...ofTeam].sort((a, b) => b - a))
  expect(ofTeam).toEqual(expect.arrayContaining([95, 70]))
  // Whoever has no score is left out and not listed with 0.
  expect(ofTeam).not.toContain(0)
  // With a membersId alone the answer holds just his row, here the 70 saved above.
  expect(await scores({ membersId })).toEqual([70])
})

test('what waits to be assessed goes back five weeks, the newest first, and is found by its day and its kind', async () => {
  const assessments = (query: object = {}) => get('C1001', 'GET /Assess/query', query)
  const all = await assessments()
  const times = all.map(({ createdTime }) => createdTime)
  // The times are text of one fixed form, so sorting them as text is sorting by time.
  expect(times).toEqual([...times].sort().reverse())
  const days = all.filter(({ taskType }) => taskType === 0).map(({ assessDate }) => assessDate)
  expect([days[0], days.at(-1)]).toEqual([today, '2027-02-11'])
  // A month waits once it is over.
  expect(all.find(({ taskType }) => taskType === 1)!.assessDate).toBe('2027-02-01')

  const open = all.filter(({ status }) => status === 0)
  // Makes sure that some are done as well, or the filter by status would be tested on one kind
  // only.
  expect(open.length).toBeLessThan(all.length)
  expect([await assessments({ status: 0 }), await assessments({ status: 1 })]).toEqual([
    open,
    all.filter(({ status }) => status === 1),
  ])
  expect(open.every(({ unAssessNum }) => unAssessNum > 0)).toBe(true)
  // The word is in the titles of months and not in those of days.
  expect(await assessments({ blurry: '每月' })).toEqual(all.filter(({ taskType }) => taskType === 1))
  // The blank in front is trimmed. The rest is part of a date and finds 10 to 16 March, since
  // title and date are searched as one text.
  expect(await assessments({ blurry: ' 2027-03-1' })).toEqual(
    all.filter(({ assessDate }) => assessDate.startsWith('2027-03-1')),
  )
  // February goes by its first day but waits only from the moment it is over, so it was created at
  // the start of 1 March.
  expect(all.find(({ assessDate }) => assessDate === '2027-02-01')).toMatchObject({
    createdTime: '2027-03-01 00:00:00',
  })
})

test('a month belongs to the team in which somebody was at its end, and tells sum, average and remark', async () => {
  const query = { assessDate: '2027-02' }
  const months = await get('C1001', 'GET /MonthlyAssess/query', query)
  // An id means that the month is over and has scores, and a null actualScore that nobody has
  // confirmed it.
  const row = months.find(({ id, actualScore }) => id && actualScore === null)!
  const days = await get('C1001', 'GET /DailyAssess/queryFromApp', {
    ...{ membersId: row.membersId, beginAssessDate: '2027-02-01', endAssessDate: '2027-02-28' },
  })
  // The average is over the days with a score, not those of the calendar, and is rounded to
  // hundredths, hence the tolerance.
  expect(row.averageScore).toBeCloseTo(row.sumScore! / days.length, 2)
  // 5 above the sum is accepted only because a remark comes with it.
  await get('C1001', 'PUT /MonthlyAssess/checkUpdate', [
    { ...row, actualScore: row.sumScore! + 5, description: '奖励' },
  ])
  // The size of 100 brings the team onto one page, so that it can be compared with the unpaged
  // list.
  const { content } = await get('B1001', 'GET /MonthlyAssess/pageQuery', { ...query, orgId: 'team-1-1', size: 100 })
  expect(content.map(({ membersId }) => membersId)).toEqual(months.map(({ membersId }) => membersId))
  expect(content.find(({ id }) => id === row.id)).toEqual({
    ...{ ...row, actualScore: row.sumScore! + 5, description: '奖励' },
  })

  // Adds confirmed and waiting, so the number tells who belongs to the team, whatever was
  // confirmed.
  const counted = async (who: string) => {
    const { assessNum, unAssessNum } = (await get(who, 'GET /Assess/query')).find(
      ({ assessDate, taskType }) => taskType === 1 && assessDate === '2027-02-01',
    )!
    return assessNum + unAssessNum
  }
  const before = [await counted('C1001'), await counted('C1002')]
  const stay = client.prepare('insert into stay (user_id, org_id, last_day) values (?, ?, ?)')
  // A stay in the other team that ended on 10 February changes nothing, because he was back by the
  // end of the month.
  stay.run([row.membersId, 'team-1-2', '2027-02-10'])
  expect([await counted('C1001'), await counted('C1002')]).toEqual(before)
  // A stay up to 28 February covers the last day, so his month moves over: one fewer for C1001,
  // one more for C1002.
  stay.run([row.membersId, 'team-1-2', '2027-02-28'])
  expect([await counted('C1001'), await counted('C1002')]).toEqual([before[0]! - 1, before[1]! + 1])
})

test('a month that was confirmed with 0 leaves its days open', async () => {
  const row = (await get('C1001', 'GET /MonthlyAssess/query', { assessDate: '2027-02' })).find(
    ({ id, actualScore }) => id && actualScore === null,
  )!
  // 0 differs from the sum and so needs a remark. It is stored, but only a score above 0 locks the
  // days.
  await get('C1001', 'PUT /MonthlyAssess/checkUpdate', [{ ...row, actualScore: 0, description: '待核实' }])
  const day = { membersId: row.membersId, assessDate: '2027-02-20' }
  // Makes sure that the day has a score. Without one, saving is refused unless there was work to
  // assess that day.
  client
    .prepare("insert or ignore into daily_score (id, members_id, assess_date, score) values ('open', ?, ?, 80)")
    .run([day.membersId, day.assessDate])
  await save([{ ...day, score: 66 }])
  const rows = await get('C1001', 'GET /DailyAssess/query', { assessDate: day.assessDate })
  expect(rows.find(({ membersId }) => membersId === day.membersId)).toMatchObject({ score: 66, isMonthlyAssess: false })
})

test("a year of somebody's days is there to look back on", async () => {
  // A year back from 16 March 2027 is 16 March 2026, so 1 April just falls within it and must be
  // the last month listed.
  client
    .prepare("insert into daily_score (id, members_id, assess_date, score) values ('old', ?, '2026-04-01', 80)")
    .run([membersId])
  const months = Object.keys(await get('A1001', 'GET /DailyAssess/dailyCount'))
  expect([months[0], months.at(-1)]).toEqual(['2027年03月', '2026年04月'])
})

// Four issues are added, one of each kind, all to be put right by the same person. Each must turn
// up in its own field and in no other.
test('what somebody has to put right stands in his day, each kind by itself', async () => {
  const kinds: [Rectified, string][] = [
    ['hidden', 'hiddenDangerRecordFectify'],
    ['quality', 'qualityIssuesFectify'],
    ['standard', 'standardIssuesFectify'],
    ['else', 'unStandardIssuesFectify'],
  ]
  const [plan] = await get('B1001', 'GET /Plan/query')
  // The kind doubles as the description, by which the issue is found again below.
  for (const [kind] of kinds)
    await get('C1001', `POST /${rectifiedKinds[kind].family}/add`, {
      ...{ type: '1', urgencyDegree: '1', checkLevel: '1', checkDate: today, checkTime: today, description: kind },
      planId: plan!.id,
      ...{ isRectify: 0, rectifyWayState: 2, rectifyLeaderId: other, directorList: [other], exDirectorList: [other] },
      ...{ teamRectifyPeriod: today, teamRectifyRequire: '整改' },
    })
  const day = (await dayOf(today, other)) as Record<string, { description: string }[]>
  // Other issues may stand in the same field, so only the four descriptions are compared.
  for (const [kind, field] of kinds)
    expect(
      day[field]!.map(({ description }) => description).filter(text => kinds.some(([name]) => name === text)),
    ).toEqual([kind])
  expect(day.qualityIssues!.map(({ description }) => description)).toContain('quality')

  // Put right is what was accepted, of each kind.
  const rectified = async () =>
    Promise.all(
      kinds.map(
        async ([kind, field]) =>
          ((await dayOf(today, other)) as Record<string, { description: string; isRectify: number }[]>)[field]!.find(
            ({ description }) => description === kind,
          )!.isRectify,
      ),
    )
  // 1 is still to be put right. Setting the status to 4 turns it to 0 for all four kinds.
  expect(await rectified()).toEqual([1, 1, 1, 1])
  client.exec("UPDATE issue SET status = 4 WHERE description IN ('hidden', 'quality', 'standard', 'else')")
  expect(await rectified()).toEqual([0, 0, 0, 0])
})

test('of what somebody had nothing there is nothing, and what was missed comes first', async () => {
  // The question is the one field that is not dropped when there is nothing.
  expect(Object.keys(await dayOf('2020-01-01'))).toEqual(['dailyQuestion'])
  // Something he learned of his own accord, with nothing issued to him: one of the two numbers is
  // enough for the field to appear.
  client
    .prepare(
      "insert into study (id, user_id, kind, item_id, study_duration, created_time) values ('own', ?, 'course', 'any', 60, '2020-01-01 09:00:00')",
    )
    .run([membersId])
  expect(await dayOf('2020-01-01')).toMatchObject({ learningDistribution: { totalLearnNum: 0, learnMyselfNum: 1 } })

  const titles = async () => (await dayOf(today)).exam!.map(({ title }) => title)
  // Takes the paper at the very end, so that it can reach the front only by being missed.
  const last = (await titles()).at(-1)!
  client.prepare('update exam_paper set validity_time_end = ? where title = ?').run([today, last])
  expect((await titles())[0]).toBe(last)
})
