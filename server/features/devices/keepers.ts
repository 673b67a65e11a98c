import { and, eq, exists, ne, sql } from 'drizzle-orm'
import { alias } from 'drizzle-orm/sqlite-core'
import { client, db } from '../../core/database'
import { isAmong } from '../../core/search'
import type { Me } from '../../core/session'
import { sqlToday } from '../../core/sqlToday'
import { findUser, isWithin, usersOf, type User } from '../directory/service'
import { devices } from './tables'

interface Kept {
  teamId: string
  liableId: string
}

/** Whoever looks after a machine works on it, whatever his own team is. */
const isKeeper = ({ liableId }: Kept, me: Me) => liableId === me.id

/** A machine is checked by the team that has it, and by its keeper. */
export const mayCheck = (device: Kept, me: Me) => device.teamId === me.orgId || isKeeper(device, me)

/** The unit above may also maintain it and put it right. */
export const mayWorkOn = (device: Kept, me: Me) => isWithin(device.teamId, me.orgId) || isKeeper(device, me)

/** Who may have put something right at a machine. */
export function fittersOf({ teamId, liableId }: Kept): User[] {
  const team = usersOf([teamId])
  const keeper = findUser(liableId)
  return !keeper || keeper.isDisabled || keeper.orgId === teamId ? team : [...team, keeper]
}

/** What messages to their keepers call machines: where somebody keeps several of one name, it goes with the code. */
export function namesForKeepers(deviceIds: string[]): (id: string) => string {
  const others = alias(devices, 'other')
  const alike = db
    .select({ id: others.id })
    .from(others)
    .where(
      and(eq(others.liableId, devices.liableId), eq(others.deviceName, devices.deviceName), ne(others.id, devices.id)),
    )
  const names = db
    .select({
      id: devices.id,
      name: sql<string>`${devices.deviceName} || iif(${exists(alike)}, '(' || ${devices.deviceCode} || ')', '')`,
    })
    .from(devices)
    .where(isAmong(devices.id, deviceIds))
    .all()
  const nameOf = new Map(names.map(({ id, name }) => [id, name]))
  return id => nameOf.get(id) ?? ''
}

/**
 * Machines change their keeper in the database itself, also while the server is stopped. What was done or missed until
 * then stays with the old one, and what is open goes to the new one. Made anew each day, since the clocks may have
 * changed.
 */
export const watchKeepers = (): void =>
  void client.exec(`
    DROP TRIGGER IF EXISTS keeper_changes;
    CREATE TRIGGER keeper_changes AFTER UPDATE OF liable_id ON device WHEN OLD.liable_id <> NEW.liable_id BEGIN
      UPDATE due_check SET liable_id = OLD.liable_id
      WHERE device_id = NEW.id AND liable_id IS NULL
        AND (counts_on < ${sqlToday()} OR visit_id IS NOT NULL AND skipped = '[]');
      UPDATE device_task SET liable_id = NEW.liable_id WHERE device_id = NEW.id AND is_handle = 0;
    END`)
