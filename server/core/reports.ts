import { once } from 'node:events'
import { existsSync } from 'node:fs'
import { readdir, rm } from 'node:fs/promises'
import { join } from 'node:path'
import { Worker } from 'node:worker_threads'
import { addDays, today } from './dates'
import { newSecret } from './ids'
import { layOut, type Report } from './reportLayout'
import { leaveRoom } from './room'
import { dataFolder } from './settings'
import { stored } from './uploads'

/**
 * Makes a PDF with the text of a report, stores it beside the uploaded files and answers its address,
 * as export endpoints do:
 *
 *     'GET /deviceCheck/export': ({ month }, me) =>
 *       storeReport({
 *         title: '设备点检报表',
 *         facts: { 班组: teamName(me.orgId), 月份: month },
 *         tables: [
 *           { columns: [{ label: '设备' }, { label: '次数', width: 60, align: 'right' }], rows: checksOf(me, month) },
 *         ],
 *       })
 *
 * It is drawn on a thread of its own, one after the other, while the server answers other requests.
 * Everything that is read for it has to be read before, as above.
 */
export async function storeReport(report: Report): Promise<string> {
  leaveRoom()
  const url = `/files/${PREFIX}${today()}-${newSecret()}.pdf`
  const drawn = last.then(() => drawReport(report, join(dataFolder, url)))
  last = drawn.catch(() => {})
  await drawn
  return url
}

const PREFIX = 'report-'
/** As long as people may open the link to a report that somebody has sent them. */
const DAYS_KEPT = 30

/** No record keeps the address of a report: whoever needs it later has it written anew. */
export async function dropOldReports(): Promise<void> {
  const oldest = PREFIX + addDays(today(), -DAYS_KEPT)
  if (!existsSync(stored)) return
  for (const name of await readdir(stored))
    if (name.startsWith(PREFIX) && name < oldest) await rm(join(stored, name), { force: true })
}

let last: Promise<unknown> = Promise.resolve()
let worker: Worker | undefined

async function drawReport(report: Report, path: string): Promise<void> {
  try {
    await draw(await layOut(report), path)
  } catch (error) {
    if (!report.pictures?.length) throw error
    // A damaged picture costs its place, and not the report.
    const pictures = report.pictures.map(({ label }) => ({ label, url: '' }))
    await draw(await layOut({ ...report, pictures }), path)
  }
}

async function draw(document: object, path: string): Promise<void> {
  worker ??= new Worker(join(import.meta.dirname, 'reportWorker.js'), { execArgv: [] })
  worker.unref()
  worker.postMessage({ document, path })
  try {
    await once(worker, 'message')
  } catch (error) {
    // Whatever it throws has ended it.
    worker = undefined
    throw error
  }
}
