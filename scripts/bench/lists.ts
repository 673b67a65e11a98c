import type { TSchema } from '@sinclair/typebox'
import { endpoints } from '../../contract/endpoints'
import { today } from '../../server/core/dates'
import { get, logIn } from '../client'
import { holds, median, timeOf, type Figure, type Figures } from './measure'

const RUNS = 9

/** What reads lists and figures. Reports are drawn beside. */
const reading = Object.entries(endpoints).filter(
  ([name, endpoint]) => name.startsWith('GET') && !('acts' in endpoint) && !/pdf/i.test(name),
)
/** Everything at once, not page by page. */
const isWholeList = (out: TSchema) => !out.properties?.content && JSON.stringify(out).includes('"type":"array"')
/** Whole lists whose length stands on the home page as a figure. */
const homeFigures = ['/DeviceCheckResult/deviceAbnormal', '/DailyAssess/findAll']
const persons =
  /^(user|members|director|worker|liable|submitter|assign|receive|nextShiftDirector)Id$|^(created|issued)By$/

/** The requests that one user can send without knowing a record: about everything, and about himself. */
function requestsOf(user: { id: string; orgId: string }): { path: string; most: number }[] {
  const valueOf = (name: string, { format }: TSchema) => {
    if (persons.test(name)) return user.id
    if (format === 'day' || format === 'until') return today()
    return { orgId: user.orgId, year: today().slice(0, 4) }[name]
  }
  return reading.flatMap(([name, { in: input, out }]) => {
    const path = name.slice('GET '.length)
    const fields = Object.entries(input.properties as Record<string, TSchema>)
    // Pages ask for whole lists day by day.
    const isNeeded = (name: string) =>
      input.required?.includes(name) || (out.type === 'array' && /^(begin|end)Time$/.test(name))
    const needed = fields
      .filter(([name, { default: preset }]) => isNeeded(name) && preset === undefined)
      .map(([name, field]) => [name, valueOf(name, field)])
    if (needed.some(([, value]) => value === undefined)) return []
    const own = fields.filter(([name]) => persons.test(name) && !isNeeded(name)).map(([name]) => [[name, user.id]])
    return [[], ...own].map(more => ({
      path: `${path}?${new URLSearchParams([...needed, ...more] as string[][])}`,
      most: isWholeList(out) && !homeFigures.includes(path) ? 20 : 5,
    }))
  })
}

/** Asks as each role for everything that it can list or count. Names what is slow, else the slowest. */
export async function* measureLists(address: string): Figures {
  for (const jobNumber of ['A1001', 'C1001', 'B1001']) {
    const { token, user } = await logIn(address, jobNumber)
    const asked: Figure[] = []
    for (const { path, most } of requestsOf(user)) {
      const isRefused = await get(address + path, token).then(
        () => false,
        () => true,
      )
      if (isRefused) continue
      const times: number[] = []
      for (let run = 0; run < RUNS; run++) times.push(await timeOf(address + path, token))
      asked.push({ name: `${jobNumber} ${path}`, value: median(times), unit: 'ms', most })
    }
    asked.sort((a, b) => b.value / b.most! - a.value / a.most!)
    yield* asked.filter((figure, place) => !place || !holds(figure))
  }
}
