/*
 * Asks a running test server for lists and reports while the last day of one row is moved across a
 * fixed noon, to check that a thing ends after its last day and not during it. Sample rows are
 * picked and renamed while the module loads, so that a regular expression can find them in the
 * JSON of an answer. The tests share this server and leave their changes behind, so each sets the
 * end it needs before it asks. The closing test hands the paper in, which has to come after the
 * cases that need it unanswered.
 */
import { expect, test, vi } from 'vitest'
import type { Endpoints } from '../contract/endpoints'
import { client } from './core/database'
import { testServer } from './testing'

vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-11-18T12:00:00+08:00') })
const [yesterday, today, tomorrow] = ['2026-11-17', '2026-11-18', '2026-11-19']
const { get } = await testServer()

/** Something that A1001 or his team has to do with, under a name by which it is found in answers. */
function marked(table: string, name: string, where: string): string {
  // The query has no order, so whichever match comes first is taken. The sample data must hold at
  // least one, since an empty result leaves row undefined and the next line throws.
  const [row] = client.prepare(`select id from ${table} where ${where}`).all() as { id: string }[]
  client.exec(`update ${table} set ${name} = 'our ${table}' where id = '${row!.id}'`)
  return row!.id
}
const ofPlan = 'select id from team_task where status < 2 and plan_id is not null'
const begun = `status = 0 and begin_time <= '${yesterday}'`
const work = marked('sub_task', 'task_name', `${begun} and org_id = 'team-1-1' and team_task_id in (${ofPlan})`)
const paper = marked(
  'exam_paper',
  'title',
  `validity_time_start < '${yesterday}' and id in
    (select paper_id from exam_taker where user_id = 'user-A1001' and finish_time is null)`,
)
const course = marked(
  'distribution',
  'title',
  "kind = 'course' and id in (select distribution_id from distribution_user where user_id = 'user-A1001' and state = 0)",
)
const plan = marked('plan', 'plan_name', "org_id = 'district-1' and plan_status = 1")
const device = marked('device', 'device_name', "team_id = 'team-1-1' and id in (select device_id from maintain_plan)")
const leave = marked(
  'leave',
  'leave_reason',
  "id in (select source_id from application where created_by = 'user-A1001' and apply_state = 3)",
)
// The cases below move the end back to yesterday, and a leave that began later would then end
// before it begins.
client.exec(`update leave set begin_time = '${yesterday}' where id = '${leave}'`)
/**
 * The handover request needs the director and plan of the very sub_task that was renamed. The
 * aliases are already the names of its query parameters.
 */
const given = client
  .prepare(
    `select director_id as userIds, plan_id as planId from sub_task join team_task t on t.id = team_task_id where sub_task.id = '${work}'`,
  )
  .all()[0] as object

type Ask = [who: string, name: keyof Endpoints, query?: object]
/**
 * Each entry goes behind 'update ' and takes the day as its one parameter. The course stores a
 * time as well, so today becomes '2026-11-18 23:59:59'.
 */
const ends = {
  work: `sub_task set end_time = ? where id = '${work}'`,
  leave: `leave set end_time = ? where id = '${leave}'`,
  paper: `exam_paper set validity_time_end = ? where id = '${paper}'`,
  course: `distribution set end_time = ? || ' 23:59:59' where id = '${course}'`,
  plan: `plan set end_time = ? where id = '${plan}'`,
  maintenance: `maintain_plan set due_day = ? where device_id = '${device}'`,
}
const day = { beginTime: today, endTime: today, assessDate: today, date: today }

/** Whether an answer tells it of what ends tomorrow, today, and of what has ended yesterday. */
test.each<[string, keyof typeof ends, Ask, RegExp, boolean[]]>([
  ['is given out', 'work', ['C1001', 'GET /SubTask/waitDailyIssuedSubTask'], /our sub_task/, [true, true, false]],
  [
    'is handed over',
    'work',
    ['C1001', 'GET /TaskHandover/getSubTaskInfo', { ...given, ...day }],
    /our sub_task/,
    [true, true, false],
  ],
  [
    'keeps somebody away',
    'leave',
    ['C1001', 'GET /PersonScheduling/view', { orgId: 'team-1-1', ...day }],
    /"user-A1001":\[{[^}]*"attendanceTypeId":"\w/,
    [true, true, false],
  ],
  [
    'can be answered',
    'paper',
    ['A1001', 'GET /ExaminationPaper/personalExaminationPaperList'],
    /our exam_paper/,
    [true, true, false],
  ],
  [
    'was missed today',
    'paper',
    ['C1001', 'GET /DailyAssess/dailyAssessDetail', { membersId: 'user-A1001', ...day }],
    /our exam_paper[^}]*"exceptionFlag":1/,
    [false, true, false],
  ],
  [
    'was to be learned today',
    'course',
    ['C1001', 'GET /DailyAssess/dailyAssessDetail', { membersId: 'user-A1001', ...day }],
    /our distribution/,
    [true, true, false],
  ],
  [
    'can be learned',
    'course',
    ['A1001', 'GET /LearningDistribution/forMeList'],
    /our distribution/,
    [true, true, false],
  ],
  ['is late', 'plan', ['B1001', 'GET /Plan/query'], /our plan[^}]*"planStatus":2/, [false, false, true]],
  [
    'is due',
    'maintenance',
    ['A1001', 'GET /DeviceMaintainPlan/page', { isHandle: 0, size: 1000 }],
    /our device/,
    [false, true, true],
  ],
])('the last day counts whole: what %s (%s)', async (_, what, ask, wanted, expected) => {
  const told = []
  // This order is that of the three booleans in a case. For the late plan, [false, false, true]
  // says that one ending today is not late yet, and one that ended yesterday is.
  for (const end of [tomorrow, today, yesterday]) {
    client.prepare(`update ${ends[what]}`).run(end)
    told.push(wanted.test(JSON.stringify(await get(...ask))))
  }
  expect(told).toEqual(expected)
})

test('what is done today was still to be done yesterday', async () => {
  // The cases above leave the paper ended yesterday, so its end is moved on before it is begun and
  // handed in.
  client.prepare(`update ${ends.paper}`).run(tomorrow)
  const paperOn = async (assessDate: string) => {
    const { exam = [] } = await get('C1001', 'GET /DailyAssess/dailyAssessDetail', {
      membersId: 'user-A1001',
      assessDate,
    })
    return exam.find(({ title }) => title === 'our exam_paper')
  }
  // Array elements are evaluated from left to right, so the entry for yesterday is read before the
  // paper is begun. Only that first element is kept.
  const [before] = [await paperOn(yesterday), await get('A1001', 'GET /ExaminationPaper/begin', { paperId: paper })]
  await get('A1001', 'POST /ExaminationUserPaperQuestions/add', {
    ...{ paperId: paper, examList: [], answerTime: 60, finishStatus: 1 },
  })
  expect(before).toMatchObject({ finish: 1 })
  expect(await paperOn(yesterday)).toEqual(before)
  // Here 1 stands for still to be done and 0 for done: the same paper stays at 1 for yesterday and
  // is 0 for today.
  expect(await paperOn(today)).toMatchObject({ finish: 0 })
})
