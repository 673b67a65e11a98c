/*
 * Finds out by trial who can read what. Endpoints that are neither open nor acting are asked in
 * each role about records of one person and his team, and the answers are compared with what the
 * same role gets when it names nobody. The roles that learn something are joined into a text such
 * as `himself, leader`, which must match the table `readers`. An endpoint that answers no role
 * with anything, even in a last and wider round, must stand in `UNHEARD`.
 */
import { expect, test, vi } from 'vitest'
import type { Endpoint } from '../contract/core/endpoint'
import { endpoints, type Endpoints } from '../contract/endpoints'
import { attempt, roles } from './testHelpers/attempt'
import { endsOfTables, question, records } from './testHelpers/questions'
import { testServer } from './testing'

// The faked date stands still, so two answers compared as text cannot differ merely because time
// passed between the questions. It also lies one day after the last day asked about, 2026-11-17.
vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-11-18T12:00:00+08:00') })
/** Of reports what stands in their rows. */
vi.mock('./core/reports', () => ({
  // Handing back the rows lets the endpoints for reports be judged like the others, by the data a
  // reader gets to see.
  storeReport: async ({ tables }: { tables: { rows: unknown[] }[] }) => tables.map(({ rows }) => rows),
  dropOldReports: async () => {},
}))

await testServer()
/**
 * The order counts: the plan has to be the last entry, because `ofTeam` is made by cutting that
 * one off.
 */
