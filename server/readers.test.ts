import type { TObject, TSchema } from '@sinclair/typebox'
import { expect, test, vi } from 'vitest'
import type { Endpoint } from '../contract/core/endpoint'
import { endpoints, type Endpoints } from '../contract/endpoints'
import { attempt, roles } from './attempt'
import { client } from './core/database'
import { testServer } from './testing'

vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-11-18T12:00:00+08:00') })
/** Of reports what stands in their rows. */
vi.mock('./core/reports', () => ({
  storeReport: async ({ tables }: { tables: { rows: unknown[] }[] }) => tables.map(({ rows }) => rows),
  dropOldReports: async () => {},
}))

await testServer()

const application = (column: string, kind: string) =>
  `select max(${column}) from application where created_by = 'user-A1001' and apply_state = 1 and flow_class = '${kind}'`
const ofDevice = "device_id in (select id from device where team_id = 'team-1-1')"
const records = [
  ...['请假申请', '加班申请', '物料入库申请', '物料退库申请', '物料转移申请'].map(kind =>
    application('source_id', kind),
  ),
  application('id', '请假申请'),
  application('instance_id', '请假申请'),
  "select max(id) from device where liable_id = 'user-A1001'",
  `select max(device_id) from fault where not is_handle and ${ofDevice}`,
  ...['due_check', 'device_visit', 'maintain_record', 'fault'].map(
    table => `select max(id) from ${table} where ${ofDevice}`,
  ),
  "select max(id) from device_task where liable_id = 'user-A1001'",
  "select max(id) from team_task where org_id = 'team-1-1'",
  "select max(id) from sub_task where org_id = 'team-1-1'",
  "select max(id) from daily_task where director_id = 'user-A1001'",
  ...['hidden', 'quality', 'standard', 'else'].map(
    kind => `select max(id) from issue where team_id = 'team-1-1' and kind = '${kind}'`,
  ),
  ...['three', 'accident'].map(
    kind => `select max(id) from register_entry where team_id = 'team-1-1' and kind = '${kind}'`,
  ),
  "select max(id) from handover where on_duty_team_id = 'team-1-1'",
  "select max(id) from replacement where unit_id = 'team-1-1'",
  "select device_id || '_' || substr(replace_time, 1, 7) from replacement where unit_id = 'team-1-1'",
  "select max(id) from exam_attempt where user_id = 'user-A1001'",
  "select max(id) from daily_answer where user_id = 'user-A1001'",
  "select max(id) from distribution where issued_by = 'user-C1001' and kind = 'course'",
  "select max(package_id) from distribution where issued_by = 'user-C1001' and kind <> 'course'",
  "select max(id) from innovation where user_id = 'user-A1001'",
  "select max(id) from message where receiver_id = 'user-A1001'",
  "select max(id) from plan where org_id = 'district-1'",
].map(sql => Object.values(client.prepare(sql).get() as object)[0] as string)
/** All but the plan, which belongs to the district. */
const ofTeam = records.slice(0, -1)

const PEOPLE = /(user|members|director|liable|submitter|worker|receive)Ids?$|^(createdBy|issuedBy|meId)$/i
const UNITS = /org|team|parent/i
/** Filters by anything else are left out. */
const FILTERS = /category|type|neId|plan(List)?Id|packageId|goods|^ids$|^idList$|assignId|personSchedulingId/i

/** Asks an endpoint about this record, this person and this unit. */
function question(schema: TSchema, about: Record<'record' | 'person' | 'unit', string>, field = ''): unknown {
  if (schema.anyOf) return question(schema.anyOf[0], about, field)
  if (schema.type === 'object') {
    const { properties, required = [] } = schema as TObject
    const wanted = Object.entries(properties).filter(
      ([name, { format, items }]) =>
        required.includes(name) || format === 'day' || ((format ?? items?.format) === 'id' && !FILTERS.test(name)),
    )
    return Object.fromEntries(wanted.map(([name, field]) => [name, question(field, about, name)]))
  }
  if (schema.type === 'array') return [question(schema.items, about, field)]
  if (schema.format === 'id') return PEOPLE.test(field) ? about.person : UNITS.test(field) ? about.unit : about.record
  if (schema.format) return /start|begin/i.test(field) ? '2026-01-01' : '2026-11-17'
  if (schema.type === 'string') return /month|mouth/i.test(field) ? '2026-11' : about.record
  return { year: 2026, page: 0, size: 1000 }[field] ?? 1
}

