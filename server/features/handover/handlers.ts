/*
 * Answers the handover endpoints. A handover starts with taskStatus 0 through add, which checks
 * the form against plans, schedules and directory before it inserts; finish then sets the status
 * to 1. Lists hold what the user made or is to take over, while find, which both reading and
 * confirming go through, also lets in those whose unit holds one of the two teams. Proposals,
 * progress and tools come from their own modules.
 */
import { isDeepStrictEqual } from 'node:util'
import { and, eq, inArray, or } from 'drizzle-orm'
import { isQuantity } from '../../../contract/core/amounts'
import type { In } from '../../../contract/core/endpoint'
import type { handover, HandoverForm } from '../../../contract/handover/endpoints'
import { isShift } from '../../../contract/scheduling/shifts'
import { db } from '../../core/database'
import { now } from '../../core/dates'
import { QUANTITY } from '../../core/forms'
import { newId } from '../../core/ids'
import { count, mapPage, pageOf, pieceOf, rowsOfPage } from '../../core/paging'
import { must, refuse } from '../../core/refusal'
import { findRow } from '../../core/rows'
import { contains, equals } from '../../core/search'
import type { Handlers, Me } from '../../core/session'
import { districtOf, findOrg, idsByName, isWithin, namesOf, teamsOf, usersOf } from '../directory/service'
import { planOf } from '../plans/service'
import { scheduleOn } from '../scheduling/service'
import { likelyHandover } from './likely'
import { workToHandOver } from './progress'
import { handovers } from './tables'
import { toolHandlers } from './tools'

type Handover = typeof handovers.$inferSelect

/** Only the user's own, whatever id was sent. */
const own = ({ createdBy }: { createdBy?: string }, me: Me) =>
  eq(createdBy ? handovers.createdBy : handovers.nextShiftDirectorId, me.id)

/**
 * The search text may hit the plan's name, the next shift or, by way of idsByName, whoever made
 * the handover. Blank text sets no condition.
 */
const todosOf = ({ taskStatus, blurry, ...of }: In<(typeof handover)['GET /TaskHandover/countMin']>, me: Me) =>
  and(
    own(of, me),
    equals(handovers.taskStatus, taskStatus),
    blurry?.trim()
      ? or(
          contains(blurry, handovers.planName, handovers.nextShiftClass),
          inArray(handovers.createdBy, idsByName(blurry)),
        )
      : undefined,
  )

/**
 * Names are looked up once for the whole list, not row by row.
 */
function described<Row extends Handover>(rows: Row[]) {
  const nameOf = namesOf(rows.map(({ createdBy }) => createdBy))
  return rows.map(row => ({ ...row, createdByName: nameOf(row.createdBy) }))
}

function find(id: string, me: Me): Handover {
  const row = must(findRow(handovers, id), '交接班记录不存在')
  const isInvolved = [row.onDutyTeamId, row.nextShiftTeamId].some(orgId => isWithin(orgId, me.orgId))
  // The words are the same as for a missing row, so a stranger can't tell that the id exists.
  // Maker and next director keep access when they change teams.
  return must((isInvolved || row.createdBy === me.id || row.nextShiftDirectorId === me.id) && row, '交接班记录不存在')
}

/**
 * A schedule can also hold entries that are no shift, such as days off, so a match by name alone
 * would not do.
 */
const isWorked = (orgId: string, date: string, shift: string) =>
  isShift(shift) && scheduleOn(orgId, date).some(({ shiftType }) => shiftType === shift)

/** Whether the same is already there to be confirmed. Whatever differs adds to it, or puts it right. */
const isWaiting = (handed: Partial<Handover> & { createdBy: string }) =>
  db
    .select()
    .from(handovers)
    .where(and(eq(handovers.createdBy, handed.createdBy), eq(handovers.taskStatus, 0)))
    .all()
    .some(row => isDeepStrictEqual({ ...row, ...handed }, row))

function add(form: HandoverForm, me: Me): void {
  const { planId, nextShiftTeamId, nextShiftDirectorId, taskList, toolList } = form
  const district = districtOf(me.orgId).id
  const plan = planOf(planId)
  if (!taskList.length) refuse('任务进度信息不能为空')
  // An empty list passes, so a handover without tools is possible, unlike one without tasks.
  if (!toolList.every(({ num }) => isQuantity(num))) refuse(`交接${QUANTITY}`)
  // A plan that doesn't exist fails here too, since undefined is not the district; that is what
  // allows plan! below.
  if (plan?.orgId !== district) refuse('所属计划不存在')
  if (!isWorked(me.orgId, form.onDutyDate, form.onDutyClass)) refuse('本班组当天没有此班次')
  if (!teamsOf(district).some(({ id }) => id === nextShiftTeamId)) refuse('请选择本区队的下一班班组')
  if (!isWorked(nextShiftTeamId, form.nextShiftDate, form.nextShiftClass)) refuse('下一班班组当天没有此班次')
  if (!usersOf([nextShiftTeamId]).some(({ id }) => id === nextShiftDirectorId)) refuse('下一班负责人不在下一班班组')
  // Team and maker are set after the form is spread, so they come from the session and not from
  // what was sent.
  const handed = {
    ...form,
    planName: plan!.planName,
    onDutyTeamId: me.orgId,
    createdBy: me.id,
    toolList: toolList.map(tool => ({ ...tool, toolsId: tool.toolsId ?? '' })),
  }
  // Has to come before id and createdTime are added, as new ones would make a repeat differ from
  // the waiting row. Whoever sends a repeat gets no refusal.
  if (isWaiting(handed)) return
  db.insert(handovers)
    .values({ ...handed, id: newId(), createdTime: now() })
    .run()
}

export const handoverHandlers: Handlers<typeof handover> = {
  ...toolHandlers,

  'GET /TaskHandover/countMin': (of, me) => count(handovers, todosOf(of, me)),
  'GET /TaskHandover/queryMin'({ page, sort, ...of }, me) {
    const { order, ...piece } = pieceOf({ page, sort })
    return described(rowsOfPage(handovers, todosOf(of, me), piece, [order(handovers.id)]))
  },
  'GET /TaskHandover/pageQuery': ({ page, size, ...of }, me) =>
    mapPage(pageOf(handovers, own(of, me), { page, size }), described),
  'GET /TaskHandover/findById'({ id }, me) {
    const row = find(id, me)
    return {
      ...described([row])[0]!,
      onDutyTeam: findOrg(row.onDutyTeamId)?.label ?? '',
      nextShiftTeam: findOrg(row.nextShiftTeamId)?.label ?? '',
      nextShiftDirectorName: namesOf([row.nextShiftDirectorId])(row.nextShiftDirectorId),
    }
  },

  'POST /TaskHandover/add': add,
  'GET /TaskHandover/finish'({ id }, me) {
    const { nextShiftDirectorId, taskStatus } = find(id, me)
    // Others of the next team get past find, so the director is checked here.
    if (nextShiftDirectorId !== me.id) refuse('只有下一班负责人可以确认')
    if (taskStatus !== 0) refuse('该交接班已确认')
    db.update(handovers).set({ taskStatus: 1 }).where(eq(handovers.id, id)).run()
  },

  'GET /TaskHandover/findLikely': likelyHandover,
  'GET /TaskHandover/findClassByOrgIdAndDate': ({ orgId, date }, me) =>
    isWithin(orgId, districtOf(me.orgId).id) ? scheduleOn(orgId, date) : [],
  'GET /TaskHandover/getSubTaskInfo': workToHandOver,
}
