import { client } from './database'
import { now } from './dates'

/** How many minutes the mine's clock is ahead of the one that SQL reads. */
function minutesAhead(): number {
  const [clock] = client.prepare("SELECT strftime('%s') AS seconds").all() as { seconds: string }[]
  return Math.round((Date.parse(`${now().replace(' ', 'T')}Z`) / 1000 - Number(clock!.seconds)) / 60)
}

/** Today at the mine, for what the database does by itself. */
export const sqlToday = () => `date('now', '${minutesAhead()} minutes')`
