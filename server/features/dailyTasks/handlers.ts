import { and, desc, eq, gte, inArray, isNotNull, or, sql, type SQL } from 'drizzle-orm'
import type { In } from '../../../contract/core/endpoint'
import { AT_ONCE } from '../../../contract/core/lists'
import type { dailyTasks as endpoints } from '../../../contract/dailyTasks/endpoints'
import { DailyTaskStatus } from '../../../contract/core/taskModel'
import { Role } from '../../../contract/core/roles'
import { db } from '../../core/database'
import { addDays, today } from '../../core/dates'
import { groupBy } from '../../core/groups'
import { count, mapPage, pageOf, pieceOf, rowsOfPage } from '../../core/paging'
import { refuse } from '../../core/refusal'
import { contains, equals, isOneOf, notAfter, notBefore } from '../../core/search'
import { onlyFor, type Handlers, type Me } from '../../core/session'
import { everyUnitOf, findOrg, idsByName, isWithin, leadersOf, readable } from '../directory/service'
import { closeDailyTask, issueDailyTasks, teamsFor, type DailyTask } from '../tasks/service'
import { dailyTasks, subTasks, teamTasks } from '../tasks/tables'
import { shiftLookup } from '../scheduling/service'
import { shiftDay, shiftDays } from '../workDays/service'
import { describeDailyTask, describeDailyTasks, findDailyTask, goodsOf, readDailyTask } from './records'
import { confirmReport, submitReport } from './reports'
import { wasWork, workOf } from './work'

interface Filter {
  orgId?: string
  beginTime?: string
  endTime?: string
  blurry?: string
}

/**
 * The daily tasks of the user's teams, by the days that they are for and part of the name of the work or of somebody
 * who does it.
 */
function matching(me: Me, { orgId, ...filter }: Filter, teams = teamsFor(me, orgId)): SQL | undefined {
  const { beginTime, endTime, blurry } = filter
  // A day keeps the name that its work had then, so the search also goes through the present name
  // of the task above it.
  const ofTask = db
    .select({ id: subTasks.id })
    .from(subTasks)
    .innerJoin(teamTasks, eq(teamTasks.id, subTasks.teamTaskId))
    .where(and(inArray(subTasks.orgId, teams), contains(blurry, teamTasks.taskName)))
  // Drizzle leaves out conditions that are undefined, so a filter that is not given does not
  // narrow anything. Member ids are searched as quoted text within the stored JSON: without the
  // quotes "user-1" would also match "user-10".
  return and(
    inArray(dailyTasks.orgId, teams),
    notBefore(dailyTasks.dailyTime, beginTime),
    notAfter(dailyTasks.dailyTime, endTime),
    blurry?.trim()
      ? or(
          contains(blurry, dailyTasks.taskName),
          inArray(dailyTasks.subTaskId, ofTask),
          ...idsByName(blurry, teams).map(id =>
            or(eq(dailyTasks.directorId, id), sql`instr(${dailyTasks.memberIds}, ${`"${id}"`})`),
          ),
        )
      : undefined,
  )
}

/**
 * Takes a plain date as well as one with a time after it, such as "2026-12-30 23:59:59".
 */
const isToday = (time?: string) => !!time?.startsWith(today())

/** Work of yesterday whose directors are still on yesterday's shift. */
function ofLastNight(teams: string[]): SQL | undefined {
  const yesterday = eq(dailyTasks.dailyTime, addDays(today(), -1))
  // Only directors who have work of yesterday in these teams, so that shifts are looked up for few
  // people.
  const directors = db
    .selectDistinct({ id: dailyTasks.directorId })
    .from(dailyTasks)
    .where(and(inArray(dailyTasks.orgId, teams), yesterday))
    .all()
    .map(({ id }) => id)
  // Gives the day that somebody's present shift belongs to, which is before today for as long as a
  // night shift runs on.
  const dayOf = shiftDays(directors)
  return and(
    yesterday,
    inArray(
      dailyTasks.directorId,
      directors.filter(id => dayOf(id) < today()),
    ),
  )
}

/**
 * The same for lists of what has been issued today: work that is given out ahead stands with that of today until its day
 * comes, and that of a night until its shift ends. For whoever is on such a shift himself, today begins with it.
 */
function issued(me: Me, filter: Filter): SQL | undefined {
  const { beginTime, endTime, ...others } = filter
  // A range that does not begin today is taken literally, with both of its ends.
  if (!isToday(beginTime)) return matching(me, filter)
  // The begin is replaced by the day of the user's own shift, and an end of today is dropped so
  // that later days count too. On the 30th, work issued for the 1st is therefore included. Any
  // other end still limits the list.
  return and(
    matching(me, { ...others, endTime: isToday(endTime) ? undefined : endTime }),
    or(gte(dailyTasks.dailyTime, shiftDay(me.id)), ofLastNight(teamsFor(me, filter.orgId))),
  )
}

/**
 * The id decides between tasks of the same day, so that pages neither repeat nor skip a row.
 */
const newest = [desc(dailyTasks.dailyTime), desc(dailyTasks.id)]

const latest = (where: SQL | undefined) => rowsOfPage(dailyTasks, where, { page: 0, size: AT_ONCE }, newest)

type Todos = In<(typeof endpoints)['GET /DailyTask/countApp']>
function todosOf({ orgId, assignId, directorId, status, statusList, blurry }: Todos, me: Me): SQL | undefined {
  // A single `status` wins over `statusList`. Assigner and director are alternatives: if both are
  // given, either is enough, and if neither is, nobody is left out.
  return and(
    or(matching(me, { orgId, blurry }), doneElsewhere(me, blurry)),
    isOneOf(dailyTasks.status, status === undefined ? statusList : [status]),
    or(equals(dailyTasks.assignId, assignId), equals(dailyTasks.directorId, directorId)),
  )
}

