/*
 * Checks that list queries over the API really filter, and that they sort and divide by year as
 * expected. The first table only compares counts with and without a filter. `finding` is stricter:
 * it fetches both lists, applies a predicate to the unfiltered one and expects the same rows in
 * the same order. Ids and changed rows are prepared at the top level, which runs while the tests
 * are being collected, so they are in place before the first test starts.
 */
import { expect, test, vi } from 'vitest'
import type { Out } from '../contract/core/endpoint'
import type { Endpoints } from '../contract/endpoints'
import { client } from './core/database'
import { testServer } from './testing'

// The clock stands still on one day, because periods further down are written out as dates, and
// `begun` means this very day.
vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-11-18T12:00:00+08:00') })
const { get } = await testServer()

/** How many rows an answer has, in one page or in all. */
const countOf = (answer: unknown) =>
  Array.isArray(answer) ? answer.length : (answer as { totalElements: number }).totalElements
/**
 * Takes the first row that matches and throws if there is none, so missing sample data stops the
 * file at once instead of making a filter look empty.
 */
const one = (sql: string) => (client.prepare(sql).all() as { id: string }[])[0]!.id
const course = one("select id from course where is_publish and org_id = 'district-1'")
const category = one("select category_id as id from device where team_id = 'team-1-1'")
const begun = { beginTime: '2026-11-18', endTime: '2026-11-18' }

// `all` is the query without the filter, and `filter` is added to it. Some queries need a
// parameter in both, such as the `orgId` of the knowledge base.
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
  // Counts come from `totalElements` where an answer is paged, so the size of a page does not
  // matter here.
  const [whole, part] = [countOf(await get(who, name, all)), countOf(await get(who, name, { ...all, ...filter }))]
  expect(part).toBeGreaterThan(0)
  // A filter that the server ignores would leave as many rows as before, so the part has to be
  // strictly smaller. Which rows are left is not checked here.
  expect(part).toBeLessThan(whole)
})

/**
 * Takes the type of a row from either form of answer, a plain list or a page with `content`, so
 * that a predicate is checked against the fields of its endpoint. Any other answer gives `never`.
 */
type RowOf<Answer> = Answer extends (infer Row)[] ? Row : Answer extends { content: (infer Row)[] } ? Row : never
type Rows<Name extends keyof Endpoints> = RowOf<Out<Endpoints[Name]>>[]
const rowsOf = async <Name extends keyof Endpoints>(who: string, name: Name, query: object = {}) => {
  // The large page size brings a list in one piece. If the unfiltered list were cut off, rows that
  // the filter finds could be absent from it and the comparison would fail. A `size` in `query`
  // takes precedence.
  const answer: unknown = await get(who, name, { size: 1000, ...query })
  return (Array.isArray(answer) ? answer : (answer as { content: unknown[] }).content) as Rows<Name>
}

/** What a filter leaves, in the same order: `isFound` tells it of each row that is there without the filter. */
const finding = <Name extends keyof Endpoints>(
  who: string,
  name: Name,
  filter: object,
  isFound: (row: Rows<Name>[number]) => boolean,
  all: object = {},
) =>
  test(`${name} with ${JSON.stringify(filter)} finds these, and no others`, async () => {
    const [whole, found] = [await rowsOf(who, name, all), await rowsOf(who, name, { ...all, ...filter })]
    // `toEqual` compares order as well as content, so a filter that changes the sorting fails too.
    expect(found).toEqual(whole.filter(isFound))
    // Without these two bounds a predicate that is true for no row, or for all of them, would pass
    // and prove nothing.
    expect(found.length).toBeGreaterThan(0)
    expect(found.length).toBeLessThan(whole.length)
  })

/**
 * True if at least one of the texts occurs in at least one of the fields, for searches that look
 * in several columns.
 */
const has = (...texts: string[]) => ({
  in: (...fields: string[]) => fields.some(field => texts.some(text => field.includes(text))),
})
const item = one("select plan_list_id as id from team_task where org_id = 'team-1-2' and plan_list_id is not null")
const plan = one("select id from plan where org_id = 'district-1' and plan_status = 1")
const open = { statusList: '1,3' }
/**
 * Somebody else's task on purpose: the query for `assignId` and `directorId` together can then
 * find it only through the assignment.
 */
