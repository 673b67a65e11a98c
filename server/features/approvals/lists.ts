/*
 * Answers the read requests about approvals: what waits for the user, what he applied for himself,
 * counts of both by kind, and the history of one application. Lists of waiting steps start from
 * `isForMe`, which brings the steps up to date and narrows them to those the user may decide.
 * Lists of applications start from `own`, and a history is given only after `mayRead` agrees.
 */
import { and, asc, desc, eq, inArray, or, sql, type SQL } from 'drizzle-orm'
import type { approvals, History, Step } from '../../../contract/approvals/endpoints'
import { applicationKinds, flowClasses, type ApplicationKind, type Kind } from '../../../contract/approvals/kinds'
import { db } from '../../core/database'
import { mapPage, pageOf, slice } from '../../core/paging'
import { refuse } from '../../core/refusal'
import { contains, equals, isOneOf } from '../../core/search'
import type { Handlers, Me, Only } from '../../core/session'
import { idsByName } from '../directory/service'
import { users } from '../directory/tables'
import { stepsWithin } from './approvers'
import { followMoves } from './moves'
import { mayRead } from './service'
import { applications, events, openedSteps } from './tables'

/** Menus may call two of the kinds by other names. */
const otherNames = new Map<string | undefined, Kind>([
  ['标准化问题整改', '标准化整改确认'],
  ['其他问题整改', '其他整改确认'],
])
/**
 * Another name from a menu is translated first, so '标准化问题整改' becomes '标准化整改确认'. Text that is
 * neither such a name nor exactly a kind gives undefined, and each caller decides what that means.
 */
const kindOf = (name: string | undefined) => otherNames.get(name) ?? flowClasses.find(kind => kind === name)

/**
 * This refers to `users.name`, so a query that uses it has to join `users`.
 */
const matches = (text: string | undefined) => contains(text, applications.flowClass, applications.summary, users.name)
/**
 * Everything but "asc", in upper or lower case, sorts newest first, and so does a missing value.
 */
const byTime = (sort: string | undefined) => (sort?.toUpperCase() === 'ASC' ? asc : desc)

/**
 * Who may decide is worked out in code and not in SQL, so the condition is a plain list of task
 * ids. It is built while the query around it is still being put together, which lets `followMoves`
 * finish before that query reads any step.
 */
function isForMe(me: Me): SQL {
  followMoves()
  return inArray(
    openedSteps.taskId,
    stepsWithin(me).flatMap(({ taskId, deciders }) => (deciders.includes(me.id) ? taskId : [])),
  )
}

/** What waits for somebody's decision. */
function steps(me: Me, sort?: string, processName?: string, applyId?: string): Step[] {
  // A known kind filters exactly. Any other text is searched for in the kind, the summary and the
  // applicant's name.
  const kind = kindOf(processName)
  // The task id follows the time in the same direction, so steps opened in the same second keep a
  // fixed order from page to page.
  const order = byTime(sort)
  return db
    .select({ step: openedSteps, application: applications, applicant: users.name })
    .from(openedSteps)
    .innerJoin(applications, eq(applications.id, openedSteps.applicationId))
    .innerJoin(users, eq(users.id, applications.createdBy))
    .where(
      and(
        isForMe(me),
        equals(applications.id, applyId),
        kind ? eq(applications.flowClass, kind) : matches(processName),
      ),
    )
    .orderBy(order(openedSteps.createTime), order(openedSteps.taskId))
    .all()
    .map(({ step, application, applicant }) => ({
      processInstanceId: application.instanceId,
      taskId: step.taskId,
      businessKey: application.sourceId,
      preTaskAssignee: applicant,
      ...(application.round > 1 && { statusText: '重新提交' }),
      createTime: step.createTime,
      vars: {
        applyId: application.id,
        businessForm: (applicationKinds[application.flowClass] as ApplicationKind).businessForm ?? '',
        type: application.flowClass,
        CURRENT_CREATETIME: application.submittedTime,
      },
    }))
}

