/*
 * Fills the database with demonstration tasks for the teams of each '车间' organisation. The
 * exported function builds a crew per team, hands the items of begun plans to those crews, then
 * adds the tasks that teams make themselves. Both ways end in addTask, which inserts a task, its
 * teams, its sub-tasks and their daily work, and then rolls the results up. Users, plans and plan
 * items are read from the database, so they must be there first. Times are ages in days back from
 * today, so a negative age lies in the future.
 */
import { and, eq, ne, sql } from 'drizzle-orm'
import { fromHundredths, hundredths, sum } from '../../../contract/core/amounts'
import { PlanListStatus, PlanStatus, SubTaskStatus, TaskStatus } from '../../../contract/core/taskModel'
import { isShift } from '../../../contract/scheduling/shifts'
import { ProcessType, TaskType } from '../../../contract/tasks/types'
import { db } from '../../core/database'
import { daysAgo, idAt, pick, timeAgo } from '../../core/demo'
import { daysOf } from '../attendance/service'
import { districtUsersOf, orgsOf, teamsOf, usersOf, type User } from '../directory/service'
import { inheritStandards } from '../operations/service'
import { itemsOf, textsOf, type Plan, type PlanItem } from '../plans/service'
import { planItems, plans } from '../plans/tables'
import { addDailyTasks, workedDays } from './demoDays'
import { finished, own, running, type Scene } from './demoScenes'
import { rollUpTask } from './progress'
import { subTasks, taskTeams, teamTasks } from './tables'

/**
 * Counts in whole hundredths, so a share of 0.5 of 30 becomes 1500 hundredths, or 15, and the
 * result is at least 0.01.
 */
const part = (of: number, share: number) => fromHundredths(Math.max(1, Math.round(hundredths(of) * share)))

interface Crew {
  teamId: string
  /**
   * Highest role first: the first person acts as the leader. Must not be empty.
   */
  people: User[]
  district: User
  isAway(person: User, age: number): boolean
}

/** Tells who had a rest day or leave so many days ago. */
function absences(people: User[]): Crew['isAway'] {
  // Read once per crew as "user date" keys, so an age outside these 62 days counts as present.
  const away = new Set(
    daysOf(people, daysAgo(62), daysAgo(0))
      .filter(({ planned, shiftType, leave }) => leave || (planned && !isShift(shiftType)))
      .map(({ user, date }) => `${user.id} ${date}`),
  )
  return ({ id }, age) => away.has(`${id} ${daysAgo(age)}`)
}
type NewTask = Pick<typeof teamTasks.$inferInsert, 'type' | 'taskName' | 'taskNum' | 'unit'> &
  Partial<typeof teamTasks.$inferInsert>

/**
 * The order of the cases matters: a sub-task whose full quantity was confirmed is completed even
 * in a stopped task. With 56 wanted and 16.8 confirmed, a stopped task gives STOP.
 */
function stateOf(task: NewTask, taskNum: number, completedNum: number, days: number): number {
  if (hundredths(completedNum) >= hundredths(taskNum)) return SubTaskStatus.COMPLETED.value
  if (task.status === TaskStatus.STOP.value) return SubTaskStatus.STOP.value
  return (days ? SubTaskStatus.IN_PROGRESS : SubTaskStatus.NOT_STARTED).value
}

/** Adds a task that began `from` days ago and ends `to` days ago, with its sub-tasks and daily tasks. */
function addTask(
  { teamId, people, district, isAway }: Crew,
  from: number,
  to: number,
  task: NewTask,
  wanted: Scene[],
  { operationId = '', joint = [] as string[] } = {},
): void {
  // Wraps round, so place 4 in a crew of three is the person at index 1.
  const personAt = (place: number) => people[place % people.length]!
  const scenes = wanted.map(scene => ({
    ...scene,
    days: workedDays(scene.days, scene.from ?? from, age => isAway(personAt(scene.who), age)),
  }))
  // A task that begins in the future is still created today.
  const createdTime = timeAgo(Math.max(from, 0), '07:10')
  const id = idAt(createdTime)
  const days = { beginTime: daysAgo(from), endTime: daysAgo(to) }
  // The task's own fields are spread last, so a status it brings, such as STOP, replaces the one
  // derived from the days worked.
  db.insert(teamTasks)
    .values({
      id,
      orgId: teamId,
      ...days,
      createdTime,
      createdBy: task.type === TaskType.OWN.value ? people[0]!.id : district.id,
      status: scenes.some(({ days }) => days.length) ? TaskStatus.IN_PROGRESS.value : TaskStatus.NOT_STARTED.value,
      ...task,
    })
    .run()
  db.insert(taskTeams)
    .values([teamId, ...joint].map((orgId, place) => ({ taskId: id, orgId, place })))
    .run()
  // Must come before the loop, in which standard sub-tasks inherit from this task.
  if (task.planListId) inheritStandards(id, task.planListId)

  for (const { share, who, days: worked, work, ...period } of scenes) {
    const taskNum = part(task.taskNum ?? 10, share)
    // The next two people are candidates for members, and who % 3 of them are taken: one for who
    // 1, two for who 2, none for 0 or 3.
    const [director, ...members] = [0, 1, 2].map(next => personAt(who + next))
    // Custom work keeps no operation id and inherits no standards. Its own texts are spread last
    // below and replace those of the task.
    const isCustom = !!work || !operationId
    const subTask = db
      .insert(subTasks)
      .values({
        id: idAt(createdTime),
        teamTaskId: id,
        orgId: teamId,
        type: (isCustom ? ProcessType.CUSTOM : ProcessType.STANDARD).value,
        beginTime: daysAgo(period.from ?? from),
        endTime: daysAgo(period.to ?? to),
        directorId: director!.id,
        memberIds: members.slice(0, who % 3).map(member => member.id),
        taskNum,
        unit: task.unit || '次',
        weight: fromHundredths(Math.round(share * 10_000)),
        createdTime,
        operationId: isCustom ? null : operationId,
        ...textsOf(task),
        taskName: task.taskName,
        ...work,
      })
      .returning()
      .get()
    // Only confirmed quantities come back, so a report that still waits does not complete the
    // sub-task. The row is inserted first because the daily tasks need its id.
    const completedNum = addDailyTasks({ subTask, leader: people[0]! }, worked)
    db.update(subTasks)
      .set({ completedNum, status: stateOf(task, taskNum, completedNum, worked.length) })
      .where(eq(subTasks.id, subTask.id))
      .run()
    if (!isCustom) inheritStandards(subTask.id, id)
  }
  rollUpTask(id)
  // The smallest age is the latest day worked. The finish time is written only if the task is
  // stored as completed after the roll-up.
  const last = Math.min(...scenes.flatMap(({ days }) => days.map(([age]) => age)))
  db.update(teamTasks)
    .set({ finishTime: timeAgo(last, '16:40') })
    .where(and(eq(teamTasks.id, id), eq(teamTasks.status, TaskStatus.COMPLETED.value)))
    .run()
}