const given = one("select id from daily_task where status = 1 and org_id = 'team-1-1' and director_id <> 'user-A1001'")
client.exec(`update daily_task set assign_id = 'user-B1001' where id = '${given}'`)
/**
 * Three different handovers get one searchable value each: a creator, a plan name, a shift class.
 * A search that skipped one of these columns would therefore miss its row. The query sets no
 * order, and it does not matter which handover gets which value.
 */
const [first, second, third] = (
  client.prepare("select id from handover where next_shift_director_id = 'user-C1001'").all() as { id: string }[]
).map(({ id }) => id)
client.exec(`update handover set created_by = 'user-A1003' where id = '${first}'`)
client.exec(`update handover set plan_name = '巷道扩修' where id = '${second}'`)
client.exec(`update handover set next_shift_class = '四班' where id = '${third}'`)

// A list with commas means any of its values: `1,3` finds status 1 and status 3.
finding('B1001', 'GET /Task/pageQuery', open, ({ status }) => status === 1 || status === 3)
// A task is found if its period overlaps the one asked for, not only if it lies within. One from
// 10 to 12 November is found, as it ends on the first day asked for; one that begins on the 18th
// is not.
finding(
  'B1001',
  'GET /Task/pageQuery',
  { beginTime: '2026-11-12', endTime: '2026-11-17 23:59:59' },
  ({ beginTime, endTime }) => endTime >= '2026-11-12' && beginTime <= '2026-11-17',
)
finding('B1001', 'GET /Task/pageQuery', { blurry: '带式输送机' }, row =>
  has('带式输送机').in(row.taskName, row.planLabel),
)
// A code is found by its beginning, while names further up are found by any part.
finding('B1001', 'GET /Task/pageQuery', { blurry: 'HC-26' }, ({ planCode }) => planCode.startsWith('HC-26'))
finding('B1001', 'GET /Task/masterPageQuery', { planId: plan }, ({ planId }) => planId === plan)
finding('B1001', 'GET /Task/masterPageQuery', { planListId: item }, ({ planListId }) => planListId === item)
finding('C1001', 'GET /DailyTask/pageQuery', { type: 1 }, ({ type }) => type === 1)
finding('C1001', 'GET /DailyTask/pageQuery', open, ({ status }) => status === 1 || status === 3)
finding('C1001', 'GET /DailyTask/pageQuery', { blurry: '两巷' }, row => has('两巷').in(row.taskName, row.teamTaskLabel))
finding('C1001', 'GET /DailyTask/pageQuery', { blurry: '邓金山' }, row =>
  has('邓金山').in(row.directorName, row.subTaskMembers),
)
finding(
  'C1001',
  'GET /DailyTask/query',
  { directorId: 'user-A1001' },
  ({ directorId }) => directorId === 'user-A1001',
  { beginTime: '2026-11-10', endTime: '2026-11-12' },
)
// The end is given with a time, but `dailyTime` is a plain day. The 12th itself has to be among
// the rows, since a bare date sorts before the same date with a time.
finding(
  'C1001',
  'GET /DailyTask/query',
  { endTime: '2026-11-12 23:59:59' },
  ({ dailyTime }) => dailyTime <= '2026-11-12',
  { beginTime: '2026-11-10' },
)
for (const path of ['GET /SubTask/waitDailyIssuedSubTask', 'GET /SubTask/otherWaitDailyIssuedSubTask'] as const)
  finding('B1001', path, { orgId: 'team-1-2' }, ({ orgId }) => orgId === 'team-1-2')
/**
 * These rows are judged by their director, so the members of the team are looked up first.
 */
