import { eq } from 'drizzle-orm'
import type { Static } from '../../../contract/core/schema'
import type { HandledItem } from '../../../contract/devices/endpoints'
import { db } from '../../core/database'
import { now } from '../../core/dates'
import { dayOfRepair } from '../../core/forms'
import { must, refuse } from '../../core/refusal'
import { findRow, rowsById } from '../../core/rows'
import type { Me, Visitor } from '../../core/session'
import { settle } from './faults'
import type { Visit } from './items'
import { fittersOf, mayWorkOn } from './keepers'
import { devices, faults } from './tables'

/**
 * Notes what was put right of what a visit has found, out of all items that a page sends back. What a colleague
 * has put right meanwhile stays as he said, the rest counts, and whoever sends it learns who was faster.
 */
export function handleItems(
  visit: Visit,
  items: Static<typeof HandledItem>[],
  me: Me,
  addNote: Visitor['addNote'] = () => {},
): void {
  const device = must(findRow(devices, visit.deviceId), '设备不存在')
  const deviceId = device.id
  if (!mayWorkOn(device, me)) refuse('只能处理本单位设备的异常')
  const team = fittersOf(device)
  const sent = items.filter(({ isHandle }) => isHandle === 1)
  const known = rowsById(
    faults,
    sent.map(({ id }) => id),
  )
  const handlings = sent.map(({ id, handleBy, handleByName = '', handleTime = now(), handleResult = '', ...rest }) => {
    const found = known.get(id)
    const fault = must(found?.deviceId === deviceId && found, '异常项已更新，请重新进入后处理')
    // Older pages know only the name of who did it.
    const by = handleBy ?? team.find(({ name }) => name === handleByName)?.id
    return {
      fault,
      isHandle: 1,
      handleBy: by,
      handleByName,
      handleTime,
      handleResult,
      handleImgList: rest.handleImgList,
    }
  })
  const open = handlings.filter(({ fault }) => !fault.isHandle)
  const overtaken = handlings.find(
    ({ fault, handleByName, handleResult }) =>
      fault.isHandle && (fault.handleByName !== handleByName || fault.handleResult !== handleResult),
  )
  if (overtaken) {
    const { description } = overtaken.fault
    const faster = `异常${description && `“${description}”`}已由${overtaken.fault.handleByName}处理`
    if (!open.length) refuse(`${faster}，请重新进入后查看`)
    addNote(`${faster}，其余已保存`)
  }
  for (const { fault, ...handling } of open) {
    if (!handling.handleByName) refuse('处理人员不能为空')
    const handleTime = dayOfRepair(handling.handleTime, fault.foundTime, {
      early: '处理时间不能早于点检时间',
      late: '处理时间不能晚于今天',
    })
    db.update(faults)
      .set({ ...handling, handleTime })
      .where(eq(faults.id, fault.id))
      .run()
  }
  settle(deviceId)
}
