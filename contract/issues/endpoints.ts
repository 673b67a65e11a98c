import { endpoint } from '../core/endpoint'
import { familyOf } from '../core/family'
import {
  Code,
  Day,
  FileRecord,
  Id,
  Instant,
  Maybe,
  Nothing,
  paged,
  Paging,
  PickedDay,
  Piece,
  Plus,
  Several,
  Some,
  Text,
  Type,
  Words,
  type Static,
} from '../core/schema'
import { Year } from '../core/years'

const Pictures = Type.Array(FileRecord, { maxItems: 9 })

/** People of an issue, in the order in which they were chosen. */
const People = Type.Array(Type.Object({ userId: Id, userName: Text, jobNumber: Text }))

/** An issue of any of the four kinds that are rectified. */
export const IssueRecord = Type.Object({
  id: Id,
  /** Who reported it: 1 a member, 2 a leader, 3 the district. */
  client: Code,
  /** A code of `InspectStatus`. */
  status: Code,
  submitterId: Id,
  submitterName: Text,
  /** The team that it belongs to: the reporter's own, or the one that the district names. */
  teamId: Id,
  teamName: Text,
  createdTime: Instant,

  planId: Text,
  planName: Text,
  type: Text,
  /** Empty on a member's report until it is allocated. */
  urgencyDegree: Text,
  checkLevel: Text,
  /** The day of the inspection, under the names of both forms. */
  checkDate: Day,
  checkTime: Day,
  description: Text,
  dealResult: Text,
  fileList: Pictures,
  exDirectorName: Text,
  directorUsers: People,

  /** What the district asks for. */
  rectifyPeriod: Maybe(Day),
  rectifyRequire: Text,

  /** The allocation: whether, by whom and until when. */
  isRectify: Code,
  keepReason: Text,
  /** A code of `RectifyWayState`, under the names of both forms. Null until it is allocated. */
  rectifyWayState: Maybe(Code),
  rectifyType: Maybe(Code),
  rectifyLeaderId: Text,
  rectifyLeaderName: Text,
  rectifyHelpers: People,
  rectifyHelperName: Text,
  teamRectifyPeriod: Maybe(Day),
  teamRectifyRequire: Text,

  /** The result. */
  rectifyTime: Maybe(Day),
  rectifyResult: Text,
  resultDes: Text,
  rectifyUserId: Text,
  rectifyUserName: Text,
  rectifyFileList: Pictures,

  /** Its acceptance, once a result was sent; `applyStatus` is a code of `AuditStatus`. */
  applyId: Maybe(Text),
  applyStatus: Maybe(Code),
})
export type IssueRecord = Static<typeof IssueRecord>

const IssueRow = Type.Pick(IssueRecord, [
  'id',
  'status',
  'createdTime',
  'planId',
  'planName',
  'type',
  'urgencyDegree',
  'checkLevel',
  'checkDate',
  'checkTime',
  'description',
  'teamName',
  'directorUsers',
  'rectifyLeaderName',
  'rectifyUserName',
  'teamRectifyPeriod',
])
export type IssueRow = Static<typeof IssueRow>

const Decision = Some({
  urgencyDegree: Text,
  isRectify: Code,
  keepReason: Words(200),
  rectifyWayState: Code,
  rectifyType: Code,
  rectifyLeaderId: Id,
  rectifyHelperList: Several(Id),
  teamRectifyPeriod: PickedDay,
  teamRectifyRequire: Words(200),
})
export type Decision = Static<typeof Decision>

/** Forms send all that they hold, also what is not on the screen; the server takes what the reporter may decide. */
const IssueReport = Type.Object({
  ...Decision.properties,
  checkLevel: Text,
  description: Words(200),
  ...Some({
    planId: Id,
    type: Text,
    checkDate: PickedDay,
    checkTime: PickedDay,
    dealResult: Words(200),
    fileList: Pictures,
    exDirectorName: Words(50),
    directorList: Several(Id),
    teamId: Id,
    rectifyPeriod: PickedDay,
    rectifyRequire: Words(200),
  }).properties,
})
export type IssueReport = Static<typeof IssueReport>

const Allocation = Type.Object({ ...Decision.properties, taskId: Id, problemId: Id })

const Result = Type.Object({
  /** Missing when a refused result is sent again. */
  taskId: Type.Optional(Id),
  problemId: Id,
  rectifyTime: PickedDay,
  rectifyResult: Words(200),
  resultDes: Type.Optional(Text),
  rectifyUserId: Type.Optional(Id),
  /** Missing: the pictures stay as they are. */
  rectifyFileList: Type.Optional(Pictures),
})
export type RectifyResult = Static<typeof Result>

/** One year of these teams; no teams, no records. */
const YearQuery = Type.Object({
  year: Year,
  teamIdList: Type.Optional(Several(Id)),
  size: Type.Integer({ default: 200, minimum: 1, maximum: 1000 }),
})

const YearRow = Type.Pick(IssueRecord, [
  'id',
  'status',
  'description',
  'type',
  'urgencyDegree',
  'planName',
  'createdTime',
])

