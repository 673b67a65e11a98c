/*
 * Tests daily and monthly scores through the endpoints of a test server, at a fixed time that
 * makes March 2027 the current month. All tests work on one database, so what one saves is still
 * there for the next. They therefore set the scores they depend on first, or compare with values
 * read just before. The later tests confirm months, which locks the days in them.
 */
import { expect, test, vi } from 'vitest'
import { client } from '../../core/database'
import { testServer } from '../../testing'

// The clock is set before the server is made, because the demo scores are laid out relative to
// today. Only Date is faked, so timers run as usual.
vi.useFakeTimers({ toFake: ['Date'], now: new Date('2027-03-16T10:00:00+08:00') })
const { call, get } = await testServer()

const today = '2027-03-16'
const rowsOf = (assessDate = today) => get('C1001', 'GET /DailyAssess/query', { assessDate })
const rowOf = async (membersId: string, assessDate = today) =>
  (await rowsOf(assessDate)).find(row => row.membersId === membersId)!
const countsOf = (assessDate = today) => get('C1001', 'GET /DailyAssess/dailyAssessNum', { assessDate })
const save = (rows: object[], who = 'C1001') => call(who, 'POST /DailyAssess/addAndSave', rows)
const month = (assessDate: string) => get('C1001', 'GET /MonthlyAssess/query', { assessDate })

/**
 * Read once, before any test saves something, so these rows keep a score of null. The tests spread
 * them and put their own values on top.
 */
const unscored = (await rowsOf()).filter(({ score }) => score === null)
const open = unscored.find(({ taskStatus }) => taskStatus)
const other = unscored.find(row => row !== open)

test('a new score counts everywhere, and a second one takes its place', async () => {
  const before = await countsOf()
  // Whoever had no work and has no score is part of sumPerson, but of neither other count.
  expect(before.noDailyPerson).toBe((await rowsOf()).filter(row => row.taskStatus && row.score === null).length)

  // A score may come as text or as a number. The second save replaces the first, so the counts
  // below move by one, not by two.
  for (const score of ['99.25', 100]) {
    expect((await save([{ ...open, score, description: '辛苦了' }])).code).toBe(0)
    expect(await rowOf(open!.membersId)).toMatchObject({ score: Number(score), description: '辛苦了' })
  }
  expect(await countsOf()).toEqual({
    sumPerson: before.sumPerson,
    dailyPerson: before.dailyPerson + 1,
    noDailyPerson: before.noDailyPerson - 1,
  })
  const teams = await get('B1001', 'GET /DailyAssess/dailyAssessNumForEveryTeam', { assessDate: today })
  const { dailyPerson: num, sumPerson } = await countsOf()
  // Whoever looks from above counts everybody without a score, also those who had no work.
  const ofTeam = { sumPerson, num, noDailyPerson: sumPerson - num }
  expect(teams.find(({ orgId }) => orgId === 'team-1-1')).toMatchObject(ofTeam)
  // The district must count the same people as its teams together, with nobody left out or counted
  // twice.
  const district = await get('B1001', 'GET /DailyAssess/dailyAssessNum', { assessDate: today })
  expect(district.sumPerson).toBe(teams.reduce((sum, team) => sum + team.sumPerson, 0))
})

test('equal scores share a rank, and who has none comes last without one', async () => {
  await save([
    { ...open, score: 100 },
    { ...other, score: 100 },
  ])
  const ranking = await get('A1001', 'GET /DailyAssess/queryAssessDetail', { assessDate: today })
  const ranks = ranking.map(({ rank }) => rank)
  // A rank is one more than the number of better scores, so after two at 100 the next is 1 + 2 =
  // 3. Demo scores reach 98.75 at most, so the two saved here lead.
  expect(ranks.slice(0, 3)).toEqual([1, 1, 3])
  expect(ranking.filter(({ score }) => score === null).every(({ rank }) => rank === null)).toBe(true)
  // The first null comes right after the last rank, so nobody without a score stands among the
  // ranked.
  expect(ranks.indexOf(null)).toBe(ranks.filter(rank => rank !== null).length)
})