const { Processing, Finish, DelayFinish, NotStart } = PlanStatus
const isDone = (status: number) => status === Finish.value || status === DelayFinish.value

/** The sub-tasks of a plan item, by the state of the plan and the item's place in it. */
function courseOf(status: number, place: number, from: number, to: number): Scene[] {
  // Only two courses exist, so the third item of a running plan gets a task without sub-tasks.
  if (status === Processing.value) return running[place] ?? []
  // A plan that is neither running nor done gets only the first part, 0.6 of the task, with its
  // days laid out as if it ended yesterday at the latest.
  return isDone(status) ? finished(from, to) : finished(from, Math.max(to, 1)).slice(0, 1)
}

/**
 * Gives a plan item to teams of its district. In a running plan each team gets a part of the first two items, and
 * nobody the fourth.
 */
function giveOut(item: PlanItem, plan: Plan, crews: Crew[]): void {
  // Turns dates into ages: a plan that began ten days ago and ends in five gives 10 and -5.
  const [from, to] = [plan.beginTime, plan.endTime].map(day =>
    Math.round((Date.parse(daysAgo(0)) - Date.parse(day)) / 86_400_000),
  ) as [number, number]
  const inWork = plan.planStatus === Processing.value
  if (inWork && item.place === 3) return
  const takers = inWork && item.place < 2 ? crews : [pick(crews, item.place)]
  // A done plan is given out in full. Otherwise a tenth stays free: 100 split between two crews is
  // 45 each.
  const taskNum = part(item.taskNum, isDone(plan.planStatus) ? 1 : 0.9 / takers.length)
  const taskName = [item.operationCode, item.operationLabel].filter(Boolean).join('-')

  // Only the first taker gets the introduction. For the second item each crew's task also names
  // the crew picked after it as a joint team.
  takers.forEach((crew, index) =>
    addTask(
      crew,
      from,
      to,
      {
        type: TaskType.DISTRICT.value,
        taskName,
        taskNum,
        unit: item.unit,
        planId: plan.id,
        planListId: item.id,
        introduction: index ? '' : '注意与上一班做好交接',
        ...textsOf(item),
      },
      courseOf(plan.planStatus, item.place, from, to),
      {
        operationId: item.operationId,
        joint: takers.length > 1 && item.place === 1 ? [pick(crews, index + 1).teamId] : [],
      },
    ),
  )
  // The max only raises the status to IN_PROGRESS and leaves a higher one as it is.
  db.update(planItems)
    .set({
      allocatedNum: sum(takers.map(() => taskNum)),
      operationStatus: sql`max(${planItems.operationStatus}, ${PlanListStatus.IN_PROGRESS.value})`,
    })
    .where(eq(planItems.id, item.id))
    .run()
}

/** Gives the plans that have begun to the teams, and each team tasks of its own. */
export function tasksDemo(): void {
  orgsOf('车间').forEach(({ id }, d) => {
    const crews = teamsOf(id).map(team => {
      const people = usersOf([team.id]).sort((a, b) => b.role - a.role)
      return { teamId: team.id, people, district: districtUsersOf(id)[0]!, isAway: absences(people) }
    })
    const begun = db
      .select()
      .from(plans)
      .where(and(eq(plans.orgId, id), ne(plans.planStatus, NotStart.value)))
      .all()
    for (const plan of begun) itemsOf(plan.id).forEach(item => giveOut(item, plan, crews))

    // Each district with teams needs a running plan, because some of the teams' own tasks take its
    // id.
    const inWork = begun.find(({ planStatus }) => planStatus === Processing.value)!
    for (const crew of crews) {
      // In the first district everybody in the crew takes turns at the daily cleaning, elsewhere
      // three people do.
      for (const { from, to, scenes, hasPlan, ...task } of own(d ? 3 : crew.people.length)) {
        addTask(crew, from, to, { ...task, type: TaskType.OWN.value, planId: hasPlan ? inWork.id : null }, scenes)
      }
    }
  })
}