/** What somebody has reported in a team that he has left since. */
function doneElsewhere(me: Me, blurry: string | undefined): SQL | undefined {
  const left = everyUnitOf([me.id]).filter(id => !isWithin(id, me.orgId))
  if (!left.length) return undefined
  // `completedNum` is empty until a report comes in, so work that he left unreported in the old
  // team stays away.
  const isReported = isNotNull(dailyTasks.completedNum)
  return and(matching(me, { blurry }, left), eq(dailyTasks.directorId, me.id), isReported)
}

/** What somebody has worked, for whoever may read it: he himself, and the units that he is or was in. */
function workRead(userId: string, { beginTime = '', endTime = '9999' }: Filter, me: Me): DailyTask[] {
  // Whoever may read the person today sees all of his work. Others see only what was done within
  // their own unit. The defaults '' and '9999' sort before and after every date, which leaves a
  // missing end open.
  const isOurs = !!readable(me, userId, today())
  return workOf([userId], beginTime, endTime)
    .map(({ task }) => task)
    .filter(({ orgId }) => isOurs || isWithin(orgId, me.orgId))
    .toReversed()
    .slice(0, AT_ONCE)
}

export const dailyTasksHandlers: Handlers<typeof endpoints> = {
  'GET /DailyTask/pageQuery': ({ statusList, type, page, size, ...filter }, me) =>
    mapPage(
      pageOf(
        dailyTasks,
        and(issued(me, filter), equals(dailyTasks.type, type), isOneOf(dailyTasks.status, statusList)),
        { page, size },
        newest,
      ),
      describeDailyTasks,
    ),

  'GET /DailyTask/count': (range, me) => count(dailyTasks, issued(me, range)),
  'GET /DailyTask/groupCount': (_, me) => count(dailyTasks, issued(me, { beginTime: today(), endTime: today() })),

  'GET /DailyTask/countTeamDailyTask'(range, me) {
    // Counted by the database and not from the lists, as those are cut at `AT_ONCE` rows: `num`
    // may be larger than the list beside it.
    const nums = new Map(
      db
        .select({ orgId: dailyTasks.orgId, num: sql<number>`count(*)` })
        .from(dailyTasks)
        .where(issued(me, range))
        .groupBy(dailyTasks.orgId)
        .all()
        .map(({ orgId, num }) => [orgId, num]),
    )
    // Teams without any tasks drop out here, which is why the lookups with `!` below find
    // something for each team.
    const teams = teamsFor(me, range.orgId).filter(id => nums.has(id))
    // Read team by team, so that the limit applies to each and a busy team cannot crowd out the
    // others. They are described together afterwards.
    const tasks = groupBy(
      describeDailyTasks(teams.flatMap(orgId => latest(issued(me, { ...range, orgId })))),
      ({ orgId }) => orgId,
    )
    return teams.map(orgId => ({
      orgId,
      orgName: findOrg(orgId)!.label,
      num: nums.get(orgId)!,
      dailyTaskVoList: tasks.get(orgId)!,
    }))
  },

  'GET /DailyTask/countApp': (of, me) => count(dailyTasks, todosOf(of, me)),
  'GET /DailyTask/queryApp'({ page, sort, ...of }, me) {
    const { order, ...piece } = pieceOf({ page, sort })
    const tasks = rowsOfPage(dailyTasks, todosOf(of, me), piece, [order(dailyTasks.dailyTime), order(dailyTasks.id)])
    // Looked up once for all tasks on the page, by director and day.
    const shiftOf = shiftLookup(tasks.map(task => ({ userId: task.directorId, date: task.dailyTime })))
    return describeDailyTasks(tasks).map(task => ({
      ...task,
      shiftTypes: shiftOf(task.directorId, task.dailyTime),
    }))
  },

  'GET /DailyTask/query'({ directorId, ...range }, me) {
    // With a director, his own work is read under the rules of `workRead`. Without one, it is the
    // latest work of the user's teams.
    const rows = directorId ? workRead(directorId, range, me) : latest(and(matching(me, range), wasWork))
    // Fetched for all rows at once, then handed out by task id.
    const goods = goodsOf(rows.map(({ id }) => id))
    return describeDailyTasks(rows).map(task => ({ ...task, dailyTaskGoodsList: goods(task.id) }))
  },

  'GET /DailyTask/findById': ({ id }, me) => describeDailyTask(readDailyTask(id, me)),

  'POST /DailyTask/add': onlyFor(Role.leader, (entries, me) =>
    issueDailyTasks(
      entries.map(({ subTaskId }) => subTaskId),
      me,
    ),
  ),

  'POST /DailyTask/submitDailyTask'(sent, me, { addNote }) {
    // Looked up for this user, so a task that he may not see is refused before anything is stored.
    const task = findDailyTask(sent.id, me)
    submitReport(task, sent, me)
    // Only a note: the report is already stored by now and waits until the team has a leader to
    // confirm it.
    if (!leadersOf(task.orgId).length) addNote('已提交，但班组没有班组长，无人确认。请联系管理员指定班组长')
  },
  'POST /DailyTask/confirmDailyTask': onlyFor(Role.leader, (sent, me) =>
    confirmReport(findDailyTask(sent.id, me), sent, me),
  ),

  'POST /DailyTask/updateType': onlyFor(Role.leader, ({ planId: id, planStatus }, me) => {
    // `planId` carries the id of a daily task here. Closing is the one change of status that this
    // endpoint accepts.
    if (planStatus !== DailyTaskStatus.CLOSED.value) refuse('不支持该状态变更')
    closeDailyTask(findDailyTask(id, me), me)
  }),
}
