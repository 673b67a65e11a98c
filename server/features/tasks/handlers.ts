/*
 * Maps the task, plan and sub-task endpoints to the functions that do the work. List queries build
 * a filter here, fetch one page of rows and describe them for the current user. Changes are passed
 * on to other modules behind a check of the role, with the district issuing tasks and the leader
 * handling the rest. Queries are open to every role here and pass the user on to limit or shape
 * what comes back.
 */
import { and, desc, eq, inArray, or, type SQL } from 'drizzle-orm'
import { Role } from '../../../contract/core/roles'
import type { tasks as endpoints } from '../../../contract/tasks/endpoints'
import { TaskType } from '../../../contract/tasks/types'
import { db } from '../../core/database'
import { count, mapPage, pageOf } from '../../core/paging'
import { contains, equals, isOneOf, notAfter, notBefore } from '../../core/search'
import { onlyFor, type Handlers } from '../../core/session'
import { districtOf } from '../directory/service'
import { operationTreeOf } from '../operations/service'
import { plans } from '../plans/tables'
import { createTask, issueTask, updateTask } from './creation'
import { issueDailyTasks } from './dailyWork'
import { deleteSubTask, deleteTask, stopSubTask, stopTask } from './ending'
import { teamsFor } from './records'
import { saveSubTasks } from './splitting'
import { withoutLeavers } from './staff'
import { describeSubTasks, findSubTask } from './subTasks'
import { teamTasks } from './tables'
import { givenPlans } from './teamPlans'
import { describeTasks, findTask, ofTeams, recordsWith } from './teamTasks'
import { waitingSubTasks } from './waiting'

/**
 * The id settles the order of tasks created at the same time, so that a task does not move between
 * pages.
 */
const newest = [desc(teamTasks.createdTime), desc(teamTasks.id)]
/**
 * Matches tasks through their plan with a subquery, so the page query needs no join. A task
 * without a plan never matches.
 */
const ofPlans = (where: SQL | undefined) =>
  inArray(teamTasks.planId, db.select({ id: plans.id }).from(plans).where(where))

/**
 * The period filter compares crosswise, the task's end with the wanted beginning and its beginning
 * with the wanted end, so a task from the 10th to the 20th is found for the 15th to the 30th. A
 * blank search text sets no condition. Adding sub-tasks from the app saves them and then issues
 * their daily tasks from the saved result, whereas the plain addition discards that result.
 */
export const tasksHandlers: Handlers<typeof endpoints> = {
  'GET /Task/pageQuery': ({ orgId, blurry, statusList, type, beginTime, endTime, ...paging }, me) =>
    mapPage(
      pageOf(
        teamTasks,
        and(
          ofTeams(teamsFor(me, orgId)),
          isOneOf(teamTasks.status, statusList),
          equals(teamTasks.type, type),
          blurry?.trim()
            ? or(contains(blurry, teamTasks.taskName), ofPlans(contains(blurry, plans.planCode, plans.planName)))
            : undefined,
          notBefore(teamTasks.endTime, beginTime),
          notAfter(teamTasks.beginTime, endTime),
        ),
        paging,
        newest,
      ),
      rows => describeTasks(rows, me),
    ),

  'GET /Task/masterPageQuery': ({ blurry, planId, planListId, page, size }, me) =>
    mapPage(
      pageOf(
        teamTasks,
        and(
          eq(teamTasks.type, TaskType.DISTRICT.value),
          ofPlans(eq(plans.orgId, districtOf(me.orgId).id)),
          recordsWith(blurry),
          equals(teamTasks.planId, planId),
          equals(teamTasks.planListId, planListId),
        ),
        { page, size },
        newest,
      ),
      rows => describeTasks(rows, me),
    ),

  'GET /Task/findById': ({ id }, me) => describeTasks([findTask(id, me)], me)[0]!,
  'GET /Task/operationTree': ({ taskId, blurry }, me) => operationTreeOf(findTask(taskId, me).id, blurry),
  'GET /Task/countYear': (_, me) => ({ yearNum: count(teamTasks, ofTeams(teamsFor(me))) }),

  'GET /Plan/findByOrgIdAndPlanStatusList': ({ statusList }, me) => givenPlans(me, statusList),

  'POST /Task/issueTask': onlyFor(Role.district, issueTask),
  'POST /Task/selfBuidPlan': onlyFor(Role.leader, createTask),
  'PUT /Task/update': onlyFor(Role.leader, updateTask),
  'POST /Task/updateType': onlyFor(Role.leader, stopTask),
  'DELETE /Task/deleteById': onlyFor(Role.leader, ({ id }, me) => deleteTask(id, me)),

  'GET /SubTask/waitDailyIssuedSubTask': ({ orgId }, me) => waitingSubTasks(me, orgId, true),
  'GET /SubTask/otherWaitDailyIssuedSubTask': ({ orgId }, me) => waitingSubTasks(me, orgId, false),
  'GET /SubTask/findById': ({ id }, me) => describeSubTasks(withoutLeavers([findSubTask(id, me)]))[0]!,
  'POST /SubTask/add': onlyFor(Role.leader, (rows, me) => void saveSubTasks(rows, me)),
  'POST /SubTask/addFromApp': onlyFor(Role.leader, (rows, me) => issueDailyTasks(saveSubTasks(rows, me), me)),
  'POST /SubTask/updateType': onlyFor(Role.leader, stopSubTask),
  'DELETE /SubTask/deleteById': onlyFor(Role.leader, ({ id }, me) => deleteSubTask(id, me)),
}
