/*
 * Measures three device lists after filling the server's database with a year of checks for 2,000
 * devices. `fill` writes straight into the database file in `folder`, so that must be the data
 * folder of the server at `address`. Each list is then asked 100 times over HTTP, and the median
 * counts.
 */
import { join } from 'node:path'
import Database from 'libsql'
import { median, type Figure } from './measure'

const DEVICES = 2000

/** A year of daily checks of many devices of one team. Some were missed, and some devices have something abnormal. */
function fill(folder: string): void {
  const database = new Database(join(folder, 'teams.db'))
  // The server has the same file open, so a locked database is waited for up to five seconds.
  database.exec('PRAGMA busy_timeout = 5000')
  // A recursive table that counts from 0: 365 rows give 0 to 364, where day 0 is today.
  const numbers = (name: string, rows: number) =>
    `${name}(i) AS (SELECT 0 UNION ALL SELECT i + 1 FROM ${name} WHERE i < ${rows - 1})`
  // Today only devices with odd numbers are checked. On earlier days one in 30 is missed, such as
  // device 5 on day 25.
  const checked = `CASE WHEN day.i = 0 THEN machine.i % 2 ELSE (machine.i + day.i) % 30 > 0 END`
  // Makes 730,000 checks in one transaction. Days 1, 21 and so on up to 361 have a fault, 19 for
  // each device. Only those of day 1 on devices whose number ends in 7 stay open, which leaves 200
  // abnormal devices.
  database.exec(`
    BEGIN;
    WITH RECURSIVE ${numbers('machine', DEVICES)}
    INSERT INTO device (id, device_code, device_name, specs_model, org_id, team_id, liable_id)
    SELECT 'machine-' || i, 'M' || (10000 + i), '刮板输送机', 'SGZ1000/1400', 'district-1', 'team-1-1', 'user-A1001' FROM machine;
    WITH RECURSIVE ${numbers('machine', DEVICES)}, ${numbers('item', 5)}
    INSERT INTO check_standard (id, device_id, sort, check_body, check_cycle)
    SELECT 'look-' || machine.i || '-' || item.i, 'machine-' || machine.i, item.i, '润滑系统', '每天' FROM machine, item;
    WITH RECURSIVE ${numbers('day', 365)}, ${numbers('machine', DEVICES)}
    INSERT INTO spot_check (id, device_id, check_cycle, first_day, last_day, counts_on, is_checked, check_user_id, actual_check_time, fault_num)
    SELECT 'past-' || machine.i || '-' || day.i, 'machine-' || machine.i, '每天',
      date('now', '+8 hours', '-' || day.i || ' days'), date('now', '+8 hours', '-' || day.i || ' days'), date('now', '+8 hours', '-' || day.i || ' days'),
      ${checked}, 'user-A1001', date('now', '+8 hours', '-' || day.i || ' days') || ' 07:30:00', day.i % 20 = 1
    FROM day, machine;
    INSERT INTO device_fault (id, check_id, device_id, standard_id, description, is_open)
    SELECT 'fault-' || id, id, device_id, replace(device_id, 'machine', 'look') || '-1', '渗油', id LIKE '%7-1'
    FROM spot_check WHERE id LIKE 'past-%' AND fault_num = 1;
    COMMIT`)
  database.close()
}

async function timeOf(address: string, token: string): Promise<number> {
  const start = performance.now()
  const { code, msg } = (await (await fetch(address, { headers: { token } })).json()) as { code: number; msg: string }
  // Without this, a quick refusal would count as a quick answer.
  if (code !== 0) throw new Error(`${address}: ${msg}`)
  return performance.now() - start
}

/** What a team asks of its devices after a year of checks. */
export async function measureDevices(address: string, token: string, folder: string): Promise<Figure[]> {
  fill(folder)
  const month = new Date().toISOString().slice(0, 7)
  const lists = {
    'The devices to check today': '/DeviceCheckRecord/pageQueryMerge?size=10',
    'The abnormal devices': '/DeviceCheckResult/deviceAbnormal?',
    "The month's summary": `/DeviceCheckRecord/summaryPageApp?size=10&yearMonth=${month}`,
  }
  const figures: Figure[] = []
  for (const [name, path] of Object.entries(lists)) {
    const times: number[] = []
    for (let run = 0; run < 100; run++) times.push(await timeOf(`${address}${path}&page=${run % 5}`, token))
    // Goes through pages 0 to 4 in turn, 20 times each. The paths above already hold a `?`, so
    // `&page=` can follow.
    figures.push({ name: `${name}, of ${DEVICES.toLocaleString('en')}`, value: median(times), unit: 'ms', most: 10 })
  }
  return figures
}
