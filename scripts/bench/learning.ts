/*
 * Measures two study rankings of a district after filling the database with a year of study.
 * `fill` first brings the district up to 500 people, then gives each of them two records a day. It
 * runs when the first figure is asked for, not when the generator is made.
 */
import { join } from 'node:path'
import Database from 'libsql'
import { addDays, today } from '../../server/core/dates'
import { median, timeOf, type Figures } from './measure'

const PEOPLE = 500

/** A year in which the people of a district study every day, once by choice and once because they have to. */
function fill(folder: string): void {
  const database = new Database(join(folder, 'teams.db'))
  database.exec('PRAGMA busy_timeout = 5000')
  // The people of the district itself and of the units directly under it.
  const people = "SELECT id FROM user WHERE org_id IN (SELECT id FROM org WHERE 'district-1' IN (id, parent_id))"
  // Read from the table, so that a copied user keeps every column, also ones added later. Only
  // `id` and `job_number` are replaced, since copies need their own.
  const columns = (database.prepare('PRAGMA table_info("user")').all() as { name: string }[]).map(({ name }) => name)
  const copies: Record<string, string> = { id: "'learner-' || i", job_number: "'L' || i" }
  // Adds only who is missing: with 120 people there, 380 copies of `user-A1002` are made.
  database.exec(`
    WITH RECURSIVE number(i) AS (SELECT 1 UNION ALL SELECT i + 1 FROM number WHERE i < ${PEOPLE})
    INSERT INTO user (${columns.join()}) SELECT ${columns.map(name => copies[name] ?? name).join()}
    FROM user JOIN number WHERE id = 'user-A1002' AND i <= ${PEOPLE} - (SELECT count(*) FROM (${people}))`)
  // For 500 people that is 365,000 records. The duration varies by day: 60 on day 0, 160 on day
  // 100.
  database.exec(`
    WITH RECURSIVE day(i) AS (SELECT 0 UNION ALL SELECT i + 1 FROM day WHERE i < 364)
    INSERT INTO study (id, user_id, kind, item_id, distribution_id, study_duration, created_time)
    SELECT 'year-' || turn || '-' || i || '-' || id, id, 'course', 'course-district-1-3', turn, 60 + (i * 7) % 600,
      datetime('now', '+8 hours', '-' || i || ' days')
    FROM (${people}), day, (SELECT '' AS turn UNION ALL SELECT 'required')`)
  database.close()
}

/** Who has studied most, after a year. */
export async function* measureLearning(address: string, token: string, folder: string): Figures {
  fill(folder)
  const time = async (path: string) => {
    const times: number[] = []
    for (let run = 0; run < 60; run++) {
      // Each run asks for another date, from today back to 295 days ago.
      const query = `orgId=district-1&createdTime=${addDays(today(), -run * 5)}`
      times.push(await timeOf(`${address}/ReUserLearning/${path}?${query}`, token))
    }
    return median(times)
  }
  yield { name: 'Ranking of 500 people by study, of a year', value: await time('rankingOfUser'), unit: 'ms', most: 20 }
  yield { name: 'The same by teams', value: await time('rankingOfOrg'), unit: 'ms', most: 20 }
}
