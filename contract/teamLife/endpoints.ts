import { endpoint } from '../core/endpoint'
import { Code, Id, Text, Type } from '../core/schema'

export const teamLife = {
  /** What a unit stands for, and how many of its people are at work today. */
  'GET /TeamCulture/findByOrgId': endpoint(
    Type.Object({ orgId: Id }),
    Type.Object({
      name: Text,
      teamEmblem: Text,
      teamIdea: Text,
      teamGoal: Text,
      allNum: Code,
      dutyNum: Code,
      teamAllNum: Code,
    }),
  ),
}
