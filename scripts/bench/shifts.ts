/*
 * Multiplies the demo's records in teams.db, then measures a running server and its pages with
 * them. The filling has to come first, since the browser run waits until 50 people are chosen.
 * That run sets up a plan once at full speed, then slows the page down and opens the schedule
 * seven times. The roll calls are timed without a browser, through plain requests, and both ways
 * end in medians.
 */
import { join } from 'node:path'
import Database from 'libsql'
import { addDays, today } from '../../server/core/dates'
import { openBrowser, passLogin, top } from '../browser'
import { logIn } from '../client'
import { median, timeOf, type Figures } from './measure'

/** Thirty teams for a district, and fifty people for one of them, all on duty today. */
function fill(folder: string): void {
  const database = new Database(join(folder, 'teams.db'))
  database.exec('PRAGMA busy_timeout = 5000')
  // Copies rows inside one table. `changes` gives an SQL expression for a column, and columns
  // without one are taken over as they are. `from` has to join `number`, which supplies `i` from 1
  // to 40.
  const copy = (table: string, changes: Record<string, string>, from: string) => {
    const columns = (database.prepare(`PRAGMA table_info("${table}")`).all() as { name: string }[]).map(
      ({ name }) => name,
    )
    database.exec(`
      WITH RECURSIVE number(i) AS (SELECT 1 UNION ALL SELECT i + 1 FROM number WHERE i < 40)
      INSERT INTO "${table}" (${columns.join()}) SELECT ${columns.map(name => changes[name] ?? name).join()} FROM ${from}`)
  }
  const copied = { id: "id || '-' || i" }
  // The day in China, whatever the zone of this machine; the browser below is set to the same one.
  const isToday = "date = date('now', '+8 hours')"
  copy('org', copied, "org, number WHERE id = 'team-1-1' AND i <= 27")
  // People, shifts and attendance get the same ending as their team, so the references still meet:
  // copy 5 of somebody in team-1-1 belongs to team-1-1-5, and so do that copy's shifts.
  const inTeam = { ...copied, org_id: "org_id || '-' || i" }
  copy(
    'user',
    { ...inTeam, job_number: "job_number || '-' || i" },
    "user, number WHERE org_id = 'team-1-1' AND i <= 27",
  )
  copy(
    'planned_shift',
    { ...inTeam, who_id: "who_id || '-' || i" },
    `planned_shift, number WHERE org_id = 'team-1-1' AND i <= 27 AND ${isToday}`,
  )
  copy(
    'attendance',
    { ...inTeam, user_id: "user_id || '-' || i" },
    `attendance, number WHERE org_id = 'team-1-1' AND i <= 27 AND ${isToday}`,
  )
  // Forty more for one team, as org_id stays the same. The plus sign keeps their ids apart from
  // the copies made above with a hyphen.
  copy('user', { id: "id || '+' || i", job_number: "job_number || '+' || i" }, "user, number WHERE id = 'user-A1001'")
  database.close()
}

async function overview(address: string): Promise<number> {
  const { token } = await logIn(address, 'B1001')
  const times: number[] = []
  for (let run = 0; run < 60; run++)
    times.push(
      await timeOf(`${address}/PersonSchedulingDetail/querySchedulingTeam?orgId=district-1&date=${today()}`, token),
    )
  return median(times)
}

/** Plans fifty people for a month, on a slow phone. */
async function grid(address: string): Promise<{ opening: number; tap: number }> {
  const browser = await openBrowser()
  try {
    const page = await browser.newPage({ viewport: { width: 844, height: 390 }, timezoneId: 'Asia/Shanghai' })
    // The compiler marks functions with their names, also those that run in the page.
    await page.addInitScript('globalThis.__name = made => made')
    await page.addInitScript(() => localStorage.setItem('launchFlag', 'true'))
    await page.goto(`${address}/#/pages/info/loginform`)
    await passLogin(page, 'C1001')
    await page.goto(`${address}/#/pagesC/vpagesA/personSchedu/createSchedule`)
    await top(page).getByText('三班制').waitFor()
    const day = async (ahead: number) => {
      // The label only has to begin with the date. While no such day is drawn, the calendar goes
      // on by a month.
      const button = top(page).locator(`[aria-label^="${addDays(today(), ahead)}"]`)
      while (!(await button.count())) await top(page).getByLabel('下个月').click()
      await button.click()
      await page.waitForTimeout(500)
    }
    await day(10)
    // Days 10 to 40 ahead are 31 days, both ends counted.
    await day(40)
    await top(page).getByRole('button', { name: '选择人员' }).click()
    await top(page).getByRole('button', { name: '全选' }).click()
    await top(page).getByRole('button', { name: /^确定/ }).click()
    await top(page).getByText('50', { exact: true }).waitFor()

    const slow = await page.context().newCDPSession(page)
    await slow.send('Emulation.setCPUThrottlingRate', { rate: 4 })
    const [openings, taps]: number[][] = [[], []]
    for (let run = 0; run < 7; run++) {
      // All of this runs inside the page, so the way between this process and the browser is not
      // in the times. It cannot reach `top` from there and repeats its selector.
      const times = await page.evaluate(async () => {
        // A frame callback runs before the frame is painted; the timer set in it fires afterwards.
        const drawn = () => new Promise(done => requestAnimationFrame(() => setTimeout(done)))
        const find = (selector: string) => document.querySelector<HTMLElement>(`.page:not(.covered) ${selector}`)
        const start = performance.now()
        find('.page-footer button')!.click()
        while (!find('.rows td')) await new Promise(done => setTimeout(done))
        await drawn()
        const opening = performance.now() - start
        const taps: number[] = []
        // Goes down diagonally, from row 1 and column 3 to row 43 and column 17, so no cell is
        // tapped twice and 50 rows are enough.
        for (let index = 0; index < 15; index++) {
          // The rows below those in sight come bit by bit.
          const place = `.rows tr:nth-child(${index * 3 + 1}) td:nth-child(${index + 3})`
          while (!find(place)) await drawn()
          const cell = find(place)!
          const before = performance.now()
          cell.click()
          // Waits on microtasks alone, so the class has to be set by one. If it came with a timer
          // or a frame, this loop would never let that run.
          while (!cell.classList.contains('chosen')) await Promise.resolve()
          await drawn()
          taps.push(performance.now() - before)
        }
        return { opening, taps }
      })
      openings!.push(times.opening)
      taps!.push(...times.taps)
      await page.goBack()
      await top(page).getByRole('button', { name: '去排班' }).waitFor()
      // The next run starts from this page, and a query still under way would count in its time.
      await page.getByText('查询中').waitFor({ state: 'hidden' })
    }
    return { opening: median(openings!), tap: median(taps!) }
  } finally {
    await browser.close()
  }
}

/** The figures of shifts and attendance. */
export async function* measureShifts(address: string, folder: string): Figures {
  fill(folder)
  const { opening, tap } = await grid(address)
  yield { name: 'Roll calls of a district with 30 teams', value: await overview(address), unit: 'ms', most: 10 }
  yield {
    name: 'Opening the schedule of 50 people for 31 days, on a slow phone',
    value: opening,
    unit: 'ms',
    most: 300,
  }
  yield { name: 'A tap in it', value: tap, unit: 'ms', most: 50 }
}
