import { inArray, or, sql, type SQL } from 'drizzle-orm'
import type { SQLiteColumn } from 'drizzle-orm/sqlite-core'
import { client, db } from '../../core/database'
import { sqlToday } from '../../core/sqlToday'
import { devices, deviceStays } from './tables'

/**
 * Machines go to other teams in the database itself, also while the server is stopped: so the database notes who had them
 * until then. Whoever has fitted parts that day had the machine for the whole of it. Made anew each day, since the clocks
 * may have changed.
 */
export const watchMoves = (): void =>
  void client.exec(`
    DROP TRIGGER IF EXISTS device_moves;
    CREATE TRIGGER device_moves AFTER UPDATE OF team_id ON device WHEN OLD.team_id <> NEW.team_id BEGIN
      INSERT INTO device_stay (device_id, team_id, last_day)
      SELECT NEW.id, OLD.team_id, last_day FROM (
        SELECT CASE
          WHEN EXISTS (SELECT 1 FROM replacement WHERE device_id = NEW.id AND replace_time = ${sqlToday()})
          THEN ${sqlToday()} ELSE date(${sqlToday()}, '-1 day') END AS last_day
      ) AS ended
      WHERE NOT EXISTS (SELECT 1 FROM device_stay AS stay WHERE stay.device_id = NEW.id AND stay.last_day >= ended.last_day);
    END`)

/** For queries that join the devices: the team that had each of them on a day. */
export const teamOn = (day: SQLiteColumn): SQL<string> => sql<string>`coalesce((
  select ${deviceStays.teamId} from ${deviceStays}
  where ${deviceStays.deviceId} = ${devices.id} and ${deviceStays.lastDay} >= ${day}
  order by ${deviceStays.lastDay} limit 1), ${devices.teamId})`

/** For queries: the devices that these teams have or had. */
export const everHadBy = (teamIds: string[]) =>
  or(
    inArray(devices.teamId, teamIds),
    inArray(
      devices.id,
      db.select({ id: deviceStays.deviceId }).from(deviceStays).where(inArray(deviceStays.teamId, teamIds)),
    ),
  )
