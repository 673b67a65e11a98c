/*
 * Fills the database with sample issues and register entries for each team. For every kind of
 * issue it plays through a list of courses: the issue is inserted first, then its tasks are opened
 * and perhaps closed from the stored record, and last comes the application with the approvers'
 * answers. Teams, their users and the plans are read from the database, so they have to be there
 * before.
 */
import { eq } from 'drizzle-orm'
import { InspectStatus, IsRectify, RectifyWayState } from '../../../contract/core/recordModel'
import { Role } from '../../../contract/core/roles'
import { rectifiedKinds, Stage, type Rectified } from '../../../contract/issues/kinds'
import { db } from '../../core/database'
import { addDays } from '../../core/dates'
import { daysAgo, idAt, pick, timeAgo } from '../../core/demo'
import { demoApplication } from '../approvals/service'
import { districtOf, districtUsersOf, leadersOf, orgsOf, usersOf, type User } from '../directory/service'
import type { Plan } from '../plans/service'
import { plans } from '../plans/tables'
import { approvers } from './acceptance'
import { drawSite } from './demoPictures'
import { accidents, scenes, violations } from './demoScenes'
import { addHelpers } from './records'
import { closeTask, openTask } from './steps'
import { issues, registerEntries } from './tables'

/** How an issue went: who reported it, how long ago, what was decided, and what approvers said to the result. */
interface Course {
  by: Role
  age: number
  /**
   * Left out while the leader has yet to decide; `kept` means that nothing will be rectified.
   */
  decided?: 'inside' | 'outside' | 'kept'
  /**
   * Left out when no result was handed in; an empty list means that one was, but nobody has
   * answered. Each answer belongs to the approval step at the same position.
   */
  answers?: ('同意' | '不同意')[]
}

/**
 * The number of answers has to fit the steps from `approvers`. An issue from the district
 * rectified inside needs two, leader and district: at age 6 only the first has agreed, at age 25
 * both have. One that the leader reported needs only his own, as at age 14.
 */
const courses: Course[] = [
  { by: Role.member, age: 0 },
  { by: Role.district, age: 1 },
  { by: Role.district, age: 2, decided: 'inside' },
  { by: Role.member, age: 3, decided: 'outside' },
  { by: Role.member, age: 4, decided: 'inside', answers: [] },
  { by: Role.leader, age: 5, decided: 'outside', answers: [] },
  { by: Role.district, age: 6, decided: 'inside', answers: ['同意'] },
  { by: Role.member, age: 9, decided: 'inside', answers: ['不同意'] },
  { by: Role.leader, age: 14, decided: 'inside', answers: ['同意'] },
  { by: Role.member, age: 18, decided: 'kept' },
  { by: Role.district, age: 25, decided: 'inside', answers: ['同意', '同意'] },
]

interface Crew {
  teamId: string
  leader: User
  district: User
  members: User[]
  plans: Plan[]
}
type Picture = ReturnType<typeof drawSite>

/**
 * Without plans the index is NaN and the answer undefined, which adds nothing when spread into a
 * record.
 */
const foundUnder = (plans: Plan[], index: number) => {
  const plan = plans[index % plans.length]
  return plan && { planId: plan.id, planName: plan.planName }
}

