// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { push } from '../../platform/navigator'
import { pageWith, settled, soon, startApp, top } from '../../testing'
import { pages } from './pages'

const CALL = '/pagesC/vpagesA/signIn/index'
test('a roll call counts as submitted only once it is known who rests', async () => {
  // While this is false, the roll call is answered with code 1, as `Number(!isReached)` gives, and
  // afterwards with 0. The resting person is in the data both times, so only the code may decide
  // whether he counts as known.
  let isReached = false
  const sent: string[] = []
  vi.stubGlobal('fetch', async (address: string, { method }: RequestInit = {}) => {
    if (method === 'POST') sent.push(new URL(address, location.href).pathname.split('/').at(-1)!)
    const resting = [{ shiftType: '休', personSchedulingDetailList: [{ userId: 'user-1', name: '夏继业' }] }]
    const [code, data] = address.includes('querySchedulingGroup') ? [Number(!isReached), resting] : [0, {}]
    return new Response(JSON.stringify({ code, msg: '', data }))
  })
  startApp([pageWith('/start'), ...pages])
  const submit = () => top().querySelector<HTMLElement>('.page-footer button')!.click()

  push(CALL)
  await soon(() => expect(top().querySelector('[role=alert]')).toBeTruthy())
  // `submit` in useSigning first waits for the groups and stops if there are none. Otherwise a
  // failed load would look like a team without anybody at rest, and the roll call would be
  // reported as done.
  submit()
  await settled()
  expect([top().dataset.path, sent]).toEqual([CALL, []])

  isReached = true
  push(CALL)
  await soon(() => expect(top().textContent).toContain('夏继业'))
  submit()
  await soon(() => expect(document.body.textContent).toContain('提交成功'))
  expect(sent).toEqual(['addAttendanceForRest'])
})

/** A server with one man to call on each day. Answers the days for which he is signed in. */
function playServer({ isOpen = 1, days = {} } = {}): string[] {
  // The caller gets this very array, and later requests add to it, so tests can compare it at any
  // moment.
  const signed: string[] = []
  function answer(address: string) {
    const date = new URL(address, location.href).searchParams.get('date')
    // The name carries the day that was asked for, which lets a test read from the page's text
    // whose rows are shown.
    const row = { userId: 'user-1', name: `夏继业${date}`, shiftType: '夜班', isAttendance: 0, isOpen, date }
    const isCall = address.includes('querySchedulingGroup')
    // Every address other than the roll call gets the same object. `days` is spread anew for each
    // answer, so a test can change it while the page is open.
    const data = isCall ? [{ shiftType: '夜班', personSchedulingDetailList: [row] }] : { isSchedule: 1, ...days }
    return { code: 0, msg: '', data }
  }
  vi.stubGlobal('fetch', async (address: string, { method, body }: RequestInit = {}) => {
    const sent = method === 'POST' && JSON.parse(String(body))
    // The body of this request is a list of addresses, answered in the same order. It has to be
    // handled before the line that collects days, since it is a POST as well but signs nobody in.
    if (address.endsWith('/together')) return Response.json({ code: 0, msg: '', data: sent.map(answer) })
    if (sent) signed.push(...sent.map(({ date }: { date: string }) => date))
    return Response.json(answer(address))
  })
  return signed
}

test('a roll call that wakes in the morning is that of the new day', async () => {
  // Only `Date` is replaced. Real timers go on running, so waiting with `soon` still works.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-12-31T22:00:00') })
  const signed = playServer()
  const tap = (label: string) => {
    vi.setSystemTime(Date.now() + 1000)
    ;[...top().querySelectorAll('button')].find(({ textContent }) => textContent!.trim() === label)!.click()
  }
  push(CALL)
  await soon(() => expect(top().textContent).toContain('夏继业2026-12-31'))
  // The batch is left open overnight on purpose. `sign` does nothing while a batch runs, so the
  // single tap in the morning works only because the change of day has ended it.
  tap('批量签到')
  await soon(() => expect(top().textContent).toContain('保存为出勤状态(1)'))

  vi.setSystemTime(new Date('2027-01-01T07:30:00'))
  document.dispatchEvent(new Event('visibilitychange'))
  await soon(() => expect(top().textContent).toContain('夏继业2027-01-01'))
  tap('点击签到')
  await soon(() => expect(signed).toEqual(['2027-01-01']))
  vi.useRealTimers()
})

