import { eq, inArray, max, or } from 'drizzle-orm'
import { MessageType } from '../../../contract/messages/types'
import { db } from '../../core/database'
import { addDays, today } from '../../core/dates'
import { groupBy } from '../../core/groups'
import { hasMoved, isGone, successorIn, usersById } from '../directory/service'
import { sendMessage } from '../messages/service'
import { namesForKeepers } from './keepers'
import { devices, dueChecks } from './tables'

/** The newest day whose checks were opened. Whoever has moved before that may have been given a machine since. */
const lastOpened = () =>
  db
    .select({ day: max(dueChecks.firstDay) })
    .from(dueChecks)
    .where(eq(dueChecks.checkCycle, '每天'))
    .get()?.day ?? today()

/** Machines of those who have left go to their teams: nobody else would be asked for checks, or told of faults. */
export function passOnDevices(): void {
  const isLeft = or(
    inArray(devices.liableId, isGone),
    hasMoved(devices.liableId, devices.teamId, addDays(lastOpened(), -1)),
  )
  const left = db.select().from(devices).where(isLeft).all()
  const people = usersById(left.map(({ liableId }) => liableId))
  for (const machines of groupBy(left, ({ teamId, liableId }) => teamId + liableId).values()) {
    const { teamId, liableId } = machines[0]!
    const successor = successorIn(teamId)
    if (!successor) continue
    const ids = machines.map(({ id }) => id)
    db.update(devices).set({ liableId: successor.id }).where(inArray(devices.id, ids)).run()
    const { name, isDisabled } = people.get(liableId)!
    const names = ids.map(namesForKeepers(ids)).join('、')
    sendMessage({
      type: MessageType.spotCheck,
      title: '设备移交',
      context: `${name}${isDisabled ? '已注销账号' : '已调离本班组'}，其负责的${names}现由您负责，请按时点检和保养。`,
      receiveIds: [successor.id],
    })
  }
}
