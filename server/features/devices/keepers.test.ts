/*
 * Follows one machine through the server while its keeper is of another team, and then through a
 * change of keeper. The tests share one database and one clock and have to run in this order: what
 * the second leaves open is what the third hands over, and the fourth puts that right as work of
 * the new keeper. The helpers act as a given person through the endpoints, while changes of keeper
 * are written with SQL.
 */
import { expect, test, vi } from 'vitest'
import { client } from '../../core/database'
import { moveTo, testServer } from '../../testing'
import { findUser } from '../directory/service'

// A Tuesday. The machine is one of A1001's team; a fitter of another team looks after it.
vi.useFakeTimers({ toFake: ['Date'], now: new Date('2027-05-11T08:10:00+08:00') })
/**
 * `get` hands out the data of an answer. `call` gives the whole answer, so that a refusal can be
 * read from its `code` and `msg`.
 */
const { get, call } = await testServer()
const deviceId = 'device-1-4'
const keeperOf = () =>
  client
    .prepare('SELECT job_number, name FROM device JOIN user ON user.id = liable_id WHERE device.id = ?')
    .get(deviceId) as { job_number: string; name: string }
/**
 * Read once, before anything changes. `fitter` stays the first keeper, also after the third test
 * has given the machine to A1002.
 */
const { job_number: fitter, name } = keeperOf()
const colleague = 'C1003'
// He has no other machine.
client.exec(
  `UPDATE device SET liable_id = 'user-${colleague}' WHERE liable_id = 'user-${fitter}' AND id <> '${deviceId}'`,
)

/**
 * From the `checkBody` of a thing to the words for what is wrong with it.
 */
type Wrong = Record<string, string>
/**
 * Everybody asks for his own tasks here. `code` is declared further down, which works because it
 * is read when the function is called and not before.
 */
const tasksOf = async (who: string, taskType: string) => {
  const all = await get(who, 'GET /DeviceCheckRecord/deviceTask/query', { isHandle: 0, liableId: `user-${who}` })
  return all.filter(task => task.taskType === taskType && task.deviceCode === code)
}
const { deviceCode: code } = await get('A1001', 'GET /Device/find', { id: deviceId })

/** Looks at the first or the last things of a cycle. */
async function look(who: string, cycle: string, from: number, to: number, wrong: Wrong = {}) {
  // The ids to send back are those of the check as this person gets it, so it is fetched anew for
  // each look.
  const checks = await get(who, 'GET /DeviceCheckRecord/findDetailMergeCycle', { deviceId })
  const { id, details } = checks.find(({ cycleName }) => cycleName === cycle)!
  // `to` is left out, as `slice` does: 0, 3 sends the first three. A thing named in `wrong` goes
  // with `isNormal` 1 and its words, the others with 0 and ''. One that is named but lies outside
  // the slice is not sent. The `id` in here is that of the detail and hides the one of the check.
  const looks = details.slice(from, to).map(({ id, standardId, checkBody }) => ({
    ...{ id, standardId, isNormal: Number(checkBody in wrong), checkResult: wrong[checkBody] ?? '' },
  }))
  // Empty when the looks were taken, otherwise the words of the refusal.
  return (await call(who, 'POST /DeviceCheckRecord/update', { id, details: looks })).msg
}

/**
 * Undefined when nothing counts for him on that day.
 */
const dayOf = async (who: string, assessDate: string, leader: string) =>
  (await get(leader, 'GET /DailyAssess/dailyAssessDetail', { membersId: `user-${who}`, assessDate })).deviceCheckRecord
const counts = (plan: number, actual: number, wrong: number, open: number) => ({
  ...{ planCheckNum: plan, actualCheckNum: actual, exceptionNum: wrong, exceptionFlag: open },
})

