import { and, eq, gte, inArray, lte } from 'drizzle-orm'
import type { Known } from '../../../contract/core/endpoint'
import { MOST_DAYS, REST, VOID } from '../../../contract/scheduling/shifts'
import { db } from '../../core/database'
import { addDays, now, today } from '../../core/dates'
import { editEach, edited } from '../../core/edited'
import { newId } from '../../core/ids'
import { must, refuse } from '../../core/refusal'
import { isAmong } from '../../core/search'
import type { Me } from '../../core/session'
import { calledDays, signedShifts } from '../attendance/service'
import { findUser, membersOf, usersOf } from '../directory/service'
import { groupsOf } from './groups'
import { plannedIn, shiftsOf, systemOf, type PlannedShift } from './service'
import { plannedShifts, schedules } from './tables'

type Cell = Pick<PlannedShift, 'shiftType' | 'beginTime' | 'endTime' | 'classTypeId'>
/** Those whom a schedule may name, each with what can be set for him. */
type Crew = Map<string, Cell[]>

const rest = (classTypeId: string): Cell => ({ shiftType: REST, beginTime: '', endTime: '', classTypeId })
const cellsOf = (systemId: string): Cell[] =>
  shiftsOf(systemId).map(({ name, beginTime, endTime }) => ({
    shiftType: name,
    beginTime,
    endTime,
    classTypeId: systemId,
  }))

export function crewOfTeam(teamId: string, people = usersOf([teamId])): Crew {
  const systemId = must(systemOf(teamId), '本班组没有可用的排班班制')
  const cells = [...cellsOf(systemId), rest(systemId)]
  return new Map(people.map(({ id }) => [id, cells]))
}
export const crewOfDistrict = (districtId: string): Crew =>
  new Map(groupsOf(districtId).map(({ id, classTypeId }) => [id, cellsOf(classTypeId)]))

export interface Sent extends Known<{ shiftType: string }> {
  whoId: string
  /** As the phone calls him, or the team. */
  name?: string
  date: string
  shiftType: string
  id?: string
}
interface Range {
  beginTime: string
  endTime: string
}
type Schedule = typeof schedules.$inferSelect

const keyOf = ({ whoId, date }: Pick<Sent, 'whoId' | 'date'>) => `${whoId} ${date}`

function cellFor(crew: Crew, { whoId, shiftType }: Sent): Cell {
  const cells = must(crew.get(whoId), '所选人员或班组已变动，请重新选择')
  return must(
    cells.find(cell => cell.shiftType === shiftType),
    `班次“${shiftType}”不可用，请重新设置`,
  )
}

function daysOf({ beginTime, endTime }: Range): string[] {
  // The phone may still be on the day before.
  if (beginTime < addDays(today(), -1)) refuse('不能为已过去的日期排班')
  const days: string[] = []
  for (let day = beginTime; day <= endTime && days.length <= MOST_DAYS; day = addDays(day, 1)) days.push(day)
  if (!days.length || days.length > MOST_DAYS) refuse('请选择正确的时间范围')
  return days
}

const covering = (orgId: string, { beginTime, endTime }: Range) =>
  db
    .select()
    .from(schedules)
    .where(and(eq(schedules.orgId, orgId), lte(schedules.beginTime, endTime), gte(schedules.endTime, beginTime)))
    .all()

function cover(orgId: string, { beginTime, endTime }: Range, me: Me) {
  const schedule = { id: newId(), orgId, beginTime, endTime, createdBy: me.id, createdTime: now() }
  db.insert(schedules).values(schedule).run()
  return schedule
}

const entry = (schedule: { id: string; orgId: string }, { whoId, date }: Sent, cell: Cell, me: Me): PlannedShift => ({
  id: newId(),
  schedulingId: schedule.id,
  orgId: schedule.orgId,
  whoId,
  date,
  ...cell,
  createdBy: me.id,
  createdTime: now(),
})

/** Whether a schedule is what its sender has tried to publish himself, and nobody has changed it since. */
function isOwnTry(taken: Schedule, { beginTime, endTime }: Range, sent: Sent[], me: Me): boolean {
  if (taken.createdBy !== me.id || taken.beginTime !== beginTime || taken.endTime !== endTime) return false
  const tried = new Map(sent.map(day => [keyOf(day), day.loaded?.slice(1) ?? []]))
  return (
    [...tried.values()].some(({ length }) => length) &&
    plannedIn(taken.orgId, beginTime, endTime).every(
      day => tried.get(keyOf(day))?.some(({ shiftType }) => shiftType === day.shiftType) ?? true,
    )
  )
}

