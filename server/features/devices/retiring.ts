import { and, eq, ne } from 'drizzle-orm'
import { DeviceStatus } from '../../../contract/core/checkModel'
import { DeviceTaskType } from '../../../contract/deviceTasks/types'
import { client } from '../../core/database'
import { sqlToday } from '../../core/sqlToday'
import { devices } from './tables'

const scrapped = DeviceStatus.SCRAP.value

/** For queries: whatever is scrapped asks for nothing any more. */
export const isInUse = ne(devices.deviceStatus, scrapped)
export const takesChecks = and(eq(devices.isCheck, 1), isInUse)

/**
 * Machines are scrapped, or no longer checked, in the database itself. What they still asked for then was not missed. If
 * that was a slip, the next day opens it again. Made anew each day, since the clocks may have changed.
 */
export const watchRetired = (): void =>
  void client.exec(`
    DROP TRIGGER IF EXISTS device_retires;
    CREATE TRIGGER device_retires AFTER UPDATE OF device_status, is_check ON device
    WHEN NEW.device_status = ${scrapped} OR NEW.is_check = 0 BEGIN
      DELETE FROM due_check
      WHERE device_id = NEW.id AND last_day >= ${sqlToday()} AND (visit_id IS NULL OR skipped <> '[]');
      DELETE FROM device_task
      WHERE device_id = NEW.id AND is_handle = 0 AND (
        task_type = '${DeviceTaskType.check}' AND source_id NOT IN (SELECT id FROM due_check WHERE device_id = NEW.id)
        OR task_type = '${DeviceTaskType.maintenance}' AND NEW.device_status = ${scrapped});
    END;
    -- Those that were so before anybody watched.
    UPDATE device SET is_check = is_check WHERE device_status = ${scrapped} OR is_check = 0`)