const others = new Set(
  (client.prepare("select id from user where org_id = 'team-1-2'").all() as { id: string }[]).map(({ id }) => id),
)
// `open` is the fifth argument here, so it applies to both lists and only `orgId` makes the
// difference.
finding('B1001', 'GET /DailyTask/queryApp', { orgId: 'team-1-2' }, ({ directorId }) => others.has(directorId), open)
finding('C1001', 'GET /DailyTask/queryApp', { status: 3 }, ({ status }) => status === 3, open)
// The two ids widen each other: a row is found if either fits. If both had to fit, the task
// prepared above would be missing, as its director is another person.
finding(
  'C1001',
  'GET /DailyTask/queryApp',
  { assignId: 'user-B1001', directorId: 'user-A1001' },
  ({ id, directorId }) => id === given || directorId === 'user-A1001',
  open,
)
finding('B1001', 'GET /Plan/pageQuery', { planStatus: '1,4' }, ({ planStatus }) => planStatus === 1 || planStatus === 4)
// Unlike the period of tasks above, this one asks only when a plan begins: a plan that began on 4
// October and is still running is left out.
finding(
  'B1001',
  'GET /Plan/pageQuery',
  { beginTimeStartTime: '2026-10-05', beginTimeEndTime: '2026-10-18 23:59:59' },
  ({ beginTime }) => beginTime >= '2026-10-05' && beginTime <= '2026-10-18',
)
finding('B1001', 'GET /Plan/pageQuery', { blurry: '廖文斌' }, ({ directorName }) => directorName.includes('廖文斌'))
finding('C1001', 'GET /Plan/query', { blurry: 'HS-' }, ({ planCode }) => planCode.startsWith('HS-'))
finding(
  'C1001',
  'GET /Plan/teamQueryPlan',
  { planStatusList: '1,4' },
  ({ planStatus }) => planStatus === 1 || planStatus === 4,
)
// Of the plans of its district those of which the team has got something.
finding(
  'C1001',
  'GET /Plan/findByOrgIdAndPlanStatusList',
  open,
  ({ planStatus }) => planStatus === 1 || planStatus === 3,
)
finding('B1001', 'GET /PlanList/query', { blurry: '两巷' }, ({ operationLabel }) => operationLabel.includes('两巷'), {
  planId: plan,
})
// Zero is a value to filter by. If it were taken for a missing parameter, the whole list would
// come back and the test would fail.
finding('C1001', 'GET /TaskHandover/queryMin', { taskStatus: 0 }, ({ taskStatus }) => taskStatus === 0)
finding('C1001', 'GET /TaskHandover/queryMin', { blurry: '袁晓东' }, ({ createdByName }) => createdByName === '袁晓东')
finding('C1001', 'GET /TaskHandover/queryMin', { blurry: '扩修' }, ({ planName }) => planName === '巷道扩修')
finding('C1001', 'GET /TaskHandover/queryMin', { blurry: '四班' }, ({ nextShiftClass }) => nextShiftClass === '四班')
finding('C1001', 'GET /tools/pageQuery', { code: 'GJ0202' }, ({ code }) => code.startsWith('GJ0202'))
finding('C1001', 'GET /tools/pageQuery', { blurry: 'GJ0101' }, ({ code }) => code.startsWith('GJ0101'))
finding(
  'B1001',
  'GET /ProblemRectification/pageQuery',
  { taskTypeList: '0,3' },
  ({ taskType }) => taskType === 0 || taskType === 3,
)
finding('C1001', 'GET /ProblemRectification/queryHelper', { blurry: '袁晓东' }, row => row.submitterName === '袁晓东')
finding('C1001', 'GET /ProblemRectification/queryHelper', { blurry: '电缆' }, row => row.description.includes('电缆'))
finding('A1001', 'GET /ActivityPhotos/pageQuery', { blurry: '篮球' }, ({ title }) => title.includes('篮球'))
finding('A1001', 'GET /ActivityPhotos/pageQuery', { createdBy: 'user-A1002' }, row => row.createdBy === 'user-A1002')
finding('A1001', 'GET /PublicityManuscript/pageQuery', { blurry: '安全' }, row => has('安全').in(row.name, row.author))
finding('A1001', 'GET /PublicityManuscript/pageQuery', { blurry: '工会' }, ({ author }) => author === '工会')
// The period begins on the very day of the records that are expected, so its first day has to be
// included.
finding(
  'A1001',
  'GET /InnovateRecord/pageQuery',
  { reportStartTime: '2026-10-09', reportEndTime: '2026-11-13' },
  ({ reportTime }) => reportTime === '2026-10-09',
)
finding(
  'A1001',
  'GET /HonorMedal/userQuery',
  { beginTime: '2026-10-09', endTime: '2026-11-13 23:59:59' },
  ({ awardTime }) => awardTime === '2026-10-09',
)
finding('A1001', 'GET /Goods/pageQuery', { blurry: 'φ133' }, ({ specsModel }) => specsModel.includes('φ133'))
finding('A1001', 'GET /Goods/pageQuery', { code: 'WZ02' }, ({ code }) => code.startsWith('WZ02'))
// The bound itself is excluded: 123 finds what has 124 or more, and not 123.
finding('A1001', 'GET /StockGoods/query', { num: 123 }, ({ num }) => num > 123)
finding('B1001', 'GET /StockGoods/pageQueryAll', { blurry: '托辊' }, ({ name }) => name.includes('托辊'), {
  orgId: 'team-1-1',
})