test('a fitter checks, maintains and puts right the machine that he keeps for another team', async () => {
  // Were they the same person, the refusals below would prove nothing.
  expect(fitter).not.toBe(colleague)
  // Searches by the keeper's name. His other machines were given away above, so exactly one row
  // may come.
  const list = await get('C1001', 'GET /DeviceCheckRecord/pageQueryMerge', { blurry: name, checkTime: '' })
  expect(list.content.map(row => row.deviceId)).toEqual([deviceId])
  expect((await get(fitter, 'GET /DeviceCheckRecord/findDetailMergeCycle', { deviceId }))[0]!.isOwner).toBe(1)
  expect((await get(colleague, 'GET /DeviceCheckRecord/findDetailMergeCycle', { deviceId }))[0]!.isOwner).toBe(0)

  expect(await look(colleague, '每天', 0, 3)).toBe('只能点检本班组的设备')
  expect(await look(fitter, '每天', 0, 3, { 润滑系统: '渗油' })).toBe('')
  const [task] = await tasksOf(fitter, '2')
  const faulty = await get(fitter, 'GET /DeviceCheckRecord/findExceptionById', { id: task!.checkId, isHandle: 0 })
  const [item] = faulty.details
  // He must be offered as one who may have put it right although he is not of the machine's team.
  // If he were missing, reading his id would throw.
  const him = item!.userList.find(person => person.name === name)!
  const details = [{ id: item!.id, isHandle: 1, handleBy: him.id, handleByName: name, handleResult: '已换垫' }]
  const sent = { id: task!.id, details }
  // Tried before the fitter does it, while the fault is still open, so that the refusal is due to
  // the person and not to the state of the task.
  expect((await call(colleague, 'POST /DeviceCheckRecord/deviceTask/handleCheckException', sent)).code).not.toBe(0)
  await get(fitter, 'POST /DeviceCheckRecord/deviceTask/handleCheckException', sent)
  expect(await tasksOf(fitter, '2')).toEqual([])

  const done = { deviceId, maintainTime: '2027-05-11', description: '加注润滑脂', imgList: [] }
  expect((await call(colleague, 'POST /DeviceMaintainRecord/add', done)).msg).toBe('只能保养本单位的设备')
  await get(fitter, 'POST /DeviceMaintainRecord/add', done)
})

test('a check counts when the last of it was looked at, with all that was found, and until then as open', async () => {
  // Asks day by day, so the answers stand in the order of the days given.
  const days = async (...days: number[]) => {
    const found = []
    for (const day of days) found.push(await dayOf(fitter, `2027-05-${day}`, colleague))
    return found
  }
  moveTo('2027-05-12T10:00')
  expect(await look(fitter, '每天', 0, 1, { 外观及连接螺栓: '螺栓松动' })).toBe('')
  expect(await look(fitter, '每周', 0, 1)).toBe('')
  // One check was planned for Wednesday and one of its things looked at: none done, one fault,
  // still open. The week's check does not count yet.
  expect(await days(12)).toEqual([counts(1, 0, 1, 1)])
  moveTo('2027-05-13T10:00')
  expect(await look('A1001', '每天', 0, 3)).toBe('')
  expect(await look('A1001', '每周', 1, 2, { 安全保护装置: '动作迟缓' })).toBe('')
  // What was missed on Wednesday stays so, and the week was done on Thursday.
  expect(await days(12, 13)).toEqual([counts(1, 0, 1, 1), counts(2, 2, 1, 0)])

  // Both are named, in the list of the month as at the check. Each is named once.
  const checks = await get('A1001', 'GET /DeviceCheckRecord/findDetailMergeCycle', { deviceId })
  const other = findUser('user-A1001')!.name
  // The daily check of Thursday was A1001's alone. The weekly one was begun by the fitter and
  // finished by A1001, and names them in that order.
  expect(checks.slice(0, 2).map(({ checkUserName }) => checkUserName)).toEqual([other, `${name}、${other}`])
  expect(checks[1]!.actualCheckTime).toBe('2027-05-13 10:00:00')
  const month = { deviceId, yearMonth: '2027-05', checkUserId: '' }
  const named = async (search: typeof month) =>
    (await get('C1001', 'GET /DeviceCheckRecord/summaryPageApp', search)).content.map(row => row.checkUserName)
  expect(await named(month)).toEqual([`${name}、${other}`])
  // A search for one person names just him, though the fitter checked in the same month.
  expect(await named({ ...month, checkUserId: 'user-A1001' })).toEqual([other])
})

