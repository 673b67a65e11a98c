import { afterAll, expect, test, vi } from 'vitest'

vi.useFakeTimers({ toFake: ['Date'], now: new Date('2027-03-16T07:00:00+08:00') })
afterAll(() => void vi.useRealTimers())
const { moveTo, planShifts, testServer } = await import('../../testing')
const { client } = await import('../../core/database')
const { call, decide, get } = await testServer()

const date = '2027-03-16'
client.exec(`delete from attendance where date = '${date}'`)
const [ON_DUTY, LATE] = ['attendance-type-1', 'attendance-type-4']
type Step = 'asks' | 'is granted it' | 'is signed in' | 'is late' | 'is corrected'
test.each<[who: string, steps: Step[], type: string]>([
  ['A1011', ['is signed in', 'asks', 'is granted it'], '病假'],
  ['A1012', ['is signed in', 'asks', 'is granted it', 'is corrected'], '出勤'],
  ['A1013', ['asks', 'is signed in', 'is granted it'], '出勤'],
  ['A1014', ['asks', 'is granted it', 'is signed in'], '出勤'],
  ['A1015', ['is late', 'asks', 'is granted it'], '迟到'],
  ['A1016', ['is signed in', 'asks'], '出勤'],
])('of %s, who %j in this order, the day says %s', async (who, steps, type) => {
  const userId = `user-${who}`
  planShifts('team-1-2', { [date]: '白班' }, [who])
  const record = async (attendanceId?: string) =>
    expect(await call('C1002', 'POST /AttendanceDetail/add', [{ userId, date, attendanceId }])).toMatchObject({
      code: 0,
    })
  const take: Record<Step, () => Promise<unknown>> = {
    asks: () =>
      get(who, 'POST /LeaveDetail/addAudit', {
        ...{ leaveTypeId: 'attendance-type-7', beginTime: date, endTime: date, leaveReason: '发烧', fliePath: [] },
      }),
    async 'is granted it'() {
      const { content } = await get(who, 'GET /Apply/pageQuery', { flowClass: '请假申请' })
      await decide('C1002', content[0]!.sourceId)
    },
    'is signed in': () => record(),
    'is late': () => record(LATE),
    'is corrected': () => record(ON_DUTY),
  }
  for (const [hour, step] of steps.entries()) {
    moveTo(`${date}T1${hour}:00`)
    await take[step]()
  }
  const day = await get('B1001', 'GET /AttendanceDetail/queryOne', { userId, queryDate: date })
  expect(day.attendanceTypeName).toBe(type)
})