// Two queries have to agree: what the district lists as given out, and the tasks of type 0 among
// those of its teams. Comparing ids in sequence also holds both to the same order.
test('a district finds among what it has given out all that its teams have got from it, and nothing else', async () => {
  const ids = (rows: { id: string }[]) => rows.map(({ id }) => id)
  expect(ids(await rowsOf('B1001', 'GET /Task/masterPageQuery'))).toEqual(
    ids(await rowsOf('B1001', 'GET /Task/pageQuery', { type: 0 })),
  )
})

test.each<[who: string, name: keyof Endpoints, field: string]>([
  ['B1001', 'GET /Task/pageQuery', 'createdTime'],
  ['C1001', 'GET /DailyTask/pageQuery', 'dailyTime'],
  ['C1001', 'GET /TaskHandover/queryMin', 'onDutyDate'],
  ['B1001', 'GET /HiddenDangerRecord/pageQuery', 'createdTime'],
  ['B1001', 'GET /ThreeViolateRecord/pageQuery', 'createdTime'],
  ['C1001', 'GET /ProblemRectification/queryHelper', 'createdTime'],
  ['A1001', 'GET /PublicityManuscript/pageQuery', 'publishTime'],
  ['A1001', 'GET /InnovateRecord/pageQuery', 'reportTime'],
  ['A1001', 'GET /HonorMedal/userQuery', 'awardTime'],
])('%s: %s tells the newest first', async (who, name, field) => {
  const times = (await rowsOf(who, name)).map(row => (row as Record<string, string>)[field]!)
  // If all times were equal, any order would pass as sorted.
  expect(new Set(times).size).toBeGreaterThan(1)
  // Dates written with the year first sort as text in the order of time. Rows with equal times may
  // stand in any order, since only the times are compared.
  expect(times).toEqual(times.toSorted().reverse())
})

test('a year has its own records, and a paper belongs to each year in which it can be answered', async () => {
  const issues = (year: number) =>
    get('C1001', 'GET /HiddenDangerRecord/queryInYearApp', { year, teamIdList: ['team-1-1'], size: 1000 })
  expect([(await issues(2026)).length > 0, await issues(2019)]).toEqual([true, []])

  const paper = one("select paper_id as id from exam_taker where user_id = 'user-A1001'")
  // The paper is made valid from 20 December 2026 to 10 January 2027, so it touches two years and
  // has to appear in both, but not in 2025 or 2028. The change stays in the database; the tests
  // above have run by then.
  client
    .prepare("update exam_paper set validity_time_start = '2026-12-20', validity_time_end = '2027-01-10' where id = ?")
    .run([paper])
  const isOf = async (publicYear: number) =>
    (await get('A1001', 'GET /ExaminationPaper/queryUserPaperPage', { publicYear, size: 100 })).content.some(
      ({ id }) => id === paper,
    )
  expect([await isOf(2025), await isOf(2026), await isOf(2027), await isOf(2028)]).toEqual([false, true, true, false])
})
