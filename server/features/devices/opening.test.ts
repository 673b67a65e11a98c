/*
 * Moves the clock to new days and checks what their opening leaves behind: tasks, reminders, and
 * machines handed to a leader. Rows are changed directly in the database first, and the effect
 * shows once the next day has begun. The second test goes on with the data and the date of the
 * first.
 */
import { expect, test, vi } from 'vitest'
import { MessageType } from '../../../contract/messages/types'
import { client } from '../../core/database'
import { moveTo, testServer } from '../../testing'

// A Sunday evening. A1001 looks after the first two machines of his team.
vi.useFakeTimers({ toFake: ['Date'], now: new Date('2027-05-16T20:00:00+08:00') })
const { call, get } = await testServer()

test('a new day tells whoever looks after a machine what it asks for, once for each machine', async () => {
  client.exec("UPDATE device SET is_check = 0 WHERE id = 'device-1-2'")
  // A plan with an open task gets no second one, so old maintenance tasks would keep the reminder
  // from being sent.
  client.exec("DELETE FROM device_task WHERE task_type = '0'")
  // Only the first machine is due on the 17th, which leaves one maintenance message to expect.
  client.exec("UPDATE maintain_plan SET due_day = iif(device_id = 'device-1-1', '2027-05-17', '2027-05-18')")
  moveTo('2027-05-17T08:10')
  const news = async (who: string, type: number) =>
    (await get(who, 'GET /StationMessage/pageQuery', { type, size: 100 })).content.filter(
      ({ title, sendTime }) => /提醒/.test(title) && sendTime.startsWith('2027-05-17'),
    )
  // The day and the week begin together.
  const [check, ...others] = await news('A1001', MessageType.spotCheck)
  expect([check!.context, others]).toEqual(['采煤机今日需要点检，请按时完成。', []])
  // The message carries the id of the due check that its task came from, and the details are found
  // by it.
  const [{ deviceName } = { deviceName: '' }] = await get('A1001', 'GET /DeviceCheckRecord/findDetailMergeCycle', {
    id: check!.keyExtend,
  })
  expect(deviceName).toBe('采煤机')
  expect((await news('A1001', MessageType.maintenance)).map(({ context }) => context)).toEqual([
    '采煤机已到保养时间，请按时完成。',
  ])
  expect(await news('A1003', MessageType.spotCheck)).toEqual([])

  client.exec("DELETE FROM due_check WHERE device_id = 'device-1-2'")
  const details = [{ standardId: 'standard-1-2-0', checkResult: 0, description: '', imgList: [] }]
  expect(await call('A1001', 'POST /DeviceCheckRecord/add', { deviceId: 'device-1-2', details })).toMatchObject({
    msg: '该设备今天没有需要点检的项目',
  })

  // What the week asks for waits on the days after it, too.
  moveTo('2027-05-19T08:10')
  // The weekly task was opened on Monday the 17th and is still unhandled on Wednesday, beside the
  // daily one.
  const tasks = await get('A1001', 'GET /DeviceCheckRecord/deviceTask/query', { isHandle: 0, liableId: 'user-A1001' })
  const ofMachine = tasks.filter(task => task.taskType === '1' && task.deviceName === '采煤机')
  expect(ofMachine.map(({ checkCycle }) => checkCycle)).toEqual(expect.arrayContaining(['每天', '每周']))
})

test('whoever leaves hands his machines to his leader, and keeps what he has done', async () => {
  const done = () => client.prepare("SELECT id FROM device_task WHERE is_handle = 1 AND liable_id = 'user-A1001'").all()
  // Gives him finished tasks to keep; the length is checked below, since two empty lists would be
  // equal as well.
  client.exec("UPDATE device_task SET is_handle = 1 WHERE device_id = 'device-1-2'")
  const before = done()
  expect(before.length).toBeGreaterThan(0)
  client.exec("UPDATE user SET is_disabled = 1 WHERE id = 'user-A1001'")
  moveTo('2027-05-20T08:10')
  const { content } = await get('C1001', 'GET /StationMessage/pageQuery', { type: MessageType.spotCheck, size: 100 })
  // Both machines have the same team and the same former keeper, so they share one message.
  expect(content.find(({ title }) => title === '设备移交')!.context).toBe(
    '梁宏伟已注销账号，其负责的采煤机、刮板输送机现由您负责，请按时点检和保养。',
  )
  // Handing over changes the keeper of the machine, not the person on tasks that are already
  // handled.
  expect(done()).toEqual(before)
})
