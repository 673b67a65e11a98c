import { join } from 'node:path'
import Database from 'libsql'
import { median, type Figure } from './measure'

const REPORTS = 100

/** Years of daily tasks beside the demo's own, spread over everybody's work, and some that the user has still to report. */
function fill(folder: string, userId: string): void {
  const database = new Database(join(folder, 'teams.db'))
  database.exec('PRAGMA busy_timeout = 5000')
  const add = (rows: number, prefix: string, status: number, of: string) =>
    database.exec(`
    WITH RECURSIVE number(i) AS (SELECT 0 UNION ALL SELECT i + 1 FROM number WHERE i < ${rows - 1}),
      pattern AS (SELECT row_number() OVER () - 1 AS place, * FROM sub_task WHERE ${of})
    INSERT INTO daily_task (id, sub_task_id, org_id, type, status, daily_time, director_id, assign_id, created_time, verify_completed_num)
    SELECT '${prefix}-' || i, pattern.id, org_id, type, ${status}, date('now', '-' || (i % 700) || ' days'), director_id, director_id, created_time, ${status === 4 ? 0 : 'NULL'}
    FROM number JOIN pattern ON place = i % (SELECT count(*) FROM pattern)`)
  add(100_000, 'past', 4, 'true')
  add(REPORTS, 'open', 1, `director_id = '${userId}'`)
  database.close()
}

async function timeOf(address: string, token: string, body?: object): Promise<number> {
  const start = performance.now()
  const reply = await fetch(address, {
    headers: { token, 'content-type': 'application/json' },
    ...(body && { method: 'POST', body: JSON.stringify(body) }),
  })
  const { code, msg } = (await reply.json()) as { code: number; msg: string }
  if (code !== 0) throw new Error(`${address}: ${msg}`)
  return performance.now() - start
}

async function times(count: number, work: (index: number) => Promise<number>): Promise<number> {
  const taken: number[] = []
  for (let index = 0; index < count; index++) taken.push(await work(index))
  return median(taken)
}

/** What a team asks of its daily tasks after years of use. */
export async function measureTasks(address: string, token: string, folder: string, userId: string): Promise<Figure[]> {
  fill(folder, userId)
  const page = (query: string) =>
    times(100, index => timeOf(`${address}/DailyTask/pageQuery?size=10&page=${index % 5}&${query}`, token))
  const stock = (await (await fetch(`${address}/StockGoods/query?num=50`, { headers: { token } })).json()) as {
    data: { id: string }[]
  }
  const goodsList = stock.data.slice(0, 2).map(({ id }) => ({ goodsId: id, num: '0.01' }))
  const report = { completedNum: '0', completedHours: '8', precautions: '', goodsList }
  return [
    { name: "A page of a team's daily tasks, of 100,000", value: await page(''), unit: 'ms', most: 5 },
    { name: 'The same, of those in two states', value: await page('statusList=1,3'), unit: 'ms', most: 5 },
    { name: 'The same, with a text', value: await page('blurry=浮煤'), unit: 'ms', most: 5 },
    {
      name: 'Reporting a daily task with goods',
      value: await times(REPORTS, index =>
        timeOf(`${address}/DailyTask/submitDailyTask`, token, { ...report, id: `open-${index}` }),
      ),
      unit: 'ms',
      most: 10,
    },
  ]
}
