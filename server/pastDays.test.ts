import { expect, test, vi } from 'vitest'
import type { Endpoint } from '../contract/core/endpoint'
import { endpoints, type Endpoints } from '../contract/endpoints'
import { attempt } from './testHelpers/attempt'
import { client } from './core/database'
import { question, records } from './testHelpers/questions'
import { moveTo, testServer } from './testing'

vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-11-30T18:00:00+08:00') })
/** Of reports what stands in their rows. */
vi.mock('./core/reports', () => ({
  storeReport: async ({ tables }: { tables: { rows: unknown[] }[] }) => tables.map(({ rows }) => rows),
  dropOldReports: async () => {},
}))
const { get } = await testServer()

const [leaver, mover] = ['user-A1001', 'user-A1005']
const [left, joined] = ['team-1-1', 'team-1-2']
const last = '2026-11-30'

/** Who asks about whom, and about which team: of the last day of a month and of the whole of it. */
const asking = ['A1002', 'C1001', 'B1001']
  .flatMap(who => [leaver, mover].map(person => ({ who, person, unit: left })))
  .concat({ who: 'C1002', person: 'user-C1002', unit: joined })
  .concat({ who: 'A1005', person: mover!, unit: left! })
  .flatMap(about => [last, '2026-11-01'].map(first => ({ ...about, first, last })))

/** Every answer, by what was asked. */
async function readAll(known: string[]): Promise<Map<string, string>> {
  const read = new Map<string, string>()
  for (const [name, endpoint] of Object.entries(endpoints) as [keyof Endpoints, Endpoint][]) {
    if (endpoint.open || endpoint.acts || !(name.startsWith('GET') || endpoint.fresh)) continue
    for (const { who, ...about } of asking) {
      for (const record of known) {
        const sent = question(endpoint.in, { ...about, record }) as object
        const asked = `${name} ${who} ${JSON.stringify(sent)}`
        if (!read.has(asked)) read.set(asked, JSON.stringify(await attempt(who, name, sent)))
      }
    }
  }
  return read
}

/** What tells of now: who is there, what waits and for whom, what this week has brought. */
const present = `
  User/query User/pageQuery User/findAllByOrgId TeamCulture/findByOrgId DailyAssess/dailyCount MonthlyAssess/monthlyCount
  MonthlyAssess/monthlMyCount SubTask/waitDailyIssuedSubTask SubTask/otherWaitDailyIssuedSubTask
  LearningDistribution/forMeList LearningDistribution/forMePage LearningDistribution/fromMePageQuery
  LearningDistribution/list LearningDistribution/page LearningDistribution/myIssuedList
  LearningDistribution/myIssuedPage ReUserLearning/queryFromWeek ReUserLearning/unLearnPage ReUserLearning/exportPdf`
  .trim()
  .split(/\s+/)

test('whoever leaves or changes teams changes nothing in the days and months that are over', async () => {
  moveTo('2026-12-01T06:00')
  await get('A1001', 'GET /Banner/query')
  const known = records()
  const before = await readAll(known)
  client.exec(`UPDATE user SET is_disabled = 1 WHERE id = '${leaver}'`)
  client.exec(`UPDATE user SET org_id = '${joined}' WHERE id = '${mover}'`)
  const after = await readAll(known)
  // Whoever moves reads what the new team has, and what he himself did anywhere.
  const isAbout = (asked: string) =>
    !asked.includes(' A1005 ') || (asked.includes(mover!) && !asked.includes('queryAllName'))
  const changed = [...before.keys()].filter(asked => before.get(asked) !== after.get(asked) && isAbout(asked))
  expect(changed.filter(asked => !present.includes(asked.split(/ \/?/)[1]!))).toEqual([])
})