test.each([
  [1, ['2027-02-01']],
  [0, []],
])('a night shift is signed in after midnight as long as it runs: %i', async (isOpen, expected) => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2027-02-02T02:00:00') })
  const signed = playServer({ isOpen })
  push(CALL, { date: '2027-02-01' })
  await soon(() => expect(top().textContent).toContain('夏继业2027-02-01'))
  const buttons = [...top().querySelectorAll<HTMLButtonElement>('button')]
  // With isOpen 0 there is no such button, hence the optional click. The day is yesterday in both
  // cases, so the flag in the row alone decides.
  buttons.find(({ textContent }) => textContent!.trim() === '点击签到')?.click()
  await settled()
  expect([signed, !!top().querySelector('.page-footer')]).toEqual([expected, !!isOpen])
  vi.useRealTimers()
})

// The two pages name the day differently in their address. The last column is the end of the path
// whose question shows which day is loaded.
test.each([
  ['/pagesB/vpageA/signIn/index', 'date', '/querySchedulingGroup'],
  ['/pagesB/vpageA/salary/weekindex', 'sdate', '/teamDailyArrive'],
])('%s that is left open overnight shows the new day, unless another was chosen', async (path, name, asked) => {
  vi.useFakeTimers({ toFake: ['Date'] })
  // Each pair is the day opened at first and the day expected next morning. 2026-12-31 is today at
  // that time and moves on to 2027-01-01, while 2026-12-30 was chosen and stays.
  for (const [chosen, expected] of [
    ['2026-12-31', '2027-01-01'],
    ['2026-12-30', '2026-12-30'],
  ]) {
    vi.setSystemTime(new Date('2026-12-31T18:00:00'))
    const days: (string | null)[] = []
    const answer = (address: string) => {
      const { pathname, searchParams } = new URL(address, location.href)
      // The two requests call their day `date` and `queryDate`, so whichever is present is noted.
      if (pathname.endsWith(asked)) days.push(searchParams.get('date') ?? searchParams.get('queryDate'))
      return { code: 0, msg: '', data: /Group$|Arrive$/.test(pathname) ? [] : {} }
    }
    vi.stubGlobal('fetch', async (address: string, { body }: RequestInit = {}) =>
      Response.json(
        address.endsWith('/together') ? { ...answer(''), data: JSON.parse(String(body)).map(answer) } : answer(address),
      ),
    )
    push(path, { orgId: 'team-1', [name]: chosen })
    await soon(() => expect(days.at(-1)).toBe(chosen))
    // Loaded again, the page starts from its address.
    expect(location.hash.includes(chosen!)).toBe(chosen === expected)
    vi.setSystemTime(new Date('2027-01-01T07:30:00'))
    // Emptied so that the question of the evening cannot pass for that of the morning.
    days.length = 0
    document.dispatchEvent(new Event('visibilitychange'))
    await soon(() => expect(days.at(-1)).toBe(expected))
    // A late request could still ask for another day, so the last one is compared again once
    // everything is quiet.
    await settled()
    expect(days.at(-1)).toBe(expected)
  }
  vi.useRealTimers()
})

test('a leader at work after midnight calls the shift that he is on, and before a night the coming one', async () => {
  vi.useFakeTimers({ toFake: ['Date'] })
  // At 00:20 on 1 February the working day is still 31 January, while the days to choose from
  // already reach to 1 February.
  const days = { workingDay: '2027-01-31', lastCalledDay: '2027-02-01' }
  const signed = playServer({ days })
  const strip = () =>
    [...top().querySelectorAll('ul')[0]!.querySelectorAll('.number')].map(({ textContent }) => textContent)
  const tap = () => {
    vi.setSystemTime(Date.now() + 1000)
    ;[...top().querySelectorAll('button')].find(({ textContent }) => textContent!.trim() === '点击签到')!.click()
  }
  vi.setSystemTime(new Date('2027-02-01T00:20:00'))
  push(CALL)
  await soon(() => expect(top().textContent).toContain('夏继业2027-01-31'))
  expect([strip().at(-1), top().querySelector('[aria-pressed=true]')!.textContent]).toEqual(['01', '日31'])
  tap()
  await soon(() => expect(signed).toEqual(['2027-01-31']))

  // Changes the object that the stubbed server reads, so the next load sees the new days. At 23:30
  // the working day is already tomorrow.
  Object.assign(days, { workingDay: '2027-02-02', lastCalledDay: '2027-02-02' })
  vi.setSystemTime(new Date('2027-02-01T23:30:00'))
  document.dispatchEvent(new Event('visibilitychange'))
  await soon(() => expect(top().textContent).toContain('夏继业2027-02-02'))
  expect(strip().at(-1)).toBe('02')
  tap()
  await soon(() => expect(signed).toEqual(['2027-01-31', '2027-02-02']))
  vi.useRealTimers()
})
