import { endpoint } from '../core/endpoint'
import { Code, Id, Instant, Nothing, paged, Several, Some, Text, Type, Words, type Static } from '../core/schema'

/** A step that waits for a decision. */
export const Step = Type.Object({
  processInstanceId: Id,
  taskId: Id,
  /** The record under approval. */
  businessKey: Id,
  /** The applicant, on every step. */
  preTaskAssignee: Text,
  /** Only when it was submitted again. */
  statusText: Type.Optional(Text),
  createTime: Instant,
  vars: Type.Object({ applyId: Id, businessForm: Text, type: Text, CURRENT_CREATETIME: Instant }),
})
export type Step = Static<typeof Step>

export const Application = Type.Object({
  id: Id,
  instanceId: Id,
  /** The record under approval. */
  sourceId: Id,
  flowClass: Text,
  /** A code of `AuditStatus`. */
  applyState: Code,
  createdBy: Id,
  createdName: Text,
  createdTime: Instant,
})
export type Application = Static<typeof Application>

/** Who submitted an application, and what became of it since, oldest first. */
export const History = Type.Object({
  userNameStart: Text,
  startTime: Instant,
  userAvatarPath: Text,
  historyList: Type.Array(
    Type.Object({
      userNameNow: Text,
      endTime: Instant,
      avatarPath: Text,
      /** 同意 or 不同意; empty for what the applicant did himself. */
      result: Text,
      comments: Text,
    }),
  ),
})
export type History = Static<typeof History>

const own = { createdBy: Id, applyState: Several(Code) }

/** `sort` is DESC or ASC, in any case: by time, newest first unless told otherwise. */
export const approvals = {
  'POST /Process/completeTask': endpoint(
    Type.Object({ result: Text, message: Words(500), instanceId: Id, taskId: Id, applyId: Id }),
    Nothing,
  ),

  /** `processName` is a kind, or a text to search for. */
  'GET /userTask/taskByCategorySearchList': paged(Some({ sort: Text, processName: Text }), Step),
  /** With `applyId` only the step of that application, if it waits for the user. */
  'GET /userTask/taskListByCategorySearchList': endpoint(Some({ sort: Text, applyId: Id }), Type.Array(Step)),
  'GET /userTask/countByAssigneeAndName': endpoint(
    Type.Object({}),
    Type.Array(Type.Object({ name: Text, count: Code })),
  ),

  'GET /Apply/pageQuery': paged(Some({ ...own, sort: Text, flowClass: Text, blurry: Text }), Application),
  'GET /Apply/queryCount': endpoint(Some(own), Type.Array(Type.Object({ key: Text, value: Code }))),

  'GET /Apply/findProcess': endpoint(Type.Object({ id: Id }), History),
  'GET /monitoring/taskHistory/:instanceId': endpoint(Type.Object({ instanceId: Id }), History),
}
