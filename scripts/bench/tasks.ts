/*
 * Gives one person a hundred open daily tasks, then times a running server as it lists daily tasks
 * and takes reports. Requests go out one after another, and each figure is the median of a
 * hundred.
 */
import { join } from 'node:path'
import Database from 'libsql'
import { get } from '../client'
import { median, timeOf, type Figures } from './measure'

/**
 * Also the number of tasks that `fill` adds: open-0 to open-99, one for each report. Both have to
 * stay equal, or reports would name tasks that are not there.
 */
const RUNS = 100

/** Daily tasks that the user has still to report. */
function fill(folder: string, userId: string): void {
  const database = new Database(join(folder, 'teams.db'))
  database.exec('PRAGMA busy_timeout = 5000')
  // All copies come from one sub-task in state 1. If the user directs none, `part` is empty and
  // nothing is inserted.
  database.exec(`
    WITH RECURSIVE number(i) AS (SELECT 0 UNION ALL SELECT i + 1 FROM number WHERE i < ${RUNS - 1}),
      part AS (SELECT * FROM sub_task WHERE director_id = '${userId}' AND status = 1 LIMIT 1)
    INSERT INTO daily_task (id, sub_task_id, org_id, type, status, daily_time, task_name, begin_time, end_time,
      director_id, member_ids, task_num, unit, weight, assign_id, created_time)
    SELECT 'open-' || i, id, org_id, type, 1, date('now', '+8 hours'), task_name, begin_time, end_time,
      director_id, member_ids, task_num, unit, weight, director_id, created_time FROM number, part`)
  database.close()
}

async function times(work: (index: number) => Promise<number>): Promise<number> {
  const taken: number[] = []
  for (let index = 0; index < RUNS; index++) taken.push(await work(index))
  return median(taken)
}

/** What a team does with its daily tasks after a year of use. */
export async function* measureTasks(address: string, token: string, folder: string, userId: string): Figures {
  fill(folder, userId)
  // Goes round pages 0 to 4, so each is asked for twenty times.
  const page = (query: string) =>
    times(index => timeOf(`${address}/DailyTask/pageQuery?size=10&page=${index % 5}&${query}`, token))
  const stock = await get<{ id: string }[]>(`${address}/StockGoods/query?num=50`, token)
  // At 0.01 each, a hundred reports name 1 of either item in total.
  const goodsList = stock.slice(0, 2).map(({ id }) => ({ goodsId: id, num: '0.01' }))
  const report = { completedNum: '0', completedHours: '8', precautions: '', goodsList }
  yield {
    name: "A page of a team's daily tasks in two states",
    value: await page('statusList=1,3'),
    unit: 'ms',
    most: 5,
  }
  yield { name: 'The same, with a text', value: await page('blurry=浮煤'), unit: 'ms', most: 5 }
  yield {
    name: 'Reporting a daily task with goods',
    value: await times(index =>
      timeOf(`${address}/DailyTask/submitDailyTask`, token, { ...report, id: `open-${index}` }),
    ),
    unit: 'ms',
    most: 10,
  }
}
