/*
 * Fills the scheduling tables with demo data around today: shift systems and their shifts, groups
 * for the teams that have a system, and the schedules of teams and districts. The systems are
 * written first, because the schedules read shifts and groups back from the database. Days are
 * offsets from today, negative in the past, and daysAgo gets them with the sign turned.
 */
import { eq } from 'drizzle-orm'
import { REST, VOID } from '../../../contract/scheduling/shifts'
import { db } from '../../core/database'
import { daysAgo, fill, historyOf, idAt, pick, timeAgo } from '../../core/demo'
import { leadersOf, orgsOf, usersOf } from '../directory/service'
import { orgs } from '../directory/tables'
import { shiftsOf, type Shift } from './service'
import { plannedShifts, scheduleGroups, schedules, shifts, shiftSystems } from './tables'

/** 四六制 has no shifts yet: the team that works in it cannot be scheduled. */
const systems: Record<string, [name: string, begin: string, end: string][]> = {
  三班制: [
    ['早班', '08:00', '16:00'],
    ['中班', '16:00', '24:00'],
    ['夜班', '00:00', '08:00'],
  ],
  两班制: [
    ['白班', '08:00', '20:00'],
    ['晚班', '20:00', '08:00'],
  ],
  四六制: [],
}
/**
 * A team that is listed with undefined gets no system at all, while a team that is not listed gets
 * 三班制.
 */
const systemOfTeam: Record<string, string | undefined> = {
  'team-1-2': '两班制',
  'team-1-3': undefined,
  'team-2-3': '两班制',
  'team-5-2': '四六制',
}
/** Its schedule has run out: there is everything to plan. */
const UNPLANNED = 'team-2-3'
/**
 * The last day that the demo schedules reach, counted from today.
 */
const LAST = 7

/**
 * The number is the place of the name in systems, so 三班制 becomes shift-system-1. Reordering the
 * keys there changes the ids.
 */
const idOf = (name: string) => `shift-system-${Object.keys(systems).indexOf(name) + 1}`

function systemsDemo(): void {
  for (const [name, list] of Object.entries(systems)) {
    db.insert(shiftSystems)
      .values({ id: idOf(name), name })
      .run()
    // Ids count from 1 but sort from 0: 早班 is shift-system-1-1 with sort 0.
    list.forEach(([shift, beginTime, endTime], sort) =>
      db
        .insert(shifts)
        .values({ id: `${idOf(name)}-${sort + 1}`, systemId: idOf(name), name: shift, beginTime, endTime, sort })
        .run(),
    )
  }
  for (const { id } of orgsOf('班组')) {
    // The test with "in" tells a team without a system from one that is not listed; a plain
    // fallback on undefined would give both 三班制.
    const name = id in systemOfTeam ? systemOfTeam[id] : '三班制'
    if (!name) continue
    const systemId = idOf(name)
    db.update(orgs).set({ isSchedule: 1, scheduleId: systemId }).where(eq(orgs.id, id)).run()
    db.insert(scheduleGroups)
      .values({ id: `group-${id}`, orgId: id, systemId })
      .run()
    // This team gets a second group in the same system, so its district plans two rows for it.
    if (id === 'team-1-2')
      db.insert(scheduleGroups)
        .values({
          id: `group-${id}-2`,
          orgId: id,
          systemId,
          schedulingTeamId: 'electricians',
          schedulingTeamName: '电工组',
          sort: 1,
        })
        .run()
  }
}

/**
 * Without a shift the cell is a rest day: no times, but still the id of the system.
 */
const cell = (shift: Shift | undefined, systemId: string) => ({
  shiftType: shift?.name ?? REST,
  beginTime: shift?.beginTime ?? '',
  endTime: shift?.endTime ?? '',
  classTypeId: systemId,
})

