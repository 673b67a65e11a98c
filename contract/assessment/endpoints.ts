import { endpoint } from '../core/endpoint'
import { Amount, Code, Day, Id, Instant, Some, Text, Type } from '../core/schema'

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

export const assessment = {
  /** What a leader has to assess (`status` 0), or has assessed (1). */
  'GET /Assess/query': endpoint(Some({ orgId: Id, status: Code, blurry: Text }), Type.Array(Assess)),
  /** The scores of a day: one person's, or a team's, best first. */
  'GET /DailyAssess/findAll': endpoint(
    Type.Object({ assessDate: Day, membersId: Type.Optional(Id), orgId: Type.Optional(Id) }),
    Type.Array(Type.Object({ id: Id, score: Amount, membersName: Text, avatar: Text })),
  ),
  'GET /DailyAssess/dailyAssessNum': endpoint(
    Type.Object({ assessDate: Day }),
    Type.Object({ sumPerson: Code, noDailyPerson: Code, dailyPerson: Code }),
  ),
}
