/*
 * Builds a database by following the README and then works in it as a leader, a district and a
 * member would, through requests injected into the server. The tests share that one database and
 * the logins, and what they add stays for those after them. Within a test, each answer supplies
 * the ids for the next request, so a step that yields nothing breaks the ones that follow.
 */
import { readFileSync } from 'node:fs'
import { beforeAll, expect, test } from 'vitest'
import { digest } from '../contract/account/digest'
import type { Endpoints } from '../contract/endpoints'
import { client } from '../server/core/database'
import { addDays, today } from '../server/core/dates'
import { hashPasswordNow } from '../server/core/passwords'
import { faultsOfRows } from '../server/enteredRows'
import { start } from '../server/start'

const PASSWORD = 'Kuang2027'
/**
 * These are login names. The requests below name people by the ids of their rows instead, such as
 * p1 and p3.
 */
const [leader, district, member] = ['10086', '10087', '10088']

/** The steps that the README names, with the driver in place of `sqlite3`. */
async function ownMine() {
  // The tables have to be there before the README's statements can run, hence one start before
  // them and another on the finished rows.
  await start('/none')
  const readme = readFileSync('README.md', 'utf8')
  // The query stands between shell quotes, so the pattern lets escaped quotes pass as part of it.
  // If the README words the command differently, exec gives null and the setup fails here.
  const [, listing] = /sqlite3 teams\.db "(SELECT [^"]*(?:\\"[^"]*)*)" > empty\.sql/.exec(readme)!
  // The backslashes were meant for the shell and have to go before SQLite reads the query. Its
  // result is again SQL, one statement or more in each row.
  const emptying = client.prepare(listing!.replaceAll('\\"', '"')).all() as object[]
  // With foreign keys off, the order in which the statements empty the tables does not matter.
  client.exec(`PRAGMA foreign_keys = OFF; ${emptying.flatMap(row => Object.values(row)).join('\n')}`)
  const [, people] = /```sql\n(INSERT INTO org[^`]*)```/.exec(readme)!
  // The README leaves an ellipsis where a password hash belongs. All of them get the same one, so
  // one password opens each account.
  client.exec(people!.replaceAll('…', hashPasswordNow(digest(PASSWORD))))
  client.exec(readFileSync('scripts/starter.sql', 'utf8'))
  return start('/none')
}
let server: Awaited<ReturnType<typeof start>>
beforeAll(async () => {
  server = await ownMine()
})

/**
 * Tokens by login name, so that a person logs in at the first request and not again.
 */
const tokens: Record<string, string> = {}
async function get(who: string, name: keyof Endpoints, data: object = {}) {
  // An endpoint's name is its method and its path with a space between. The cast to GET only
  // satisfies the types; other methods come through here as well.
  const [method, url] = name.split(' ') as ['GET', string]
  const send = async (url: string, rest: object) => (await server.inject({ method, url, ...rest })).json()
  if (!tokens[who]) {
    const login = { username: who, password: digest(PASSWORD) }
    const reply = await server.inject({ method: 'POST', url: '/login', payload: login })
    tokens[who] = reply.json().data.access_token
  }
  // A GET carries its data in the query, anything else in the body.
  const sent = method === 'GET' ? { query: data as Record<string, string> } : { payload: data }
  const { code, msg, data: answer } = await send(url, { headers: { token: tokens[who] }, ...sent })
  // The message is compared with itself, so it never decides the outcome, but a failure then shows
  // what the server said beside the code that was not 0.
  expect([name, code, msg]).toEqual([name, 0, msg])
  return answer
}

// Stands first, while the database holds just the rows from the setup.
test('the rows are sound', () => expect(faultsOfRows()).toEqual([]))

test('a schedule is published, and its shift handed over', async () => {
  // The first two shifts of the system by their order; p1 gets the one and p3 the other, and the
  // handover below goes from the first to the second.
  const [early, late] = client.prepare("SELECT name FROM shift WHERE system_id = 'shift-system-1' ORDER BY sort").all()
  const shifts = { p1: early, p3: late } as Record<string, { name: string }>
  await get(leader, 'POST /PersonScheduling/add', {
    ...{ orgId: 't1', beginTime: today(), endTime: today() },
    personSchedulingDetailList: Object.entries(shifts).map(([userId, { name }]) => ({
      ...{ userId, date: today(), shiftType: name },
    })),
  })
  const days = { beginTime: today(), endTime: addDays(today(), 5) }
  const [operation] = client.prepare('SELECT id, label FROM operation').all() as { id: string; label: string }[]
  // The plan has a single item with all the weight, and its whole quantity of 10 is then issued to
  // the team.
  await get(district, 'POST /Plan/add', {
    ...{ planCode: 'P1', planName: '回采', directorList: [{ id: 'p1' }], ...days },
    planListList: [
      {
        isStandard: 1,
        operationId: operation!.id,
        operationLabel: operation!.label,
        ...days,
        taskNum: 10,
        unit: '米',
        weight: 100,
      },
    ],
  })
  const [made] = await get(district, 'GET /Plan/query')
  const [{ id: planListId }] = await get(district, 'GET /PlanList/query', { planId: made.id })
  await get(district, 'POST /Task/issueTask', { planListId, orgId: 't1', ...days, taskNum: 10 })
  const [plan] = await get(leader, 'GET /Plan/findByOrgIdAndPlanStatusList', { statusList: '0,1,2,3', orgId: 't1' })
  const { content: tools } = await get(leader, 'GET /tools/pageQuery')
  await get(leader, 'POST /TaskHandover/add', {
    ...{ planId: plan.id, onDutyDate: today(), onDutyClass: shifts.p1!.name, description: '' },
    ...{ nextShiftDate: today(), nextShiftClass: shifts.p3!.name, nextShiftTeamId: 't1', nextShiftDirectorId: 'p3' },
    taskList: [{ body: '割煤', unit: '刀', taskNum: 6, completedNum: 5, taskStatus: 1 }],
    toolList: [{ ...tools[0], toolsId: tools[0].id, num: 1 }],
  })
  // The handover names p3 as the next director, and the member has to find it. With an empty list,
  // reading its id would throw.
  const [taken] = await get(member, 'GET /TaskHandover/queryMin')
  await get(member, 'GET /TaskHandover/finish', { id: taken.id })
})

test('a machine is checked', async () => {
  const { content } = await get(leader, 'GET /DeviceCheckRecord/pageQueryMerge', { orgId: 't1' })
  const checks = await get(leader, 'GET /DeviceCheckRecord/findDetailMergeCycle', { deviceId: content[0].deviceId })
  const { id, checkTime, details } = checks[0]
  // Here 0 means that nothing is wrong with the item; 1 would report a fault.
  const looks = details.map((look: object) => ({ ...look, isNormal: 0, checkResult: '', imgList: [] }))
  await get(leader, 'POST /DeviceCheckRecord/update', { id, checkTime, details: looks })
})

test('an order for goods is approved by the leader and the district', async () => {
  await get(member, 'POST /InStorageOrder/add', {
    inStorageName: '锚杆入库',
    receiverId: 'p3',
    inStorageGoodsBoList: [{ goodsCode: 'WZ010101', price: '42.5', num: '4' }],
  })
  // The order of the two matters: the district decides on what the leader has passed on. Each
  // takes the first task in the list, whose ids go back with the decision.
  for (const who of [leader, district]) {
    const [{ processInstanceId: instanceId, taskId, vars }] = await get(
      who,
      'GET /userTask/taskListByCategorySearchList',
    )
    const decision = { result: '同意', message: '', instanceId, taskId, applyId: vars.applyId }
    await get(who, 'POST /Process/completeTask', decision)
  }
  const [stock] = client.prepare("SELECT num FROM stock_goods WHERE org_id = 't1'").all()
  // The 4 pieces ordered are part of these 104, beside the 100 that were in stock before.
  expect(stock).toEqual({ num: 104 })
})

test('a course is learned, and an exam taken', async () => {
  const endTime = addDays(today(), 5)
  const people = { distributionUsers: [{ userId: 'p3' }] }
  await get(leader, 'POST /LearningDistribution/add', {
    ...{ knowledgeBaseId: 'course-1', endTime, minDuration: 1, ...people },
  })
  // The member's own list gives the id that ties the time spent learning to what the leader handed
  // out.
  const [{ distributionId }] = await get(member, 'GET /LearningDistribution/forMeList', { isBacklog: 1 })
  await get(member, 'POST /ReUserLearning/add', { knowledgeBaseId: 'course-1', distributionId, studyDuration: 60 })

  // The paper's order counts: the first question is answered by the key of a choice, the second by
  // written text. The score of 20 is for both together.
  const [question, written] = await get(member, 'GET /ExaminationPaperQuestions/getList', { paperId: 'paper-1' })
  const result = await get(member, 'POST /ExaminationUserPaperQuestions/add', {
    ...{ paperId: 'paper-1', answerTime: 60, finishStatus: 1, repeatAnswer: 0 },
    examList: [
      { id: question.id, myanswer: [{ key: '2' }] },
      { id: written.id, myanswer: [{ value: '煤壁挂汗、空气变冷。' }] },
    ],
  })
  expect(result).toMatchObject({ score: 20 })
})
