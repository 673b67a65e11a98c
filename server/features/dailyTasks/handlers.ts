import { and, desc, eq, gte, inArray, lte, or, type SQL } from 'drizzle-orm'
import type { dailyTasks as endpoints } from '../../../contract/dailyTasks/endpoints'
import { DailyTaskStatus } from '../../../contract/core/taskModel'
import { Role } from '../../../contract/core/roles'
import { db } from '../../core/database'
import { today } from '../../core/dates'
import { count, pageOf } from '../../core/paging'
import { refuse } from '../../core/refusal'
import { contains } from '../../core/search'
import { allow, type Handlers, type Me } from '../../core/session'
import { findOrg } from '../directory/service'
import { teamsFor } from '../tasks/service'
import { subTasks, teamTasks } from '../tasks/tables'
import { describeDailyTask, describeDailyTasks, findDailyTask, goodsOf } from './records'
import { confirmReport, submitReport } from './reports'
import { close, issueDailyTasks } from './service'
import { dailyTasks } from './tables'

interface Range { orgId?: string, beginTime?: string, endTime?: string }

const inRange = (me: Me, { orgId, beginTime, endTime }: Range) => and(
  inArray(dailyTasks.orgId, teamsFor(me, orgId)),
  beginTime ? gte(dailyTasks.dailyTime, beginTime) : undefined, endTime ? lte(dailyTasks.dailyTime, endTime) : undefined,
)

const newest = [desc(dailyTasks.dailyTime), desc(dailyTasks.id)]

const named = (blurry: string | undefined) => blurry
  ? inArray(dailyTasks.subTaskId, db.select({ id: subTasks.id }).from(subTasks).innerJoin(teamTasks, eq(teamTasks.id, subTasks.teamTaskId))
      .where(contains(blurry, subTasks.taskName, teamTasks.taskName)))
  : undefined

/** Lists that are not paged end somewhere: nobody scrolls through years. */
const MOST = 200
const latest = (where: SQL | undefined) => db.select().from(dailyTasks).where(where).orderBy(...newest).limit(MOST).all()

export const dailyTasksHandlers: Handlers<typeof endpoints> = {
  'GET /DailyTask/pageQuery'({ blurry, statusList, type, page, size, ...range }, me) {
    const found = pageOf(dailyTasks, and(
      inRange(me, range), named(blurry), type === undefined ? undefined : eq(dailyTasks.type, type),
      statusList?.length ? inArray(dailyTasks.status, statusList) : undefined,
    ), { page, size }, newest)
    return { ...found, content: describeDailyTasks(found.content) }
  },

  'GET /DailyTask/count': (range, me) => count(dailyTasks, inRange(me, range)),
  'GET /DailyTask/groupCount': (_, me) => count(dailyTasks, inRange(me, { beginTime: today(), endTime: today() })),

  'GET /DailyTask/countTeamDailyTask'(range, me) {
    return teamsFor(me, range.orgId).flatMap((orgId) => {
      const where = inRange(me, { ...range, orgId })
      const num = count(dailyTasks, where)
      return num ? { orgId, orgName: findOrg(orgId)!.label, num, dailyTaskVoList: describeDailyTasks(latest(where)) } : []
    })
  },

  'GET /DailyTask/queryApp'({ orgId, assignId, directorId, status, statusList, blurry }, me) {
    const states = status === undefined ? statusList : [status]
    return describeDailyTasks(latest(and(
      inRange(me, { orgId }), named(blurry), states?.length ? inArray(dailyTasks.status, states) : undefined,
      or(assignId ? eq(dailyTasks.assignId, assignId) : undefined, directorId ? eq(dailyTasks.directorId, directorId) : undefined),
    )))
  },

  'GET /DailyTask/query'({ directorId, ...range }, me) {
    const rows = latest(and(inRange(me, range), directorId ? eq(dailyTasks.directorId, directorId) : undefined))
    const goods = goodsOf(rows.map(({ id }) => id))
    return describeDailyTasks(rows).map(task => ({ ...task, dailyTaskGoodsList: goods(task.id) }))
  },

  'GET /DailyTask/findById': ({ id }, me) => describeDailyTask(findDailyTask(id, me)),

  'POST /DailyTask/add'(entries, me) {
    allow(me, Role.leader)
    issueDailyTasks(entries.map(({ subTaskId }) => subTaskId), me)
  },

  'POST /DailyTask/submitDailyTask': (sent, me) => submitReport(findDailyTask(sent.id, me), sent, me),

  'POST /DailyTask/confirmDailyTask'(sent, me) {
    allow(me, Role.leader)
    confirmReport(findDailyTask(sent.id, me), sent, me)
  },

  'POST /DailyTask/updateType'({ planId: id, planStatus }, me) {
    allow(me, Role.leader)
    if (planStatus !== DailyTaskStatus.CLOSED.value) refuse('不支持该状态变更')
    close(findDailyTask(id, me), me)
  },
}
