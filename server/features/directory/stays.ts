import { client } from '../../core/database'
import { sqlToday } from '../../core/sqlToday'

const unitOf = (row: string) => `CASE ${row}.is_disabled WHEN 0 THEN ${row}.org_id ELSE '' END`

/**
 * People come, go and change teams in the database itself, also while the server is stopped: so the database notes
 * where they were until then. Whoever has signed in that day was there for the whole of it. Made anew each day, since
 * the clocks may have changed.
 */
export function watchStays(): void {
  const today = sqlToday()
  for (const [name, event] of [
    ['stay_begins', 'INSERT'],
    ['stay_ends', 'UPDATE OF org_id, is_disabled'],
  ])
    client.exec(`
      DROP TRIGGER IF EXISTS ${name};
      CREATE TRIGGER ${name} BEFORE ${event} ON user BEGIN
        INSERT INTO stay (user_id, org_id, last_day)
        SELECT NEW.id, org_id, last_day FROM (
          SELECT org_id, CASE
            WHEN EXISTS (SELECT 1 FROM attendance WHERE user_id = NEW.id AND org_id = past.org_id AND date = ${today})
            THEN ${today} ELSE date(${today}, '-1 day') END AS last_day
          FROM (SELECT coalesce((SELECT ${unitOf('user')} FROM user WHERE id = NEW.id), '') AS org_id) AS past
        ) AS ended
        WHERE org_id <> ${unitOf('NEW')}
          AND NOT EXISTS (SELECT 1 FROM stay WHERE stay.user_id = NEW.id AND stay.last_day >= ended.last_day);
      END`)
}
