/*
 * Deletes the hand-entered rows from a filled database and then puts each reading question to the
 * server as two different users. Questions are built from records collected before the deletion,
 * so they can still name what is gone. Failures are gathered in a set and compared at the end, so
 * one run names them all.
 */
import { expect, test, vi } from 'vitest'
import { endpoints, type Endpoints } from '../contract/endpoints'
import { client } from './core/database'
import { addDays, today } from './core/dates'
import { question, records } from './testHelpers/questions'
import { testServer } from './testing'

// What is drawn in reports has a test of its own.
vi.mock('./core/reports', () => ({
  // The report comes back as JSON, so its content is still gathered and serialised although no PDF
  // is drawn.
  storeReport: async (report: object) => JSON.stringify(report),
  dropOldReports: async () => {},
}))

/** What is entered in the database by hand and may be deleted there. People, units and machines stay: see the README. */
const entered =
  `daily_question course course_chapter exam_paper exam_question library_item library_chapter check_standard
  maintain_plan goods goods_category stock_goods operation operation_category operation_standard tool tool_category honour
  innovation manuscript banner course_type paper_type library_category`.split(/\s+/)

const reading = (Object.keys(endpoints) as (keyof Endpoints)[]).filter(
  name => name.startsWith('GET') && !('acts' in endpoints[name]),
)

test('what was made of rows that were deleted since can still be read, and the day begins', async () => {
  await testServer()
  const known = records()
  vi.spyOn(console, 'error').mockImplementation(() => {})
  for (const table of entered) client.exec(`DELETE FROM "${table}"`)
  // Started anew after the deletion, so starting up has to cope with the gaps too.
  const { call } = await testServer()
  const failed = new Set<string>()
  for (const [who, unit] of Object.entries({ A1001: 'team-1-1', B1001: 'district-1' }))
    for (const name of reading) {
      const about = { person: `user-${who}`, unit, first: addDays(today(), -60), last: today() }
      const questions = known.map(record => JSON.stringify(question(endpoints[name].in, { ...about, record })))
      // A refusal is a fair answer here: only code 500 counts as a failure.
      for (const sent of new Set(questions))
        if ((await call(who, name, JSON.parse(sent) as object)).code === 500) failed.add(`${who} ${name}`)
    }
  expect([...failed]).toEqual([])
})