/** Whether an answer tells anything at all. */
const tells = (answer: unknown): boolean =>
  typeof answer === 'object' && answer
    ? Object.entries(answer).some(([name, value]) => name !== 'last' && tells(value))
    : !!answer

/**
 * Who learns something of him or his team, by asking for it or in his own lists. Whoever gets the same answer without
 * naming them is left out, and so is what tells nobody anything. A new endpoint belongs where it should be.
 */
const readers = {
  himself: `
    Apply/pageQuery ExaminationPaper/queryUserPaperPage ExaminationUserPaperQuestions/findUserPaperQuestionsList
    ExamDetail/findById ExamDetail/wrongTopic InnovateRecord/pageQuery InnovateRecord/findById`,
  'himself, leader': `
    Apply/findProcess monitoring/taskHistory/:instanceId LeaveDetail/findById InStorageOrder/query
    InStorageOrder/pageQuery ReturnStorageOrder/query ReturnStorageOrder/pageQuery TransferStorageOrder/query
    TransferStorageOrder/pageQuery StationMessage/sortQuery OvertimeDetai/findById`,
  leader: `
    userTask/taskByCategorySearchList userTask/taskListByCategorySearchList DailyAssess/dailyAssessDetail
    TaskHandover/queryMin TaskHandover/pageQuery ProblemRectification/queryHelper
    LearningDistribution/myIssuedPage LearningDistribution/page LearningDistribution/myIssuedList`,
  'himself, colleague': `
    LearningDistribution/forMeList LearningDistribution/forMePage LearningDistribution/fromMePageQuery`,
  'himself, colleague, leader': `
    Device/pageQuery ReDistributionResource/issuedForMeSkillDisclosePage
    ReDistributionResource/issuedForMeExpertisePage ReDistributionResource/issuedForMeAccidentCasesPage
    ReDistributionResource/issuedForMeDocLearningPage ReDistributionResource/myIssuedDisclosePage
    ReDistributionResource/myIssuedExpertisePage ReDistributionResource/myIssuedAccidentCasesPage
    ReDistributionResource/myIssuedDocLearningPage ReDistributionUser/query
    DeviceMaintainRecord/pageGroupByDeviceId DeviceMaintainRecord/mainPdf`,
  district: `
    DeviceReplace/exportPdf DeviceReplace/SummaryexportPdf`,
  'himself, colleague, leader, district': `
    DailyAssess/query DailyAssess/queryAssessDetail DailyAssess/queryFromApp DailyAssess/dailyCount
    MonthlyAssess/query MonthlyAssess/pageQuery MonthlyAssess/monthlyCount MonthlyAssess/monthlMyCount
    PersonSchedulingDetail/querySchedulingGroup PersonSchedulingDetail/querySchedulingPerson
    PersonSchedulingDetail/querySchedulingTeam AttendanceDetail/findByUserIdAndDateAndShiftType
    AttendanceDetail/teamDailyArrive AttendanceDetail/countGroupDailyAttendance
    AttendanceDetail/countGroupDailyArrive AttendanceDetail/countDailyAttendance AttendanceDetail/queryAllName
    AttendanceDetail/queryOne AttendanceMonthly/queryOne DailyTask/pageQuery DailyTask/count
    DailyTask/countTeamDailyTask DailyTask/queryApp DailyTask/query DailyTask/findById
    DeviceCheckResult/deviceAbnormal DeviceCheckRecord/exceptionDevicePageQuery DeviceCheckRecord/summaryPageApp
    DeviceCheckRecord/exportSummaryPdf HiddenDangerRecord/pageQuery HiddenDangerRecord/findById
    HiddenDangerRecord/queryInYearApp QualityIssues/pageQuery QualityIssues/findById
    QualityIssues/queryInYearApp StandardIssues/pageQuery StandardIssues/findById StandardIssues/queryInYearApp
    UnStandardIssues/pageQuery UnStandardIssues/findById UnStandardIssues/queryInYearApp
    ThreeViolateRecord/pageQuery ThreeViolateRecord/findById ThreeViolateRecord/queryInYearApp
    AccidentRecord/pageQuery AccidentRecord/findById AccidentRecord/queryInYearApp
    InspectionReport/group/countWithYear LearningDistribution/findById LearningDistribution/list
    ReUserLearning/unLearnPage ReUserLearning/exportPdf DeviceMaintainRecord/pageQueryApp
    InStorageOrder/pageOrderQuery ReturnStorageOrder/pageOrderQuery TransferStorageOrder/pageOrderQuery
    OvertimeDetai/query Schgroup/findSchTeam PersonScheduling/view PersonSchedulingDetail/query
    DeviceReplace/selector DeviceReplace/pageQueryApp DeviceReplace/find DeviceReplace/GoodsexportExcelpdf
    DeviceReplace/SummaryIdexportPdf DeviceReplace/pageSummaryQuery DeviceReplace/pageSummaryId StockGoods/query
    StockGoods/pageQuery StockGoods/pageDeviceQuery StockGoods/pageQueryAll Task/pageQuery Task/findById
    SubTask/waitDailyIssuedSubTask SubTask/otherWaitDailyIssuedSubTask SubTask/findById`,
  'himself, colleague, leader, other team, district': `
    Device/query Device/pageQueryApp Device/find Device/findDeviceBoById Device/exportPdf DeviceCategory/query
    DeviceCheckStandard/query DeviceCheckStandard/search DeviceCheckResult/queryExceptionByDeviceId
    DeviceCheckRecord/pageQueryMerge DeviceCheckRecord/findDetailMergeCycle DeviceCheckRecord/findExceptionById
    DeviceCheckRecord/findDetailById DeviceCheckRecord/pageQueryRecent DeviceCheckRecord/exportPdf
    DeviceCheckRecord/findDetailList DeviceCheckResult/exportPdfByDevice DeviceCheckRecord/summaryDetailApp
    DeviceCheckRecord/deviceTask/query DeviceTask/find User/query User/findAllByOrgId
    DeviceCheckRecord/pageQueryApp DeviceCheckResult/deviceAbnormalDetail TaskHandover/findById
    TaskHandover/findClassByOrgIdAndDate ReUserLearning/rankingOfUser ReUserLearning/rankingOfOrg
    ReUserLearning/queryFromWeek ReDistributionResource/countIssuedByYear DeviceMaintainPlan/page
    DeviceMaintainPlan/findByDeviceId DeviceMaintainRecord/list DeviceMaintainRecord/findById
    DeviceMaintainRecord/pdf Plan/findById PlanList/query`,
  'himself, colleague, leader, other team, district, other districts, their district': `
    Org/findParentByOrgId Org/findAllParentByOrgId KnowledgeBase/page TeamCulture/findByOrgId
    ActivityPhotos/pageQuery`,
}

