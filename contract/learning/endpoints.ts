import { endpoint } from '../core/endpoint'
import { Code, Id, Instant, Plus, Some, Text, Type } from '../core/schema'

/** A course that somebody has issued to others, or a package of them. */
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
  knowledgeBaseBo: Type.Object({
    id: Id,
    name: Text,
    author: Text,
    cover: Text,
    /** 0: single. 1: a series of chapters. */
    type: Code,
    /** 0: video. 1: article. */
    fileType: Code,
  }),
})

export const learning = {
  /** What is issued to the user and not learned yet. */
  'GET /LearningDistribution/forMeList': endpoint(
    Some({ isBacklog: Code, userId: Id, learningUserId: Id, blurry: Text }),
    Type.Array(Issued),
  ),
  /** What the user has issued: all of it, one issue, or the courses of a package. With `groupPackage` 1 a package is one row. */
  'GET /LearningDistribution/myIssuedList': endpoint(
    Some({ id: Id, packageId: Id, blurry: Text, issuedBy: Id, currentUserId: Id, groupPackage: Code, isExpired: Code }),
    Type.Array(Plus(Issued, { distributionUsers: Type.Array(Type.Object({ userId: Id, name: Text })) })),
  ),
}