test.each<[string, object, RegExp]>([
  ['three decimals', { score: 1.005 }, /最多两位小数/],
  ['ten digits', { score: '1000000000' }, /最多两位小数/],
  ['a negative score', { score: '-3' }, /最多两位小数/],
  ['no number', { score: '九十' }, /最多两位小数/],
  ['somebody of another team', { membersId: 'user-C1002' }, /本班组/],
  ['a score over one that has been changed since', { loaded: [{ score: 80 }] }, /得分已改为88/],
  ['the same from an earlier phone', { score: 70, knownScore: '80' }, /得分已改为88/],
])('%s is refused, and the whole save with it', async (_, changes, reason) => {
  // Sets known scores, so that it does not matter what earlier cases left behind.
  await save([
    { ...open, score: 88 },
    { ...other, score: 77 },
  ])
  // The good row comes first: a save that wrote row by row would leave 60 there. The 77 expected
  // below shows that nothing was written.
  const { code, msg } = await save([
    { ...other, score: 60 },
    { ...open, score: 90, ...changes },
  ])
  expect(code).not.toBe(0)
  expect(msg).toMatch(reason)
  expect(await rowOf(open!.membersId)).toMatchObject({ score: 88 })
  expect(await rowOf(other!.membersId)).toMatchObject({ score: 77 })
})

test('what a page only shows does not replace what has been changed since', async () => {
  await save([{ ...open, score: 88 }])
  // The score sent equals knownScore, so this row only repeats what the page had loaded. It is
  // accepted, but the newer 88 stays. Sending 70 with a known 80 is a real change, and is refused
  // in the cases above.
  expect((await save([{ ...open, score: 80, knownScore: '80' }])).code).toBe(0)
  expect(await rowOf(open!.membersId)).toMatchObject({ score: 88 })
})

test('only the leader of the team gives scores and sees the details of a day', async () => {
  // The name passed to expect tells in a failure which account of the loop it was.
  for (const who of ['A1001', 'B1001', 'C1002']) {
    expect((await save([{ ...open, score: 1 }], who)).code, who).not.toBe(0)
    const day = { membersId: open!.membersId, assessDate: today }
    expect((await call(who, 'GET /DailyAssess/dailyAssessDetail', day)).code, who).not.toBe(0)
  }
})

test('a confirmed month locks its days, and the month is done once everybody is confirmed', async () => {
  // A month to be confirmed is listed under its first day, and its status turns from 0 to 1 once
  // nobody is waiting.
  const stateOf = async () =>
    (await get('C1001', 'GET /Assess/query')).find(row => row.taskType === 1 && row.assessDate === '2027-02-01')!.status
  // The demo data confirm February for one person of each team only, so the others who have a sum
  // are still waiting.
  const waiting = (await month('2027-02')).filter(row => row.id && row.actualScore === null)
  const [first] = waiting
  const days = await get('C1001', 'GET /DailyAssess/queryFromApp', {
    membersId: first!.membersId,
    beginAssessDate: '2027-02-01',
    endAssessDate: '2027-02-28',
  })
  // Compared in hundredths and rounded, so that small errors from adding fractions do not matter.
  expect(Math.round(days.reduce((sum, { score }) => sum + score! * 100, 0))).toBe(first!.sumScore! * 100)
  expect(await stateOf()).toBe(0)

  // Everybody gets exactly his sum, so no remark is needed.
  const confirmed = waiting.map(row => ({ ...row, actualScore: row.sumScore }))
  expect((await call('C1001', 'PUT /MonthlyAssess/checkUpdate', confirmed)).code).toBe(0)
  expect(await stateOf()).toBe(1)

  const day = await rowOf(first!.membersId, days[0]!.assessDate)
  expect(day.isMonthlyAssess).toBe(true)
  // A locked day that comes back unchanged is accepted, so a page may send it along with others.
  // Only a different score is refused.
  expect((await save([day])).code).toBe(0)
  expect(await save([{ ...day, score: 1 }])).toMatchObject({ code: 1, msg: expect.stringContaining('考核已确认') })
  expect(await rowOf(first!.membersId, day.assessDate)).toEqual(day)
})

test('confirming a month does not replace what has been confirmed since', async () => {
  // The demo data confirm January for everybody, so there is a stored score to start from.
  const row = (await month('2027-01')).find(({ actualScore }) => actualScore !== null)!
  const confirm = (actualScore: number, knownScore: string) =>
    call('C1001', 'PUT /MonthlyAssess/checkUpdate', [{ ...row, actualScore, knownScore }])
  // The known score is the stored one, so this change goes through and 70 is stored from here on.
  expect((await confirm(70, String(row.actualScore))).code).toBe(0)
  // Neither an empty known score nor 80 agrees with the stored 70, so 90 is refused both times.
  // Sending 80 with a known 80 changes nothing for the sender: it succeeds and leaves the 70
  // alone.
  for (const known of ['', '80']) expect((await confirm(90, known)).msg).toMatch(/得分已改为70/)
  expect((await confirm(80, '80')).code).toBe(0)
  expect((await month('2027-01')).find(({ id }) => id === row.id)!.actualScore).toBe(70)
})

