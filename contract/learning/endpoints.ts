import type { TObject, TProperties } from '@sinclair/typebox'
import { acting, drawing, endpoint, fresh } from '../core/endpoint'
import {
  Code,
  Day,
  Id,
  Instant,
  Nothing,
  paged,
  PickedDay,
  Plus,
  Some,
  Switched,
  Text,
  Type,
  Words,
  type Static,
} from '../core/schema'
import { IssuedItems } from '../library/records'
import { Chapter, Course, Issued, IssuedCourse, IssuedToMe, Learner, Ranked, Studied, WholeCourse } from './records'

const CourseType = Type.Object({ id: Id, name: Text })

/** Whose learning is asked about is known from the session, whatever these say. */
const me = { userId: Id, learningUserId: Id, currentUserId: Id }
/** Any day of the month that is asked about, or the month itself. */
const month = { createdTimeMonth: Day, yearMonth: Day }
/** `isExpired` 1: past their deadline. `groupPackage` 1: a package is one row, else each of its courses is. */
const issuedByMe = Some({ ...me, issuedBy: Id, blurry: Text, isExpired: Code, groupPackage: Code })
const issuedList = endpoint(
  Plus(issuedByMe, { id: Type.Optional(Id), packageId: Type.Optional(Id) }),
  Type.Array(Plus(Issued, { distributionUsers: Type.Array(Type.Object({ userId: Id, name: Text })) })),
)

const courses = {
  /** The types of a unit that hold courses. */
  'GET /KnowledgeBaseType/findListWithNonEmptyFile': endpoint(Type.Object({ orgId: Id }), Type.Array(CourseType)),
  'GET /KnowledgeBaseType/list': endpoint(Type.Object({ orgId: Id }), Type.Array(CourseType)),

  /** Published courses of a type, or of a unit with those above and below it. `neId` is left out. */
  'GET /KnowledgeBase/page': paged(
    Some({ orgId: Id, knowledgeBaseTypeId: Id, blurry: Text, neId: Id, currentUserId: Id, isPublish: Code }),
    Course,
  ),
  'GET /KnowledgeBase/findById': endpoint(Type.Object({ id: Id }), WholeCourse),
  /** With the user's signature under what was issued to him. */
  'GET /KnowledgeBase/findByIdWithIsSign': endpoint(
    Type.Object({ id: Id, distributionId: Type.Optional(Id) }),
    WholeCourse,
  ),
  /** The chapters of a series, oldest first. */
  'GET /SubKnowledgeBase/list': endpoint(
    Type.Object({ knowledgeBaseId: Id, distributionId: Type.Optional(Id), isPublish: Type.Optional(Code) }),
    Type.Array(Chapter),
  ),

  /** Puts a course into the user's collection, or takes it out again. */
  'GET /KnowledgeCollect/collect': acting(endpoint(Type.Object({ knowledgeBaseId: Id, ...Switched }), Nothing)),
  'GET /KnowledgeCollect/page': endpoint(
    Type.Object({ knowledgeBaseTypeId: Id, userId: Type.Optional(Id) }),
    Type.Array(Type.Object({ knowledgeBaseId: Id, knowledgeBaseBo: Course })),
  ),
}

const CourseOrder = Type.Object({
  knowledgeBaseId: Id,
  endTime: PickedDay,
  minDuration: Type.Unsafe<number | string>(Code),
  distributionUsers: Type.Array(Type.Object({ userId: Id })),
})
const Ordered = Type.Optional(Type.Array(Type.Object({ id: Id })))
/** Items of the library, which are issued under one title. */
const ItemOrder = Type.Object({
  learningDistribution: Type.Object({
    title: Type.Optional(Words(100)),
    endTime: Type.Optional(Type.Union([Type.Literal(''), Day])),
  }),
  reDistributionUserList: Type.Array(Type.Object({ userId: Id })),
  skillDiscloseList: Ordered,
  accidentCasesList: Ordered,
  docLearningList: Ordered,
  expertiseList: Ordered,
})
export type ItemOrder = Static<typeof ItemOrder>

/** Two kinds of learning share these lists. Whoever sends no `currentUserId` gets `IssuedItems` of the library. */
const OrItems = <Fields extends TProperties>(course: TObject<Fields>) =>
  Type.Unsafe<Static<TObject<Fields>>>(Some({ ...IssuedItems.properties, ...course.properties }))

