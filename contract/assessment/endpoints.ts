import { endpoint, replacing } from '../core/endpoint'
import {
  Amount,
  Code,
  Day,
  Edit,
  Flag,
  Id,
  Instant,
  Maybe,
  Nothing,
  paged,
  Some,
  Text,
  Type,
  Words,
  type Static,
} from '../core/schema'
import { PersonDay } from './personDay'

const Assess = Type.Object({
  id: Id,
  /** 0: of a day. 1: of a month, whose first day `assessDate` is. */
  taskType: Code,
  status: Code,
  assessDate: Day,
  assessNum: Code,
  unAssessNum: Code,
  createdTime: Instant,
})

const person = { membersId: Id, membersName: Text, code: Text, avatar: Text }

/** A day of somebody. Without a score it has no `id`. */
export const DailyAssess = Type.Object({
  ...person,
  id: Text,
  assessDate: Day,
  score: Maybe(Amount),
  description: Text,
  /** He had work that day, and his shift has begun: he is to be assessed. */
  taskStatus: Flag,
  taskNum: Code,
  /** What the work was. */
  task: Text,
  attendanceTypeId: Text,
  attendanceTypeName: Text,
  /** 0 at work, 1 not. */
  state: Maybe(Code),
  /** The month has been confirmed: the score stays as it is. */
  isMonthlyAssess: Flag,
})
export type DailyAssess = Static<typeof DailyAssess>

/** A month of somebody. It has an `id` once it is over and can be confirmed. */
export const MonthlyAssess = Type.Object({
  ...person,
  id: Text,
  /** yyyy-MM */
  assessDate: Text,
  /** Of all days together, and of a day on average. */
  sumScore: Maybe(Amount),
  averageScore: Maybe(Amount),
  /** What the leader confirmed. */
  actualScore: Maybe(Amount),
  description: Text,
})
export type MonthlyAssess = Static<typeof MonthlyAssess>

/** As it was typed: whoever typed it learns what is wrong with it. */
const Typed = Type.Unsafe<string | number>(Text)

const description = Type.Optional(Maybe(Words()))
/** What earlier phones send in place of `loaded`: the score alone, empty for none. */
const knownScore = Type.Optional(Text)
const DayScore = Edit(Type.Object({ score: Typed, description }), { membersId: Id, assessDate: Day, knownScore })
export type DayScore = Static<typeof DayScore>

const MonthScore = Edit(Type.Object({ actualScore: Typed, description }), {
  ...{ id: Id, assessDate: Text, knownScore },
  /** The days without a score that the leader knows to be locked by this. Earlier phones know of none. */
  openDays: Type.Optional(Type.Array(Day)),
})
/** What a leader has to know first: the open days of those whom he confirms, by `id`. */
export type OpenDays = Record<string, string[]>

export type MonthScore = Static<typeof MonthScore>

const ofPerson = Some({ orgId: Id, membersId: Id })
const Groups = <Row extends typeof DailyAssess | typeof MonthlyAssess>(row: Row) =>
  Type.Record(Type.String(), Type.Array(row))

export const assessment = {
  /** What a leader has to assess (`status` 0), or has assessed (1). */
  'GET /Assess/query': endpoint(Some({ orgId: Id, status: Code, blurry: Text }), Type.Array(Assess)),

  /** The day of everybody in a team, scored or not. */
  'GET /DailyAssess/query': endpoint(
    Type.Object({ assessDate: Day, orgId: Type.Optional(Id) }),
    Type.Array(DailyAssess),
  ),
  /** The scores of a day: one person's, or a team's, best first. */
  'GET /DailyAssess/findAll': endpoint(
    Type.Object({ assessDate: Day, membersId: Type.Optional(Id), orgId: Type.Optional(Id) }),
    Type.Array(Type.Object({ id: Id, score: Amount, membersName: Text, avatar: Text })),
  ),
  'GET /DailyAssess/dailyAssessNum': endpoint(
    Type.Object({ assessDate: Day }),
    Type.Object({ sumPerson: Code, noDailyPerson: Code, dailyPerson: Code }),
  ),
  'GET /DailyAssess/dailyAssessNumForEveryTeam': endpoint(
    Type.Object({ assessDate: Day }),
    Type.Array(Type.Object({ orgId: Id, orgIdName: Text, sumPerson: Code, noDailyPerson: Code, num: Code })),
  ),
  /** A team by its scores of a day. Who has none comes last, without a rank. */
  'GET /DailyAssess/queryAssessDetail': endpoint(
    Type.Object({ assessDate: Day, orgId: Type.Optional(Id) }),
    Type.Array(Type.Object({ ...person, rank: Maybe(Code), score: Maybe(Amount) })),
  ),
  /** The scored days of somebody, the oldest first. */
  'GET /DailyAssess/queryFromApp': endpoint(
    Type.Object({ membersId: Id, beginAssessDate: Day, endAssessDate: Day }),
    Type.Array(DailyAssess),
  ),
  /** The same by month, the newest first. */
  'GET /DailyAssess/dailyCount': endpoint(ofPerson, Groups(DailyAssess)),
  /** Everything that somebody had to do on a day. */
  'GET /DailyAssess/dailyAssessDetail': endpoint(Type.Object({ membersId: Id, assessDate: Day }), PersonDay),
  'POST /DailyAssess/addAndSave': replacing(endpoint(Type.Array(DayScore), Nothing)),

  'GET /MonthlyAssess/query': endpoint(
    Type.Object({ assessDate: Day, orgId: Type.Optional(Id) }),
    Type.Array(MonthlyAssess),
  ),
  'GET /MonthlyAssess/pageQuery': paged(Type.Object({ assessDate: Day, orgId: Type.Optional(Id) }), MonthlyAssess),
  /** The months of somebody by year, the newest first. */
  'GET /MonthlyAssess/monthlyCount': endpoint(ofPerson, Groups(MonthlyAssess)),
  /** The same, but `assessDate` is the month without its year: "05月". */
  'GET /MonthlyAssess/monthlMyCount': endpoint(ofPerson, Groups(MonthlyAssess)),
  'PUT /MonthlyAssess/checkUpdate': replacing(endpoint(Type.Array(MonthScore), Nothing)),
}