/** Only the user's own applications, whatever `createdBy` was sent. */
const own = (me: Me, applyState?: number[]) =>
  and(eq(applications.createdBy, me.id), isOneOf(applications.applyState, applyState))

/**
 * The history of one application, for whoever sees its record. Others are refused without a message, so that pages
 * show nothing, and so is a draft: it has none.
 */
function history(where: SQL, me: Me): History {
  // The name shown is that of whoever submitted it first. `startedBy` is filled only when somebody
  // else took the application on, hence the fallback to `createdBy`.
  const found = db
    .select({ application: applications, name: users.name, avatar: users.avatar })
    .from(applications)
    .innerJoin(users, eq(users.id, sql`coalesce(${applications.startedBy}, ${applications.createdBy})`))
    .where(where)
    .get()
  // An application that was not found gives undefined and a draft has round 0, so one test turns
  // both away.
  if (!found?.application.round) return refuse('')
  const { flowClass, sourceId } = found.application
  if (!mayRead(flowClass, sourceId, me)) return refuse('')
  return {
    userNameStart: found.name,
    startTime: found.application.createdTime,
    userAvatarPath: found.avatar,
    historyList: db
      .select({
        userNameNow: users.name,
        endTime: events.time,
        avatarPath: users.avatar,
        result: events.result,
        comments: events.comments,
      })
      .from(events)
      .innerJoin(users, eq(users.id, events.userId))
      .where(eq(events.applicationId, found.application.id))
      .orderBy(asc(events.id))
      .all(),
  }
}

/** Who searches for his own name finds all that he applied for. */
const isByNamed = (text: string, me: Me) => inArray(applications.createdBy, idsByName(text, [me.orgId]))

/**
 * Waiting steps are read in full and then cut to a page by `slice`, whereas `pageQuery` hands its
 * condition and order to `pageOf`.
 */
export const listHandlers: Handlers<Only<typeof approvals, `GET ${string}`>> = {
  'GET /userTask/taskByCategorySearchList': ({ sort, processName, ...paging }, me) =>
    slice(steps(me, sort, processName), paging),
  'GET /userTask/taskListByCategorySearchList': ({ sort, applyId }, me) => steps(me, sort, undefined, applyId),

  'GET /userTask/countByAssigneeAndName': (_, me) =>
    db
      .select({ name: applications.flowClass, count: sql<number>`count(*)` })
      .from(openedSteps)
      .innerJoin(applications, eq(applications.id, openedSteps.applicationId))
      .where(isForMe(me))
      .groupBy(applications.flowClass)
      .all(),

  'GET /Apply/pageQuery'({ applyState, flowClass, blurry, sort, ...paging }, me) {
    const order = byTime(sort)
    // Unlike in `steps`, a name that is no kind is still compared with the kind itself and is not
    // used as search text. `blurry` may match the kind, the summary or the user's own name; when
    // it is blank, the name lookup is left out.
    const where = and(
      own(me, applyState),
      equals(applications.flowClass, kindOf(flowClass) ?? flowClass),
      or(
        contains(blurry, applications.flowClass, applications.summary),
        blurry?.trim() ? isByNamed(blurry, me) : undefined,
      ),
    )
    // `own` has limited the rows to this user, so his name fits each of them without a join.
    return mapPage(
      pageOf(applications, where, paging, [order(applications.createdTime), order(applications.id)]),
      rows => rows.map(application => ({ ...application, createdName: me.name })),
    )
  },

  'GET /Apply/queryCount': ({ applyState }, me) =>
    db
      .select({ key: applications.flowClass, value: sql<number>`count(*)` })
      .from(applications)
      .where(own(me, applyState))
      .groupBy(applications.flowClass)
      .all(),

  'GET /Apply/findProcess': ({ id }, me) => history(eq(applications.id, id), me),
  'GET /monitoring/taskHistory/:instanceId': ({ instanceId }, me) =>
    history(eq(applications.instanceId, instanceId), me),
}
