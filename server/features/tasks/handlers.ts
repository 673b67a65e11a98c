import { and, desc, eq, inArray, like, or, type SQL } from 'drizzle-orm'
import type { tasks as endpoints } from '../../../contract/tasks/endpoints'
import { Role } from '../../../contract/core/roles'
import { TaskType } from '../../../contract/tasks/types'
import { db } from '../../core/database'
import { today } from '../../core/dates'
import { count, mapPage, pageOf } from '../../core/paging'
import { contains, equals, isOneOf, notAfter, notBefore } from '../../core/search'
import { allow, type Handlers, type Me } from '../../core/session'
import { issueDailyTasks } from '../dailyTasks/service'
import { districtOf } from '../directory/service'
import { operationTreeOf } from '../operations/service'
import { plans } from '../plans/tables'
import { createTask, issueTask, updateTask } from './creation'
import { deleteSubTask, deleteTask, stopSubTask, stopTask } from './ending'
import { describeSubTasks, findSubTask, teamsFor } from './service'
import { saveSubTasks } from './splitting'
import { teamTasks } from './tables'
import { describeTasks, findTask, ofTeams } from './teamTasks'
import { waitingSubTasks } from './waiting'

const newest = [desc(teamTasks.createdTime), desc(teamTasks.id)]
const ofPlans = (where: SQL | undefined) => inArray(teamTasks.planId, db.select({ id: plans.id }).from(plans).where(where))

/** Only a leader plans the work of his team. */
const byLeader = <Sent, Result>(work: (sent: Sent, me: Me) => Result) => (sent: Sent, me: Me): Result => {
  allow(me, Role.leader)
  return work(sent, me)
}

export const tasksHandlers: Handlers<typeof endpoints> = {
  'GET /Task/pageQuery': ({ orgId, blurry, statusList, type, beginTime, endTime, ...paging }, me) =>
    mapPage(pageOf(teamTasks, and(
      ofTeams(teamsFor(me, orgId)),
      isOneOf(teamTasks.status, statusList), equals(teamTasks.type, type),
      blurry ? or(contains(blurry, teamTasks.taskName), ofPlans(contains(blurry, plans.planCode, plans.planName))) : undefined,
      notBefore(teamTasks.endTime, beginTime), notAfter(teamTasks.beginTime, endTime),
    ), paging, newest), describeTasks),

  'GET /Task/masterPageQuery': ({ blurry, planId, planListId, page, size }, me) =>
    mapPage(pageOf(teamTasks, and(
      eq(teamTasks.type, TaskType.DISTRICT.value), ofPlans(eq(plans.orgId, districtOf(me.orgId).id)), contains(blurry, teamTasks.taskName),
      equals(teamTasks.planId, planId), equals(teamTasks.planListId, planListId),
    ), { page, size }, newest), describeTasks),

  'GET /Task/findById': ({ id }, me) => describeTasks([findTask(id, me)])[0]!,
  'GET /Task/operationTree': ({ taskId, blurry }, me) => operationTreeOf(findTask(taskId, me).id, blurry),
  'GET /Task/countYear': (_, me) =>
    ({ yearNum: count(teamTasks, and(ofTeams(teamsFor(me)), like(teamTasks.beginTime, `${today().slice(0, 4)}%`))) }),

  'POST /Task/issueTask'(sent, me) {
    allow(me, Role.district)
    issueTask(sent, me)
  },
  'POST /Task/selfBuidPlan': byLeader(createTask),
  'PUT /Task/update': byLeader(updateTask),
  'POST /Task/updateType': byLeader(stopTask),
  'DELETE /Task/deleteById': byLeader(({ id }, me) => deleteTask(id, me)),

  'GET /SubTask/waitDailyIssuedSubTask': ({ orgId }, me) => waitingSubTasks(me, orgId, true),
  'GET /SubTask/otherWaitDailyIssuedSubTask': ({ orgId }, me) => waitingSubTasks(me, orgId, false),
  'GET /SubTask/findById': ({ id }, me) => describeSubTasks([findSubTask(id, me)])[0]!,
  'POST /SubTask/add': byLeader((rows, me) => void saveSubTasks(rows, me)),
  'POST /SubTask/addFromApp': byLeader((rows, me) => issueDailyTasks(saveSubTasks(rows, me), me)),
  'POST /SubTask/updateType': byLeader(stopSubTask),
  'DELETE /SubTask/deleteById': byLeader(({ id }, me) => deleteSubTask(id, me)),
}
