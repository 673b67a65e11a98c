import { expect, test, vi } from 'vitest'
import type { Endpoints } from '../contract/endpoints'
import { client } from './core/database'
import { testServer } from './testing'

vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-11-18T12:00:00+08:00') })
const { get } = await testServer()

/** How many rows an answer has, in one page or in all. */
const countOf = (answer: unknown) =>
  Array.isArray(answer) ? answer.length : (answer as { totalElements: number }).totalElements
const one = (sql: string) => (client.prepare(sql).all() as { id: string }[])[0]!.id
const course = one("select id from course where is_publish and org_id = 'district-1'")
const category = one("select category_id as id from device where team_id = 'team-1-1'")
const begun = { beginTime: '2026-11-18', endTime: '2026-11-18' }

test.each<[who: string, name: keyof Endpoints, all: object, filter: object]>([
  ['B1001', 'GET /Apply/pageQuery', {}, { applyState: '1' }],
  ['A1001', 'GET /Apply/pageQuery', {}, { flowClass: '请假申请' }],
  ['C1001', 'GET /DailyTask/pageQuery', {}, begun],
  ['C1001', 'GET /DailyTask/pageQuery', {}, { statusList: '4' }],
  ['C1001', 'GET /DailyTask/queryApp', {}, { directorId: 'user-A1001' }],
  ['B1001', 'GET /Device/query', {}, { teamId: 'team-1-2' }],
  ['B1001', 'GET /Device/query', {}, { categoryId: category }],
  ['B1001', 'GET /DeviceReplace/pageQueryApp', {}, { userOrgId: 'team-1-1' }],
  ['C1001', 'GET /DeviceMaintainPlan/page', {}, { isHandle: 0 }],
  ['A1001', 'GET /ExaminationPaper/queryUserPaperPage', {}, { queryStatus: 0 }],
  ['C1001', 'GET /KnowledgeBase/page', { orgId: 'district-1' }, { neId: course }],
  ['B1001', 'GET /Plan/pageQuery', {}, { planStatus: '1' }],
  ['C1001', 'GET /StockGoods/pageQuery', {}, { blurry: '锚杆' }],
  ['B1001', 'GET /Task/pageQuery', {}, { orgId: 'team-1-1' }],
  ['B1001', 'GET /Task/pageQuery', {}, { type: 1 }],
  ['B1001', 'GET /User/query', {}, { orgId: 'team-1-1' }],
])('%s: of %s %j a part is left by %j', async (who, name, all, filter) => {
  const [whole, part] = [countOf(await get(who, name, all)), countOf(await get(who, name, { ...all, ...filter }))]
  expect(part).toBeGreaterThan(0)
  expect(part).toBeLessThan(whole)
})

test('a year has its own records, and a paper belongs to each year in which it can be answered', async () => {
  const issues = (year: number) =>
    get('C1001', 'GET /HiddenDangerRecord/queryInYearApp', { year, teamIdList: ['team-1-1'], size: 1000 })
  expect([(await issues(2026)).length > 0, await issues(2019)]).toEqual([true, []])

  const paper = one("select paper_id as id from exam_taker where user_id = 'user-A1001'")
  client
    .prepare("update exam_paper set validity_time_start = '2026-12-20', validity_time_end = '2027-01-10' where id = ?")
    .run([paper])
  const isOf = async (publicYear: number) =>
    (await get('A1001', 'GET /ExaminationPaper/queryUserPaperPage', { publicYear, size: 100 })).content.some(
      ({ id }) => id === paper,
    )
  expect([await isOf(2025), await isOf(2026), await isOf(2027), await isOf(2028)]).toEqual([false, true, true, false])
})
