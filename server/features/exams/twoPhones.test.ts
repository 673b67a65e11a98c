/*
 * Plays through one paper opened on two phones, against a test server and a clock that `at` moves.
 * `phoneOf` opens the paper and returns a maker of sheets, which can be handed in later and in any
 * order. The tests share one server and its data, so each takes a user of its own.
 */
import { expect, test, vi } from 'vitest'
import { moveTo, testServer } from '../../testing'

// Set before the server starts, so that it starts on this day too. Only `Date` is faked; real
// timers go on, and awaited calls can finish.
vi.useFakeTimers({ toFake: ['Date'], now: new Date('2027-03-10T09:00:00+08:00') })
const { call, get } = await testServer()

const begin = 'GET /ExaminationPaper/begin'
const add = 'POST /ExaminationUserPaperQuestions/add'
const at = (time: string) => moveTo(`2027-03-10T${time}`)
const paperId = 'paper-safety'
const REFUSED = '《安全生产应知应会考试》已交卷，本次答案不计入成绩'

/** Opens the paper on a phone that answers so many minutes later, and hands in when the time is over or before. */
async function phoneOf(who: string, repeatAnswer = 0, follows?: string) {
  const asked = { paperId, repeatAnswer, ...(follows && { follows }) }
  // The rest, start time and `follows`, goes back with each sheet and ties it to the attempt that
  // this phone opened.
  const { secondsLeft, ...attempt } = await get(who, begin, asked)
  // `minute` counts from the start of the attempt, not from the opening on this phone.
  // `finishStatus` 0 says that the time ran out, 1 that the user handed in before.
  const sheet = (keys: string[], minute?: number, finishStatus = 0) => ({
    ...attempt,
    paperId,
    examList: keys.map((key, place) => ({ id: `${paperId}-${place + 1}`, myanswer: [{ key }] })),
    answerTime: 1800,
    finishStatus,
    repeatAnswer,
    answeredAfter: minute && minute * 60,
  })
  return { minutesLeft: secondsLeft / 60, sheet }
}
const scoreOf = async (who: string) =>
  (await get(who, 'GET /ExaminationPaper/queryUserPaperPage', { size: 100 })).content.find(({ id }) => id === paperId)!
    .score

test('a sheet that was forgotten on another phone changes no result, not that of a repeat either', async () => {
  at('10:00')
  const [forgotten, used] = [await phoneOf('A1001'), await phoneOf('A1001')]
  at('10:10')
  const first = await get('A1001', add, used.sheet(['3', '2'], 9, 1))
  at('10:40')
  // Answered at minute 12, after the 9 of the other sheet, but that one was handed in early and so
  // is final.
  const late = forgotten.sheet(['1'], 12)
  expect(await call('A1001', add, late)).toMatchObject({ code: 1, msg: REFUSED })
  expect(await scoreOf('A1001')).toBe(20)

  // Both repeats name the first result and share one attempt. Once it is handed in, the latest
  // result is another one, and opening with the old `follows` is refused.
  const again = () => phoneOf('A1001', 1, first.userPaperId)
  const [older, newer] = [await again(), await again()]
  await get('A1001', add, newer.sheet(['3'], 1, 1))
  // Nor does it become a new repeat when its page is loaded again.
  await expect(again()).rejects.toThrow(REFUSED)
  // The last of the three leaves out `follows`, like a phone that knows of no earlier result.
  for (const sheet of [late, older.sheet(['1'], 2), { ...older.sheet(['1'], 2), follows: undefined }])
    expect((await call('A1001', add, sheet)).msg).toBe(REFUSED)
  expect(await scoreOf('A1001')).toBe(10)
  expect(first.userPaperId).toBe(older.sheet([]).follows)
})

test.each([
  ['A1002', 'first', [0, 1]],
  ['A1003', 'last', [1, 0]],
])(
  '%s: when the time runs out, the sheet that was answered last counts, also if it arrives %s',
  async (who, _, order) => {
    at('10:00')
    const first = await phoneOf(who)
    at('10:25')
    const second = await phoneOf(who)
    // The second phone joins the attempt begun at 10:00, so at 10:25 it has 5 of the 30 minutes
    // left.
    expect([first.minutesLeft, second.minutesLeft]).toEqual([30, 5])
    at('10:30')
    const sheets = [second.sheet(['3', '2'], 29), first.sheet(['1'], 2)]
    // `call` returns a refusal as a reply, where `get` would throw and end the test.
    for (const place of order) await call(who, add, sheets[place]!)
    expect(await scoreOf(who)).toBe(20)
  },
)

test('a phone that says it was answered after the end was no later than the end', async () => {
  at('10:00')
  const [first, second] = [await phoneOf('A1004'), await phoneOf('A1004')]
  at('10:31')
  await get('A1004', add, first.sheet(['3', '2'], 30))
  // Minute 45 counts as 30 at most, which only equals the first sheet, so that one stays.
  expect((await call('A1004', add, second.sheet(['1'], 45))).msg).toBe(REFUSED)
  expect(await scoreOf('A1004')).toBe(20)
})

test('a phone that says the time is over before it is has handed in for good', async () => {
  at('10:00')
  const phone = await phoneOf('A1007')
  at('10:05')
  await get('A1007', add, phone.sheet(['1'], 4))
  expect((await call('A1007', add, phone.sheet(['3', '2'], 5))).msg).toBe(REFUSED)
})

test('whoever has seen the solutions cannot answer on another phone any more', async () => {
  at('10:00')
  const [first, second] = [await phoneOf('A1005'), await phoneOf('A1005')]
  at('10:30')
  const { userPaperId } = await get('A1005', add, first.sheet([]))
  // Reading the solutions closes the attempt: the sheet answered at minute 29 comes too late even
  // against an empty one.
  await get('A1005', 'GET /ExaminationUserPaperQuestions/findUserPaperQuestionsList', { userPaperId })
  expect((await call('A1005', add, second.sheet(['3', '2'], 29))).msg).toBe(REFUSED)
})

test('a paper that was left beyond its time starts afresh, and goes on when an older sheet arrives', async () => {
  at('10:00')
  const left = await phoneOf('A1011')
  at('11:00')
  const fresh = await phoneOf('A1011')
  expect(fresh.minutesLeft).toBe(30)
  at('11:10')
  expect((await get('A1011', add, left.sheet(['1'], 2))).time).toBe('30分0秒')
  // The attempt of 11:00 still runs until 11:30. `openPaper` compares with the `follows` stored at
  // its start, so the result that has just arrived does not get in the way.
  expect((await phoneOf('A1011')).minutesLeft).toBe(20)
  await get('A1011', add, fresh.sheet(['3', '2'], 10, 1))
  expect(await scoreOf('A1011')).toBe(20)
})