const ofIssues = {
  'POST add': endpoint(IssueReport, Nothing),
  'GET pageQuery': paged(Some({}), IssueRow),
  'GET findById': endpoint(Type.Object({ id: Id }), IssueRecord),
  'GET queryInYearApp': endpoint(YearQuery, Type.Array(YearRow)),
  'POST assignTask': endpoint(Allocation, Nothing),
  'POST submitReview': endpoint(Result, Nothing),
}
export type OfIssues = typeof ofIssues

export const Violation = Type.Object({
  id: Id,
  createdTime: Instant,
  planId: Text,
  planName: Text,
  teamId: Id,
  teamName: Text,
  nature: Text,
  type: Text,
  checkLevel: Text,
  occurTime: Day,
  /** The names of those who committed it, as one text. */
  userNames: Text,
  description: Text,
  disposeResult: Text,
  punishBasis: Text,
  fileList: Pictures,
})
export type Violation = Static<typeof Violation>

export const Accident = Type.Object({
  id: Id,
  createdTime: Instant,
  planId: Text,
  planName: Text,
  teamId: Id,
  teamName: Text,
  type: Text,
  accidentTime: Day,
  /** What happened. */
  reason: Text,
  disposeRes: Text,
  fileList: Pictures,
})
export type Accident = Static<typeof Accident>

const where = Some({ planId: Id, teamId: Id, fileList: Pictures }).properties

const ViolationReport = Type.Object({
  ...where,
  nature: Text,
  type: Text,
  checkLevel: Text,
  occurTime: PickedDay,
  userList: Several(Id),
  description: Words(200),
  disposeResult: Words(200),
  punishBasis: Type.Optional(Words(200)),
})

const AccidentReport = Type.Object({
  ...where,
  type: Text,
  accidentTime: PickedDay,
  reason: Words(200),
  disposeRes: Words(200),
})

/** What reports of all kinds can hold. */
export type AnyReport = IssueReport & Static<typeof ViolationReport> & Static<typeof AccidentReport>

/** A step of a rectification that somebody has to take. */
export const RectifyTask = Type.Object({
  id: Id,
  problemId: Id,
  /** Kind and stage: see `taskTypeOf`. */
  taskType: Code,
  /** 0 open, 1 done. */
  status: Code,
  /** Empty while it waits for whoever leads the team. */
  workerId: Text,
  createdTime: Instant,
  urgencyDegree: Text,
  type: Text,
  checkLevel: Text,
  submitterId: Id,
  submitterName: Text,
  description: Text,
  /** Of the issue: a code of `InspectStatus`. */
  problemStatus: Code,
})
export type RectifyTask = Static<typeof RectifyTask>

const OfWorker = Some({ orgId: Id, workerId: Id, status: Code, blurry: Text })

export const issues = {
  ...familyOf('HiddenDangerRecord', ofIssues),
  ...familyOf('QualityIssues', ofIssues),
  ...familyOf('StandardIssues', ofIssues),
  ...familyOf('UnStandardIssues', ofIssues),

  'POST /ThreeViolateRecord/add': endpoint(ViolationReport, Nothing),
  'GET /ThreeViolateRecord/pageQuery': paged(Some({}), Violation),
  'GET /ThreeViolateRecord/findById': endpoint(Type.Object({ id: Id }), Violation),
  'GET /ThreeViolateRecord/queryInYearApp': endpoint(YearQuery, Type.Array(Violation)),

  'POST /AccidentRecord/add': endpoint(AccidentReport, Nothing),
  'GET /AccidentRecord/pageQuery': paged(Some({}), Accident),
  'GET /AccidentRecord/findById': endpoint(Type.Object({ id: Id }), Accident),
  'GET /AccidentRecord/queryInYearApp': endpoint(YearQuery, Type.Array(Accident)),

  'GET /InspectionReport/group/countWithYear': endpoint(
    Type.Object({ year: Year, orgIdList: Type.Optional(Several(Id)) }),
    Type.Object({ three: Code, accident: Code, standard: Code, hidden: Code, quality: Code, else: Code }),
  ),
  'GET /InspectionScreen/countInspection': endpoint(Some({ countType: Code }), Type.Object({ total: Code })),

  'GET /ProblemRectification/queryHelper': endpoint(Plus(OfWorker, Piece), Type.Array(RectifyTask)),
  'GET /ProblemRectification/countHelper': endpoint(OfWorker, Code),
  'GET /ProblemRectification/pageQuery': paged(
    Type.Object({
      ...Some({ orgId: Id, submitterId: Id, orderBy: Text, taskTypeList: Several(Code), blurry: Text }).properties,
      page: Paging.page,
      size: Type.Integer({ default: 10, minimum: 1, maximum: 10_000 }),
    }),
    RectifyTask,
  ),
  'GET /ProblemRectification/countGroupBy': endpoint(
    Some({ orgId: Id, submitterId: Id }),
    Type.Array(Type.Object({ status: Code, num: Code })),
  ),
}