test('everybody reads what he should, and nobody else does', async () => {
  const found: Record<string, string> = {}
  for (const [name, endpoint] of Object.entries(endpoints) as [keyof Endpoints, Endpoint][]) {
    if (endpoint.open || endpoint.acts || !(name.startsWith('GET') || endpoint.fresh)) continue
    const about = (record: string, person: string, unit: string) =>
      question(endpoint.in, { record, person, unit }) as object
    const ask = async (who: string, sent: object) => {
      const { answer } = await attempt(who, name, sent)
      return tells(answer) ? JSON.stringify(answer) : ''
    }
    const nobody = about('nobody', 'nobody', 'nobody')
    const asked = new Map(
      records.map(id => about(id, 'user-A1001', 'team-1-1')).map(sent => [JSON.stringify(sent), sent]),
    )
    const telling = []
    for (const [role, who] of roles) {
      const usual = await ask(who, nobody)
      for (const sent of asked.values()) {
        const answer = await ask(who, sent)
        if (!answer || (answer === usual && !ofTeam.some(id => answer.includes(`"${id}"`)))) continue
        telling.push(role)
        break
      }
    }
    if (telling.length) found[name.split(' /')[1]!] = telling.join(', ')
  }
  const expected = Object.entries(readers).flatMap(([who, names]) =>
    names
      .trim()
      .split(/\s+/)
      .map(name => [name, who]),
  )
  expect(found).toEqual(Object.fromEntries(expected))
}, 120_000)