const known = records()
/** All but the plan, which belongs to the district. */
const ofTeam = known.slice(0, -1)
/** For endpoints that tell nothing of those. */
const { own, others } = endsOfTables()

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
    ExamDetail/findById ExamDetail/wrongTopic ExamDetail/collectionQuery HonorMedal/userQuery StationMessage/pageQuery InnovateRecord/pageQuery InnovateRecord/findById`,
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
    DeviceMaintainRecord/pageGroupByDeviceId
    GroupclientSchedulingDetail/lastMonthAndNextMonthSchedule PersonSchedulingDetail/lastMonthAndNextMonthSchedule`,
  district: `
    DeviceReplace/exportPdf ProblemRectification/pageQuery`,
  'himself, colleague, leader, district': `
    DeviceReplace/SummaryexportPdf
    DailyAssess/query DailyAssess/queryAssessDetail DailyAssess/queryFromApp DailyAssess/dailyCount
    MonthlyAssess/query MonthlyAssess/pageQuery MonthlyAssess/monthlyCount MonthlyAssess/monthlMyCount
    PersonSchedulingDetail/querySchedulingGroup PersonSchedulingDetail/querySchedulingPerson
    PersonSchedulingDetail/querySchedulingTeam AttendanceDetail/findByUserIdAndDateAndShiftType
    AttendanceDetail/teamDailyArrive AttendanceDetail/countGroupDailyAttendance
    AttendanceDetail/countGroupDailyArrive AttendanceDetail/countDailyAttendance AttendanceDetail/queryAllName
    AttendanceDetail/queryOne AttendanceMonthly/queryOne DailyTask/pageQuery DailyTask/count
    DailyTask/countTeamDailyTask DailyTask/countApp DailyTask/queryApp DailyTask/query DailyTask/findById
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
    SubTask/waitDailyIssuedSubTask SubTask/otherWaitDailyIssuedSubTask SubTask/findById
    Task/operationTree`,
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
    DeviceMaintainRecord/pdf Plan/findById PlanList/query LearningDistribution/pageByKnowledgeBaseId
    Task/masterPageQuery`,
  'himself, colleague, leader, other team, district, other districts, their district': `
    Org/findParentByOrgId Org/findAllParentByOrgId KnowledgeBase/page TeamCulture/findByOrgId
    ActivityPhotos/pageQuery ActivityPhotos/findById SplendidMoment/query Comment/query AccidentCases/pageQuery
    AccidentCases/findById DocLearning/pageQuery DocLearning/findById Expertise/pageQuery Expertise/findById
    SkillDisclose/pageQuery SkillDisclose/findById PublicityManuscript/pageQuery PublicityManuscript/findById
    PlanOperation/findBySourceId`,
}

/** These take more than a record to answer, or the demo mine has nothing for them: tests of their own ask them. */
const UNHEARD = `
  DailyAssess/findAll Org/query Org/findOrgByParentId DataDictType/findByDataDictTypeKey
  DeviceCheckRecord/findByCheckDevice ExaminationPaperQuestions/getList ExaminationPaper/begin ExamDetail/random ExamDetail/collection
  TaskHandover/getSubTaskInfo KnowledgeBaseType/findListWithNonEmptyFile KnowledgeBaseType/list SubKnowledgeBase/list
  KnowledgeCollect/page ReUserLearning/learnedPage SubExpertise/query
  SubExpertise/myIssuedList ReUserLearning/query OvertimeDetai/queryOne Scheduling/schedulingTypeId
  GroupclientScheduling/view GoodsCategory/findByParentId`

test('everybody reads what he should, and nobody else does', async () => {
  const found: Record<string, string> = {}
  const unheard: string[] = []
  for (const [name, endpoint] of Object.entries(endpoints) as [keyof Endpoints, Endpoint][]) {
    // An endpoint that is not a GET is asked only if it is marked `fresh`. Those that act are left
    // out, since the questions are repeated many times over the same data and must not change it.
    if (endpoint.open || endpoint.acts || !(name.startsWith('GET') || endpoint.fresh)) continue
    // `endpoint.in` shapes what is sent, so one set of values serves endpoints with quite
    // different inputs. The period is the same for each question, which leaves the ids as the only
    // difference between two answers.
    const about = (record: string, person: string, unit: string) =>
      question(endpoint.in, { record, person, unit, first: '2026-01-01', last: '2026-11-17' }) as object
    // An answer without content becomes the empty string, so it can be tested like a boolean. `{
    // content: [], last: true }` counts as empty, for instance: the list has no entries and `last`
    // is passed over. Zeros, `false` and empty texts tell nothing either.
    const ask = async (who: string, sent: object) => {
      const { answer } = await attempt(who, name, sent)
      return tells(answer) ? JSON.stringify(answer) : ''
    }
    // This question is the measure for the others: what a role gets here it gets without naming
    // anybody.
    const nobody = about('nobody', 'nobody', 'nobody')
    // Shared by the calls of `tellingOf` below and never set back for this endpoint, so one answer
    // with content in any round is enough.
    let isHeard = false

    /** Who learns something by asking about these records that he does not learn by naming nobody. */
    async function tellingOf(ids: string[], ofTeam: string[]): Promise<string> {
      // The key is the question as text, so ids that lead to the same question are asked once. An
      // endpoint that takes no id from the record gets a single question instead of one for each
      // record.
      const asked = new Map(
        ids.map(id => about(id, 'user-A1001', 'team-1-1')).map(sent => [JSON.stringify(sent), sent]),
      )
      const telling = []
      // The order of `roles` decides the order in the joined text, so the keys of `readers` must
      // name the roles in that same order.
      for (const [role, who] of roles) {
        // The measure is taken for each role anew, because two roles may get different answers
        // even when they name nobody.
        const usual = await ask(who, nobody)
        // The answer about nobody counts as heard too. An endpoint that gives the same general
        // list to whoever asks is therefore not unheard, though it may have no place in `readers`.
        isHeard ||= !!usual
        for (const sent of asked.values()) {
          const answer = await ask(who, sent)
          isHeard ||= !!answer
          // An answer equal to the usual one still counts if it holds one of the ids in `ofTeam`:
          // that is how a list of one's own shows, which comes without asking for anybody. The
          // quotes around the id demand the whole value, so `"task-1"` is not found in
          // `"task-10"`. The parameter hides the constant of the same name outside.
          if (!answer || (answer === usual && !ofTeam.some(id => answer.includes(`"${id}"`)))) continue
          telling.push(role)
          // One telling record is enough. Going on would add the role to the text a second time.
          break
        }
      }
      return telling.join(', ')
    }
    // The second round runs only if the first gave an empty text. It passes `own` twice, as the
    // ids to ask about and as the ids that make an unchanged answer count.
    const telling = (await tellingOf(known, ofTeam)) || (await tellingOf(own, own))
    // `GET /DailyAssess/query` is cut to `DailyAssess/query`, the form used in both tables. In the
    // other branch the result is dropped on purpose: the call only serves to set `isHeard`, with
    // ids of a user, a team, a district and further records.
    if (telling) found[name.split(' /')[1]!] = telling
    else if (!isHeard) await tellingOf(['user-A1001', 'team-1-1', 'district-1', ...others], [])
    if (!isHeard) unheard.push(name.split(' /')[1]!)
  }
  const namesIn = (text: string) => text.trim().split(/\s+/)
  // Turns the table inside out, from roles with many names to one pair for each name, such as
  // `Apply/pageQuery` with `himself`.
  const expected = Object.entries(readers).flatMap(([who, names]) => namesIn(names).map(name => [name, who]))
  // This works both ways: a role too many or too few fails, and so does an endpoint that tells
  // something but is not listed, or is listed but tells nothing.
  expect(found).toEqual(Object.fromEntries(expected))
  // Here only one direction is checked. A name may stay in `UNHEARD` after its endpoint has begun
  // to answer, but a silent endpoint that is not listed there fails.
  expect(unheard.filter(name => !namesIn(UNHEARD).includes(name))).toEqual([])
})
