import { eq, gte, inArray, max } from 'drizzle-orm'
import { MessageType } from '../../../contract/messages/types'
import { db } from '../../core/database'
import { addDays, today } from '../../core/dates'
import { groupBy } from '../../core/groups'
import { chainOf, isGone, successorIn, usersById } from '../directory/service'
import { stays, users } from '../directory/tables'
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

const districtIdOf = (orgId: string) => chainOf(orgId).find(({ organizationLevel }) => organizationLevel === '车间')?.id

/**
 * Machines whose keepers have changed teams since a day. Whoever stays in his district only leaves those of his old team,
 * and whoever goes to another one leaves all but those that are there.
 */
function leftBehind(since: string) {
  return db
    .select({ device: devices, from: stays.orgId, to: users.orgId })
    .from(stays)
    .innerJoin(users, eq(users.id, stays.userId))
    .innerJoin(devices, eq(devices.liableId, stays.userId))
    .where(gte(stays.lastDay, since))
    .all()
    .filter(({ device: { teamId }, from, to }) => {
      if (!from || from === to) return false
      const district = districtIdOf(to)
      return from === teamId || (districtIdOf(from) !== district && districtIdOf(teamId) !== district)
    })
    .map(({ device }) => device)
}

/** Machines of those who have left go to their teams: nobody else would be asked for checks, or told of faults. */
export function passOnDevices(): void {
  const ofGone = db.select().from(devices).where(inArray(devices.liableId, isGone)).all()
  const left = [...new Map([...ofGone, ...leftBehind(addDays(lastOpened(), -1))].map(row => [row.id, row])).values()]
  const people = usersById(left.map(({ liableId }) => liableId))
  for (const machines of groupBy(left, ({ teamId, liableId }) => teamId + liableId).values()) {
    const { teamId, liableId } = machines[0]!
    const successor = successorIn(teamId)
    if (!successor) continue
    const ids = machines.map(({ id }) => id)
    db.update(devices).set({ liableId: successor.id }).where(inArray(devices.id, ids)).run()
    const { name, isDisabled, orgId } = people.get(liableId)!
    const place = districtIdOf(orgId) === districtIdOf(teamId) ? '本班组' : '本区队'
    const names = ids.map(namesForKeepers(ids)).join('、')
    sendMessage({
      type: MessageType.spotCheck,
      title: '设备移交',
      context: `${name}${isDisabled ? '已注销账号' : `已调离${place}`}，其负责的${names}现由您负责，请按时点检和保养。`,
      receiveIds: [successor.id],
    })
  }
}