/** Everybody changes the shift week by week and rests on every seventh day. */
function teamSchedules(): void {
  for (const { id: orgId, scheduleId } of orgsOf('班组')) {
    const offered = scheduleId ? shiftsOf(scheduleId) : []
    // Skips teams without a system and those whose system has no shifts, as nothing could be
    // picked for them.
    if (!offered.length) continue
    const people = usersOf([orgId])
    const createdBy = leadersOf(orgId)[0]!.id
    const start = -historyOf(orgId)
    // Schedules last 14 days and the final one is cut at LAST. A start of -30 gives -30 to -17,
    // -16 to -3 and -2 to 7.
    for (let first = start; first < LAST; first += 14) {
      const last = Math.min(first + 13, LAST)
      // Stops before the first schedule that would reach today, so this team is left with past
      // ones.
      if (orgId === UNPLANNED && last >= 0) break
      // Made two days before it begins, or two days ago if it begins in the future: a first day of
      // -16 gives 18 days ago.
      const createdTime = timeAgo(Math.max(0, -first) + 2, '09:20')
      const schedulingId = idAt(createdTime)
      const made = { schedulingId, orgId, createdBy, createdTime }
      db.insert(schedules)
        .values({
          id: schedulingId,
          orgId,
          createdBy,
          createdTime,
          beginTime: daysAgo(-first),
          endTime: daysAgo(-last),
        })
        .run()
      const days = Array.from({ length: last - first + 1 }, (_, day) => first + day)
      fill(
        plannedShifts,
        days.flatMap(day => {
          const date = daysAgo(-day)
          // The index staggers the rest days: person 0 rests on days 5 and 12 after the start,
          // person 1 on days 4 and 11. Each full week since the start moves the pick on by one
          // shift. The fifth person is void on the day after tomorrow, whatever the rotation says.
          return people.map(({ id: whoId }, index) => ({
            id: idAt(createdTime),
            ...made,
            whoId,
            date,
            ...(day === 2 && index === 4
              ? { ...cell(undefined, scheduleId!), shiftType: VOID }
              : cell(
                  (index + day - start) % 7 === 5 ? undefined : pick(offered, index + Math.floor((day - start) / 7)),
                  scheduleId!,
                )),
          }))
        }),
      )
    }
  }
}

/** The districts plan a shift for each team, from last week to the next. */
function districtSchedules(): void {
  for (const { id: orgId } of orgsOf('车间')) {
    const createdBy = usersOf([orgId])[0]!.id
    const createdTime = timeAgo(9, '10:15')
    const schedulingId = idAt(createdTime)
    db.insert(schedules)
      .values({ id: schedulingId, orgId, createdBy, createdTime, beginTime: daysAgo(7), endTime: daysAgo(-LAST) })
      .run()
    // Groups know their team but not their district, so the teams of the district are found first
    // and the groups filtered by them.
    const teams = orgsOf('班组').filter(({ parentId }) => parentId === orgId)
    const groups = db.select().from(scheduleGroups).all()
    fill(
      plannedShifts,
      groups
        .filter(group => teams.some(({ id }) => id === group.orgId))
        .flatMap(({ id: whoId, systemId }, index) => {
          const offered = shiftsOf(systemId)
          // A system without shifts makes the length 0 and so plans nothing. Otherwise there are
          // 15 days, from 7 days ago (day 0) to 7 days ahead (day 14).
          return Array.from({ length: offered.length && LAST + 8 }, (_, day) => ({
            id: idAt(createdTime),
            schedulingId,
            orgId,
            createdBy,
            createdTime,
            whoId,
            date: daysAgo(7 - day),
            ...cell(pick(offered, index + Math.floor(day / 7)), systemId),
          }))
        }),
    )
  }
}

/**
 * The order matters: systemsDemo sets the scheduleId that teamSchedules reads from the teams, and
 * inserts the groups that districtSchedules plans for.
 */
export function schedulingDemo(): void {
  systemsDemo()
  teamSchedules()
  districtSchedules()
}