test('a machine that gets another keeper takes along what is open, and leaves him his days', async () => {
  moveTo('2027-05-14T10:00')
  // Kept from before the change, to compare with what the same question gives after it.
  const before = await dayOf(fitter, '2027-05-13', colleague)
  const open = [await tasksOf(fitter, '1'), await tasksOf(fitter, '2')]
  expect(open.map(({ length }) => length > 0)).toEqual([true, true])
  // Fires the trigger `keeper_changes`: checks of past days and finished ones are written down for
  // the old keeper, open tasks get the new one.
  client.exec(`UPDATE device SET liable_id = 'user-A1002' WHERE id = '${deviceId}'`)
  expect([await tasksOf(fitter, '1'), await tasksOf(fitter, '2')]).toEqual([[], []])
  const ids = (tasks: { id: string }[]) => tasks.map(({ id }) => id)
  // The same ids in the same order: the tasks are moved, not closed and made again.
  expect([await tasksOf('A1002', '1'), await tasksOf('A1002', '2')].map(ids)).toEqual(open.map(ids))
  expect(await dayOf(fitter, '2027-05-13', colleague)).toEqual(before)
  // The 14th is not over and nothing was finished on it, so its checks go with the machine and
  // leave him no day at all.
  expect(await dayOf(fitter, '2027-05-14', colleague)).toBeUndefined()
  expect(await look(fitter, '每天', 0, 3)).toBe('只能点检本班组的设备')
})

test('a team, its leader and its district read the same of a machine that was repaired and has changed hands', async () => {
  const [task] = await tasksOf('A1002', '2')
  const { details } = await get('B1001', 'GET /DeviceCheckRecord/findExceptionById', { id: task!.checkId, isHandle: 0 })
  const { id: handleBy, name: handleByName } = findUser('user-A1001')!
  // Every fault of the task is put right in one go, by somebody other than the sender.
  const repaired = details.map(({ id }) => ({ id, isHandle: 1, handleBy, handleByName, handleResult: '已修复' }))
  await get('B1001', 'POST /DeviceCheckRecord/handle', { id: task!.checkId, details: repaired })
  const done = { deviceId, maintainTime: '2027-05-14', description: '更换滤芯', imgList: [] }
  await get('B1001', 'POST /DeviceMaintainRecord/add', done)
  // Asks the same six questions for whoever reads. The unit is fixed to the machine's team, so
  // that the plans do not differ by the reader's own unit.
  const read = async (who: string) => {
    const month = { deviceId, yearMonth: '2027-05' }
    const { content: plans } = await get(who, 'GET /DeviceMaintainPlan/page', { orgId: 'team-1-1', blurry: code })
    return [
      (await get(who, 'GET /DeviceCheckRecord/pageQueryMerge', { blurry: code, checkTime: '' })).content,
      (await get(who, 'GET /DeviceCheckRecord/summaryPageApp', month)).content,
      await get(who, 'GET /DeviceCheckRecord/summaryDetailApp', month),
      await get(who, 'GET /DeviceCheckRecord/findDetailList', { deviceId, checkTimeStart: '2027-05-01' }),
      await get(who, 'GET /DeviceCheckResult/queryExceptionByDeviceId', { deviceId }),
      plans.map(({ lastMaintainTime, deviceBo }) => [lastMaintainTime, deviceBo.liableName]),
    ]
  }
  const told = await read('A1001')
  // An array must match in length too, so this also says that there is one row.
  expect(told[0]).toMatchObject([{ liableName: findUser('user-A1002')!.name }])
  expect(told.at(-1)).toEqual([['2027-05-14 00:00:00', findUser('user-A1002')!.name]])
  expect([await read('C1001'), await read('B1001')]).toEqual([told, told])
})
