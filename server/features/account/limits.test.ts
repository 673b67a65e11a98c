/*
 * Tests how often somebody may guess passwords, ask for codes and guess codes, and that one
 * person's tries do not use up another's. Most tests call the counting functions directly and use
 * passed to find the first refusal. The counters live on between tests, so the clock is moved
 * instead of clearing them.
 */
import { readFileSync } from 'node:fs'
import { beforeEach, expect, test, vi } from 'vitest'
import { hashPasswordNow, isPassword } from '../../core/passwords'
import { outbox } from '../../core/outbox'
import { beginLogin } from './logins'
import { sendCode, useCode } from './sms'

// What was counted in one test is forgotten in the next.
let days = 0
beforeEach(() => {
  // Two days further for each test, longer than the longest count, which runs for one day. Only
  // Date is faked; real timers keep working.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + (days += 2) * 86_400_000 })
  return () => vi.useRealTimers()
})

/** How many of these go through before one is refused. */
function passed(tries: number, work: (i: number) => void): number {
  for (let i = 0; i < tries; i++) {
    try {
      work(i)
    } catch {
      return i
    }
  }
  return tries
}

// Columns are the tries made, where they come from, how many pass, and how many the owner has
// left. In the third row 4 * 5 = 20 use up the whole address, so he has none; in the last, over
// 100 wrong ones lower his limit from 5 to 2.
test.each([
  ['with his own phone', 5, () => ['mine', 'his'], 5, 0],
  ['with another phone in the same mine', 9, () => ['mine', 'other'], 5, 5],
  ['with ever new phones in the same mine', 50, i => ['mine', `other${i}`], 20, 0],
  ['from elsewhere', 50, () => ['home', 'other'], 5, 5],
  ['from everywhere', 200, i => [`line${i}`, 'other'], 200, 2],
] as [string, number, (i: number) => [string, string], number, number][])(
  'wrong passwords typed %s leave the owner his tries',
  (account, tries, from, guesses, left) => {
    expect(passed(tries, i => beginLogin(account, ...from(i)))).toBe(guesses)
    expect(passed(9, () => beginLogin(account, 'mine', 'his'))).toBe(left)
  },
)

const minuteLater = () => vi.setSystemTime(Date.now() + 60_000)
const phoneOf = (i: number) => String(13_000_000_000 + i)
/**
 * Without the g and m flags, $ is the end of the file, so this reads the code in its last line.
 */
const lastCode = () => /验证码(\d+).*\n$/.exec(readFileSync(outbox('sms'), 'utf8'))![1]!

test('codes are sent to a phone ten times a day for one address, and thirty times for all', () => {
  const ask = (address: string) => () => {
    minuteLater()
    sendCode(phoneOf(0), 'access', address)
  }
  // Three addresses with ten each reach the phone's limit of 30, so the fourth gets nothing.
  expect(['a', 'b', 'c', 'd'].map(address => passed(20, ask(address)))).toEqual([10, 10, 10, 0])
})

test('a stranger has 500 codes sent and guesses 200 times a day, a mine logs in as often as it likes', () => {
  expect(
    passed(800, i => {
      sendCode(phoneOf(i), 'access', 'mine')
      useCode(phoneOf(i), 'access', lastCode(), 'mine')
    }),
  ).toBe(800)
  minuteLater()
  expect(passed(800, i => sendCode(phoneOf(i), 'access', 'stranger'))).toBe(500)
  // Past the limit the message is another one, so the inner expect throws, and passed counts that
  // as the refusal.
  const guess = (i: number) => expect(() => useCode(phoneOf(i), 'access', 'wrong', 'stranger')).toThrow('不正确')
  expect(passed(400, guess)).toBe(200)
})

test('wrong guesses from elsewhere leave the code to whoever has asked for it', () => {
  sendCode(phoneOf(1), 'access', 'home')
  const enter = (code: string, address: string) => () => useCode(phoneOf(1), 'access', code, address)
  // All nine addresses share the count for others: five wrong tries, then the code has expired for
  // them, even when entered rightly.
  for (let i = 0; i < 9; i++) expect(enter('wrong', `line${i}`)).toThrow(i < 5 ? '不正确' : '已失效')
  expect(enter(lastCode(), 'line9')).toThrow('已失效')
  expect(enter(lastCode(), 'home')).not.toThrow()
  expect(enter(lastCode(), 'home')).toThrow('已失效')
})

test('invented names keep nobody waiting', async () => {
  const known = hashPasswordNow('right')
  await isPassword('right', known)
  const start = performance.now()
  const invented = Array.from({ length: 1000 }, () => isPassword('wrong'))
  // The known password is checked while a thousand unknown ones are pending, and must not wait for
  // them all.
  expect(await isPassword('right', known)).toBe(true)
  const waited = performance.now() - start
  expect(await Promise.all(invented)).not.toContain(true)
  expect(waited).toBeLessThan(2000)
})