function issue(
  kind: Rectified,
  { by, age, decided, answers }: Course,
  index: number,
  { teamId, leader, district, members, plans }: Crew,
  picture: Picture,
): void {
  // The cast hides that a team may have fewer than three members; reading the `id` of a missing
  // one throws.
  const [worker, helper, reporter] = members as [User, User, User]
  const { description, type, drawings, require, result } = pick(scenes[kind], index)
  const createdTime = timeAgo(age, pick(['08:20', '10:45', '14:10', '16:35'], index))
  const id = idAt(createdTime)
  const [checkDate, period] = [daysAgo(age), addDays(daysAgo(age), 5)]
  const submitter = { [Role.member]: reporter, [Role.leader]: leader, [Role.district]: district }[by]
  // The leader answers for work done outside, so he hands in the result himself, and `approvers`
  // then sends it straight to the district.
  const actor = decided === 'inside' ? worker : leader
  // Parts that do not apply are spread as false, 0 or undefined and leave their columns unset.
  // Quality issues ask for a plan every time, the other kinds whenever the index is no multiple of
  // 3. The stored row is returned because tasks and approvers are derived from it.
  const record = db
    .insert(issues)
    .values({
      id,
      kind,
      client: by,
      teamId,
      createdTime,
      checkDate,
      description,
      type,
      ...((kind === 'quality' || index % 3) && foundUnder(plans, index)),
      submitterId: submitter.id,
      status: (decided === 'kept' ? InspectStatus.Over : decided ? InspectStatus.Process : InspectStatus.Wait).value,
      urgencyDegree: by === Role.member && !decided ? '' : pick(['1', '2', '3'], index),
      checkLevel: by === Role.district ? '2' : '1',
      fileList: picture(...drawings),
      dealResult: kind === 'hidden' || by === Role.member ? '' : '已现场口头通知整改',
      ...(kind === 'quality' && { directorIds: [helper.id], exDirectorName: index % 3 ? '' : '矿建三处 王工' }),
      ...(by === Role.district && { rectifyPeriod: period, rectifyRequire: require }),
      ...(decided && { allocatorId: leader.id }),
      ...(decided === 'kept' && {
        isRectify: IsRectify.NO.value,
        keepReason: '该地点已列入本月停用计划，停用前设置警示牌',
      }),
      ...(decided === 'outside' && { way: RectifyWayState.EXTRENAL.value }),
      ...(decided === 'inside' && {
        way: RectifyWayState.INSIDE.value,
        rectifyLeaderId: worker.id,
        teamRectifyPeriod: period,
        teamRectifyRequire: require,
      }),
      ...(answers && {
        rectifyUserId: actor.id,
        rectifyTime: daysAgo(Math.max(age - 1, 0)),
        rectifyResult: result,
        rectifyFileList: picture('repaired'),
      }),
    })
    .returning()
    .get()

  if (decided === 'inside') addHelpers(id, [helper.id])
  // Opens a task and closes it at once if `doneOn` holds a day. A task to assign is opened without
  // a named worker, though the leader is the one who closes it.
  const ask = (stage: Stage, worker: User, by: User, doneOn?: string | null | false) => {
    const task = openTask(record, stage, stage === Stage.assign ? '' : worker.id, by, { createdTime })
    if (doneOn) closeTask(task, worker, doneOn)
  }
  // What the leader reported himself needs no task to assign it. For the others it is closed on
  // the day of the check, if a decision was made.
  if (by !== Role.leader) ask(Stage.assign, leader, submitter, decided && checkDate)
  // A refused result leaves this task open, since the work has to be done again. Without answers
  // there is no `rectifyTime`, so it stays open as well.
  if (decided && decided !== 'kept')
    ask(
      decided === 'inside' ? Stage.result : Stage.outsideResult,
      actor,
      leader,
      !answers?.includes('不同意') && record.rectifyTime,
    )

  // An empty list passes: the application is then filed without decisions. For age 25 it is filed
  // 24 days ago and answered 23 days ago, at 16:00 and 16:10.
  if (!answers) return
  const messages = { 同意: '现场复查合格，同意销号', 不同意: '现场复查仍有遗留，请继续整改' }
  demoApplication({
    kind: rectifiedKinds[kind].application,
    sourceId: id,
    by: actor.id,
    createdTime: timeAgo(age - 1, '15:20'),
    steps: approvers(record, actor),
    decisions: answers.map((answer, step) => ({
      result: answer,
      message: messages[answer],
      time: timeAgo(age - 2, `16:${step}0`),
    })),
  })
}

function registerBook({ teamId, leader, members, plans }: Crew, shift: number, picture: Picture): void {
  const entry = (age: number) => ({
    id: idAt(timeAgo(age)),
    teamId,
    submitterId: leader.id,
    createdTime: timeAgo(age),
    day: daysAgo(age),
  })
  // Violators are taken from the fourth member on, past the three who act in the issues: one for
  // even indexes, two for odd ones. Index 1 takes `slice(4, 6)`. In a small team the list gets
  // shorter or empty.
  db.insert(registerEntries)
    .values([
      ...violations.map((violation, index) => ({
        ...violation,
        ...entry(shift + index * 6),
        ...foundUnder(plans, index),
        kind: 'three' as const,
        checkLevel: pick(['1', '2'], index),
        violatorIds: members.slice(3 + index, 4 + index + (index % 2)).map(({ id }) => id),
        fileList: picture(pick(['belt', 'roof'], index)),
      })),
      ...accidents.map((accident, index) => ({
        ...accident,
        ...entry(shift + index * 17),
        ...foundUnder(plans, index),
        kind: 'accident' as const,
        fileList: picture(pick(['belt', 'cabinet', 'roof'], index)),
      })),
    ])
    .run()
}

/** The first team meets everything; the others have a few of each kind. */
export function issuesDemo(): void {
  // Called once, so that all teams share the same stored pictures.
  const picture = drawSite()
  orgsOf('班组').forEach(({ id: teamId }, t) => {
    // Plans belong to the district, not to the team. A team without a leader or a district user
    // would break `issue`.
    const crew = {
      teamId,
      leader: leadersOf(teamId)[0]!,
      district: districtUsersOf(teamId)[0]!,
      members: usersOf([teamId], Role.member),
      plans: db
        .select()
        .from(plans)
        .where(eq(plans.orgId, districtOf(teamId).id))
        .all(),
    }
    for (const kind of Object.keys(rectifiedKinds) as Rectified[]) {
      courses.forEach((course, index) => {
        const isPossible = course.decided !== 'kept' || rectifiedKinds[kind].mayBeKept
        // Team 1 gets courses 3 and 7, team 2 gets 2, 6 and 10. Adding `t` to the index also
        // shifts which scene, plan and urgency are picked.
        if (isPossible && (t === 0 || (index + t) % 4 === 0)) issue(kind, course, index + t, crew, picture)
      })
    }
    registerBook(crew, t, picture)
  })
}
