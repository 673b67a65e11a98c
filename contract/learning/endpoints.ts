import { endpoint } from '../core/endpoint'
import { Code, Id, Instant, Text, Type } from '../core/schema'

/** Something to learn that somebody has issued to others. */
const Issued = Type.Object({
  id: Id,
  knowledgeBaseId: Text,
  /** 1: a package of several courses. */
  isPackage: Code,
  packageId: Text,
  title: Text,
  fileNum: Code,
  userNum: Code,
  /** People who have started. */
  userLearnedNum: Code,
  endTime: Instant,
  issuedByName: Text,
  createdTime: Instant,
  knowledgeBaseBo: Type.Object({ name: Text, type: Text }),
})

export const learning = {
  /** What is issued to the user and not learned yet. */
  'GET /LearningDistribution/forMeList': endpoint(Type.Partial(Type.Object({ isBacklog: Code, userId: Id, learningUserId: Id, blurry: Text })), Type.Array(Issued)),
  /** What the user has issued. */
  'GET /LearningDistribution/myIssuedList': endpoint(Type.Partial(Type.Object({ blurry: Text, issuedBy: Id, groupPackage: Code, isExpired: Code })), Type.Array(Issued)),
}