test('a month is not confirmed without a remark against a sum that has changed since', async () => {
  const row = (await month('2027-01')).find(({ id }) => id)!
  const day = `${row.assessDate}-20`
  // Written straight into the table, because this month is confirmed and the endpoint refuses
  // changed scores in it. The day needs a score already, or the sum would stay as it was.
  client
    .prepare('update daily_score set score = score - 1 where members_id = ? and assess_date = ?')
    .run([row.membersId, day])
  const sum = row.sumScore! - 1
  // Sends the sum from before the change, which is now one point too high. Without a remark that
  // is refused, and the message names the new sum.
  const confirm = (description: string) =>
    call('C1001', 'PUT /MonthlyAssess/checkUpdate', [{ ...row, actualScore: row.sumScore, description }])
  expect((await confirm('')).msg).toBe(`${row.membersName}本月应得分为${sum}，实际得分不同，请输入备注说明`)
  expect((await confirm('补一天')).code).toBe(0)
  // The rule holds in the other direction too: one point below the sum also needs a remark.
  const less = { ...row, actualScore: sum - 1, description: '' }
  expect((await call('C1001', 'PUT /MonthlyAssess/checkUpdate', [less])).msg).toContain('请输入备注说明')
})

test('a month is confirmed for the right month, once it is over', async () => {
  const row = (await month('2027-02')).find(({ id }) => id)!
  const confirm = (changes: object, who = 'C1001') =>
    call(who, 'PUT /MonthlyAssess/checkUpdate', [{ ...row, actualScore: 7, ...changes }])
  // The first case sends an id of February with the month January. In the second both agree, but
  // March is still running. The third has too many decimals.
  for (const changes of [
    { assessDate: '2027-01' },
    { id: row.id.replace('-02', '-03'), assessDate: '2027-03' },
    { actualScore: 1.005 },
  ])
    expect((await confirm(changes)).code, JSON.stringify(changes)).toBe(1)
  expect((await confirm({}, 'C1002')).code).toBe(1)
  // The whole row is compared, so none of the refused calls left a trace in it.
  expect((await month('2027-02')).find(({ id }) => id === row.id)).toEqual(row)
})

test('everybody reads his own days and months, the newest first', async () => {
  const days = await get('A1001', 'GET /DailyAssess/dailyCount')
  // Keys like these keep the order in which they were added, so the order of the object is the
  // order of the months.
  expect(Object.keys(days).slice(0, 2)).toEqual(['2027年03月', '2027年02月'])
  expect(days['2027年03月']![0]!.assessDate > days['2027年03月']!.at(-1)!.assessDate).toBe(true)
  const months = await get('A1001', 'GET /MonthlyAssess/monthlyCount')
  expect(months['2027年']!.map(({ assessDate }) => assessDate)).toEqual(['2027-03', '2027-02', '2027-01'])
  // The second entry is February. It carries the month alone, as the year is already the key.
  expect((await get('A1001', 'GET /MonthlyAssess/monthlMyCount'))['2027年']![1]!.assessDate).toBe('02月')
})

test('the details of a day hold what somebody had to do then, and what he left undone', async () => {
  const dayOf = (assessDate: string) =>
    get('C1001', 'GET /DailyAssess/dailyAssessDetail', { membersId: 'user-A1001', assessDate })
  const violation = {
    occurTime: '2027-03-15',
    userList: ['user-A1001'],
    nature: '1',
    type: '1',
    checkLevel: '1',
    description: '未系安全带',
    disposeResult: '批评教育',
  }
  await get('C1001', 'POST /ThreeViolateRecord/add', violation)
  expect((await dayOf('2027-03-15')).threeViolateRecord).toMatchObject([
    { description: '未系安全带', userNames: expect.any(String), disposeResult: '批评教育' },
  ])
  const { threeViolateRecord, dailyTask, dailyQuestion, deviceCheckRecord } = await dayOf(today)
  // A day without violations has no such field at all, rather than an empty list.
  expect(threeViolateRecord).toBeUndefined()
  expect(dailyTask).toHaveLength((await rowOf('user-A1001')).taskNum)
  expect(dailyTask!.some(({ exceptionFlag }) => exceptionFlag === 1)).toBe(true)
  expect(dailyQuestion).toMatchObject({ isAnswer: 1 })
  // Here exceptionFlag is a number of checks, not a yes or no as in dailyTask: with three planned
  // and one done it is 2.
  expect(deviceCheckRecord!.exceptionFlag).toBe(deviceCheckRecord!.planCheckNum - deviceCheckRecord!.actualCheckNum)
})