const issuing = {
  'POST /LearningDistribution/add': endpoint(Type.Union([CourseOrder, ItemOrder]), Nothing),
  'GET /LearningDistribution/findById': endpoint(Type.Object({ id: Id }), IssuedCourse),
  'GET /LearningDistribution/myIssuedPage': paged(issuedByMe, Issued),
  'GET /LearningDistribution/page': paged(issuedByMe, OrItems(Issued)),
  /** All of it, one issue, or the courses of a package. */
  'GET /LearningDistribution/myIssuedList': issuedList,
  /** One issue, whoever made it. */
  'GET /LearningDistribution/list': issuedList,
  /** Who has issued a course to whom, in a unit and below it. */
  'GET /LearningDistribution/pageByKnowledgeBaseId': paged(
    Plus(Some({ orgId: Id, issuedTimeBegin: Day, issuedTimeEnd: Day, blurry: Text }), {
      knowledgeBaseId: Id,
    }),
    Type.Object({ id: Id, issuedTime: Text, issuedByName: Text, unames: Text }),
  ),

  // What the user has issued and others can still learn.
  'GET /LearningDistribution/countByProperties': endpoint(Some({ issuedBy: Id, leIssuedTime: Code }), Code),
  'GET /ReDistributionResource/countByResource': endpoint(Some({ issuedBy: Id, leIssuedTime: Code }), Code),
}

const issuedToMe = {
  /** Not learned yet, and not expired. */
  'GET /LearningDistribution/forMeList': endpoint(
    Some({ ...me, isBacklog: Code, blurry: Text }),
    Type.Array(IssuedToMe),
  ),
  /** A package is one row, unless its `packageId` asks for its courses. */
  'GET /LearningDistribution/forMePage': paged(
    Some({ ...me, ...month, packageId: Id, distributionBlurry: Text, blurry: Text }),
    OrItems(IssuedToMe),
  ),
}

const Visit = Plus(Some({ distributionId: Id, knowledgeBaseId: Id, subKnowledgeBaseId: Id }), {
  /** Seconds. */
  studyDuration: Type.Integer({ minimum: 0 }),
  /** When the visit ended, if it is reported later. */
  studiedTime: Type.Optional(Instant),
})
/** The receivers of a course, or of one chapter of it, who have begun with it, or have not. */
const learners = paged(Plus(Some({ knowledgeBaseId: Id, subKnowledgeBaseId: Id }), { distributionId: Id }), Learner)
const ranking = endpoint(Type.Object({ orgId: Id, createdTime: Day }), Type.Array(Ranked))

const studying = {
  /** A visit to a course, or with `fileId` to an item of the library or a chapter there. */
  'POST /ReUserLearning/add': endpoint(
    Plus(Visit, {
      fileId: Type.Optional(Id),
      distributionResourceId: Type.Optional(Id),
      resourceType: Type.Optional(Code),
    }),
    Nothing,
  ),
  'POST /ReUserLearning/subLearning': endpoint(Visit, Nothing),
  /** `knowledgeBaseId` is the course, or with `type` 1 the chapter of a series. */
  'POST /ReUserLearning/addSignature': endpoint(
    Type.Object({
      distributionId: Id,
      type: Code,
      knowledgeBaseId: Id,
      signatureUrl: Type.String({ format: 'file' }),
    }),
    Nothing,
  ),
  /** What the user has studied, latest first; `isAutonomic` 1: by his own choice. */
  'GET /ReUserLearning/knowledgeBasePage': paged(
    Some({ ...me, ...month, isAutonomic: Code, createdTime: Day, distributionBlurry: Text }),
    Studied,
  ),
  'GET /ReUserLearning/learnedPage': learners,
  'GET /ReUserLearning/unLearnPage': learners,
  /** Both lists as a document: its address. */
  'GET /ReUserLearning/exportPdf': drawing(
    endpoint(Plus(Some({ knowledgeBaseId: Id, subKnowledgeBaseId: Id }), { distributionId: Id }), Text),
  ),
  /** Who of a unit has studied on a day, and for how long. */
  'GET /ReUserLearning/rankingOfUser': ranking,
  /** Everybody in the teams of a unit, the teams in the order of their averages. */
  'GET /ReUserLearning/rankingOfOrg': ranking,
  /** How many seconds everybody in a team has studied this week, the most diligent first. */
  'GET /ReUserLearning/queryFromWeek': endpoint(
    Type.Object({ orgId: Id }),
    Type.Array(Type.Object({ name: Text, avatar: Text, studyDuration: Code })),
  ),
  /** What the people of a unit have learned this year, month by month. */
  'POST /ReDistributionResource/countIssuedByYear': fresh(
    endpoint(
      Type.Object({ orgId: Id }),
      Type.Object({
        months: Type.Record(Text, Type.Object({ learedNum: Code, autonomicNum: Code })),
        totalIssued: Code,
      }),
    ),
  ),
}

export const learning = { ...courses, ...issuing, ...issuedToMe, ...studying }