/** Publishes a schedule for days that have none, or in place of the sender's own try whose answer got lost. */
export function publish(orgId: string, range: Range, sent: Sent[], crew: Crew, me: Me): void {
  const days = daysOf(range)
  const signed = new Map(signedShifts(orgId, range.beginTime, range.endTime).map(day => [keyOf(day), day.shiftType]))
  const [taken] = covering(orgId, range)
  if (taken && isOwnTry(taken, range, sent, me)) {
    db.delete(schedules).where(eq(schedules.id, taken.id)).run()
    const dropped = plannedIn(orgId, range.beginTime, range.endTime).filter(
      day => day.schedulingId === taken.id && !signed.has(keyOf(day)),
    )
    db.delete(plannedShifts)
      .where(
        isAmong(
          plannedShifts.id,
          dropped.map(({ id }) => id),
        ),
      )
      .run()
  } else if (taken) {
    const first = taken.beginTime > range.beginTime ? taken.beginTime : range.beginTime
    refuse(`${first}已有排班，请重新选择日期`)
  }
  const people = [...new Set(sent.map(({ whoId }) => whoId))]
  const wanted = new Map(sent.map(day => [keyOf(day), day]))
  if (!people.length || wanted.size !== people.length * days.length || sent.some(({ date }) => !days.includes(date)))
    refuse('排班不完整，请为每一天设置班次')
  const others = [...wanted.values()].filter(day => (signed.get(keyOf(day)) ?? day.shiftType) !== day.shiftType)
  if (others.length)
    refuse(others.map(day => `${findUser(day.whoId)!.name}${day.date}已按“${signed.get(keyOf(day))}”签到`).join('，'))

  const schedule = cover(orgId, range, me)
  // Somebody who has come from another team may still stand in its schedule.
  db.delete(plannedShifts)
    .where(and(inArray(plannedShifts.whoId, people), inArray(plannedShifts.date, days)))
    .run()
  const rows = [...wanted.values()].map(day => entry(schedule, day, cellFor(crew, day), me))
  for (let at = 0; at < rows.length; at += 500)
    db.insert(plannedShifts)
      .values(rows.slice(at, at + 500))
      .run()
}

/** What somebody is to work, unless others have changed that since the schedule was read. */
function editedDay(day: Sent, old: PlannedShift | undefined): Sent {
  const stored = { shiftType: old?.shiftType ?? '' }
  return { ...day, ...edited<typeof stored>(day, stored, { [`${day.name ?? ''}${day.date}的班次`]: ['shiftType'] }) }
}

/**
 * Changes days that are published, up to their roll call. An entry that changes gets a new id: earlier phones send the
 * old one, and have not seen the change.
 */
export function republish(orgId: string, range: Range, teamIds: string[], sent: Sent[], crew: Crew, me: Me): void {
  const days = daysOf(range)
  const stored = new Map(plannedIn(orgId, range.beginTime, range.endTime).map(row => [keyOf(row), row]))
  // It may have been published without an answer.
  if (sent.every(form => stored.get(keyOf(form))?.shiftType === form.shiftType)) return
  const called = calledDays(teamIds, range.beginTime, range.endTime)
  const headers = covering(orgId, range)
  editEach(sent, form => {
    if (!days.includes(form.date)) refuse('请选择正确的时间范围')
    const old = stored.get(keyOf(form))
    const day = editedDay(form, old)
    if (old?.shiftType === VOID || (old?.shiftType ?? '') === day.shiftType) return
    if (called.includes(day.date)) refuse(`${day.date}已点名，不能再修改排班`)
    if (!form.loaded && (form.id ?? '') !== (old?.id ?? '')) refuse('排班已被他人修改，请核对后重新发布')
    const header = must(
      headers.find(({ beginTime, endTime }) => beginTime <= day.date && day.date <= endTime),
      `${day.date}还没有排班，请先新建排班`,
    )
    replace(header, day, cellFor(crew, day), me, old)
  })
}

function replace(
  schedule: { id: string; orgId: string },
  day: Sent,
  cell: Cell,
  me: Me,
  old: PlannedShift | undefined,
): void {
  db.delete(plannedShifts)
    .where(and(eq(plannedShifts.whoId, day.whoId), eq(plannedShifts.date, day.date)))
    .run()
  const made = old && { createdBy: old.createdBy, createdTime: old.createdTime }
  db.insert(plannedShifts)
    .values({ ...entry(schedule, day, cell, me), ...made })
    .run()
}

/**
 * Puts one person of a team into another shift. A day that has no schedule yet stays open for one. Answers the shift
 * that he works by now.
 */
export function replaceDay(orgId: string, form: Sent, me: Me): string {
  const old = plannedIn(orgId, form.date).find(({ whoId, shiftType }) => whoId === form.whoId && shiftType !== VOID)
  const day = editedDay(form, old)
  const range = { beginTime: day.date, endTime: day.date }
  const cell = cellFor(crewOfTeam(orgId, membersOf([orgId], day.date)), day)
  replace(covering(orgId, range)[0] ?? { id: '', orgId }, day, cell, me, undefined)
  return day.shiftType
}
