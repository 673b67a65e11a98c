/*
 * Turns a to-do of any kind into the content of its card: title, tags, lines, buttons and the page
 * behind them. `cardOf` picks the builder by `localType` and hands it the row and the viewer,
 * whose role and id decide which buttons appear and, for some kinds, whether there is a card at
 * all. The builders only compute data; nothing is opened or sent here. Issues are built in
 * `problemCard`, which takes its card and viewer types from here.
 */
import type { Step } from '../../../contract/approvals/endpoints'
import { DailyTaskStatus } from '../../../contract/core/taskModel'
import { Role } from '../../../contract/core/roles'
import { DeviceTaskType } from '../../../contract/deviceTasks/types'
import { fdate, fdateym } from '../../core/filters'
import type { Query } from '../../platform/stack'
import { beginOf } from '../exams/service'
import { problemCard } from './problemCard'
import type { Todo } from './todos'

export interface Target {
  page: string
  query: Query
}

/** The content of a to-do card. */
export interface TodoCard {
  title: string
  tags?: { text: string; tone: 'red' | 'blue' | 'grey' }[]
  date: string
  /**
   * Values may be missing; builders pass them on as they came, so the display has to cope with
   * null.
   */
  lines: [label: string, value: string | number | null | undefined][]
  /** The texts of the short form. Without them there is no short form. */
  brief?: [string | null | undefined, string | null | undefined]
  /** The title and the date of the short form, if they are others. */
  briefTitle?: string
  briefDate?: string
  /** Opened by a tap on the card. */
  opens?: Target
  /** In full, only the buttons of the card can be tapped. */
  onlyActions?: boolean
  /**
   * A button without a page of its own relies on the `opens` of the card, if there is one.
   */
  actions?: Action[]
}
interface Action {
  text: string
  opens?: Target
  /** A message instead of opening the page. */
  refusal?: () => string | undefined
}

/**
 * `dict` leads from the name of a dictionary, such as `urgencyDegree`, to its labels by code. A
 * dictionary may be absent.
 */
export interface Viewer {
  role: Role
  userId: string
  dict: Record<string, Record<string, string> | undefined>
}
/**
 * Narrows the union by its tag, so that each builder sees the fields of its own list.
 */
type RowOf<Kind extends Todo['localType']> = Extract<Todo, { localType: Kind }>

/**
 * Compares as text, so the number 12 matches the user id '12'. A missing id becomes an empty
 * string instead of the word "null".
 */
const isMe = (id: unknown, { userId }: Viewer) => String(id ?? '') === userId

const deviceTasks: Record<string, { title: string; action: string; page: string }> = {
  [DeviceTaskType.check]: { title: '设备点检', action: '去点检', page: 'vpageB/task/spotCheck/spotCheck' },
  [DeviceTaskType.maintenance]: { title: '设备保养', action: '去处理', page: 'vpageB/task/maintenance/maintenance' },
  [DeviceTaskType.fault]: {
    title: '设备点检处理异常',
    action: '去处理',
    page: 'vpageB/task/exceptionHandling/exceptionHandling',
  },
}

/**
 * A check or maintenance offers its button while unhandled, whoever is liable. A fault offers it
 * only to the liable person; others can still open the card.
 */
function device(row: RowOf<'device'>, viewer: Viewer): TodoCard | undefined {
  const task = deviceTasks[row.taskType]
  // A task type outside the table, such as '7', gives no card.
  if (!task) return
  const isException = row.taskType === DeviceTaskType.fault
  const { id, sourceId, checkId, checkCycle, isHandle, liableId, orgId, teamId } = row
  // A device has a check for each cycle, alike in all else.
  const cycle = row.taskType === DeviceTaskType.check ? checkCycle : ''
  // A fault's page receives the whole set of ids, for leaders with the team as well. For other
  // roles the spread of `false` adds nothing, so the keys are absent rather than undefined.
  const query = isException
    ? { id, sourceId, checkId, checkCycle, isHandle, liableId, ...(viewer.role === Role.leader && { orgId, teamId }) }
    : { id, isHandle }
  // With the cycle 每天 a check gets a blue tag and the short title 设备点检（每天）. Without a cycle
  // `briefTitle` is falsy, which leaves the normal title in force.
  return {
    title: task.title,
    tags: cycle ? [{ text: cycle, tone: 'blue' }] : [],
    date: fdate(row.createdTime),
    lines: [
      ['设备名称：', row.deviceName],
      ['设备型号：', row.specsModel],
      ...(isException ? [['异常项：', row.expectNum] as [string, number | null]] : []),
    ],
    brief: [row.liableName, row.deviceName],
    briefTitle: cycle && `${task.title}（${cycle}）`,
    opens: { page: task.page, query },
    actions: isHandle === 0 && (!isException || isMe(liableId, viewer)) ? [{ text: task.action }] : [],
  }
}

function dailyTask(row: RowOf<'dailyTask'>, viewer: Viewer): TodoCard {
  // The same status means something else to a member: he keeps the plain title and gets no button,
  // since he is waiting for the confirmation.
  const isToConfirm = viewer.role === Role.leader && row.status === DailyTaskStatus.WAIT_CONFIRM.value
  const opens = { page: 'vpageB/task/dailyTask/detail', query: { id: row.id } }
  const handling = { page: 'vpageB/task/dailyTask/gohandle', query: { id: row.id, taskNum: row.taskNum } }
  // Only the director goes to the handling page. For anybody else the button has no target, which
  // leaves the detail page of the card.
  const inWork = isMe(row.directorId, viewer) ? { text: '去处理', opens: handling } : { text: '查看' }
  // Confirmation is looked at first, then work in progress; any other status has no button. A
  // missing number or unit becomes an empty string, so that the text never reads "null".
  return {
    title: isToConfirm ? '日常任务确认' : '日常任务',
    tags: [
      ...(row.subTaskMembers ? [{ text: '小组任务', tone: 'grey' as const }] : []),
      ...(row.shiftTypes ? [{ text: row.shiftTypes, tone: 'blue' as const }] : []),
    ],
    // It may have been issued the evening before.
    date: row.dailyTime,
    lines: [
      ['任务名称: ', row.teamTaskLabel],
      ['任务数量: ', `${row.taskNum ?? ''}${row.unit ?? ''}`],
      ['小组人员: ', row.subTaskMembers],
    ],
    brief: [row.directorName?.split('-')[0], row.teamTaskLabel],
    opens,
    actions: isToConfirm ? [{ text: '直接确认' }] : row.status === DailyTaskStatus.IN_PROGRESS.value ? [inWork] : [],
  }
}

/**
 * Only the director of the next shift may confirm, and only while the status is 0. `Number` makes
 * '0' and 0 count alike.
 */
const handover = (row: RowOf<'handover'>, viewer: Viewer): TodoCard => ({
  title: '交接班确认',
  date: fdate(row.createdTime),
  lines: [
    ['提交人员: ', row.createdByName],
    ['所属计划: ', row.planName],
    ['交接班次: ', row.nextShiftClass],
  ],
  brief: [row.createdByName, row.planName],
  opens: { page: 'vpageB/task/handover/detail', query: { id: row.id, taskStatus: row.taskStatus } },
  actions: Number(row.taskStatus) === 0 && isMe(row.nextShiftDirectorId, viewer) ? [{ text: '直接确认' }] : [],
})

function assess(row: RowOf<'assess'>): TodoCard {
  const isDaily = row.taskType === 0
  const isDone = row.status === 1
  // Each pair holds the page for open work first and the one for finished work second;
  // `Number(isDone)` below is the index, so the order matters.
  const pages = isDaily
    ? ['vpageA/assessmentToday/assessmentToday', 'vpageB/task/assessmentToday/assessmentToday']
    : ['vpageA/monthlyAssessment/monthlyAssessment', 'vpageB/task/assessmentMonthly/monthlyAssessment']
  return {
    title: isDaily ? '每日考核' : '每月考核',
    date: row.assessDate,
    briefDate: isDaily ? fdate(row.assessDate) : fdateym(row.assessDate),
    lines: [
      ['未考核人数：', row.unAssessNum],
      ['已考核人数：', row.assessNum],
    ],
    brief: ['系统创建', `已考核人数：${row.assessNum}`],
    opens: { page: pages[Number(isDone)]!, query: { id: row.id, status: row.status, assessDate: row.assessDate } },
    actions: row.status === 0 ? [{ text: '去处理' }] : [],
  }
}

/**
 * Serves two lists: learning that the viewer received, and learning that he issued. The latter has
 * no button, because there is nothing for him to study.
 */
function study(row: RowOf<'study'> | RowOf<'studymyIssued'>, { role }: Viewer): TodoCard {
  const isIssued = row.localType === 'studymyIssued'
  const { id, knowledgeBaseId, packageId, knowledgeBaseBo } = row
  // The row itself is the distribution, so its `id` travels as `distributionId`, while `id` in the
  // query names the learning material.
  const ofPackage = { id: knowledgeBaseId, distributionId: id, packageId }
  // Four cases from two questions, package or single course, and issued or received. An issued
  // course is the exception in its ids: there `id` is the row's own and the material goes as
  // `knowledgeId`.
  const opens =
    row.isPackage === 1
      ? { page: isIssued ? 'learning/courseManagepackageList' : 'learning/packageList', query: ofPackage }
      : isIssued
        ? {
            page: 'learning/courseManagementDetails',
            query: { id, knowledgeId: knowledgeBaseId, knowledgeType: knowledgeBaseBo?.type },
          }
        : { page: 'learning/videoDetail', query: { id: knowledgeBaseId, distributionId: id } }
  return {
    title: '学习',
    date: fdate(row.createdTime),
    lines: [
      ['', row.title],
      ['文件数量: ', row.fileNum],
      ['学习截止时间: ', row.endTime],
    ],
    brief: [row.issuedByName, row.title],
    opens,
    onlyActions: role === Role.member,
    actions: isIssued ? [] : [{ text: '去学习' }],
  }
}

/**
 * The page hangs on the button alone. The card has no `opens`, and no `brief` either, so it has no
 * short form.
 */
function exam(row: RowOf<'exam'>): TodoCard {
  const { paperId, fraction, duration, mode, createType } = row
  const opens = {
    page: '/pagesD/qualityImprovement/group/exam/examing',
    query: { paperId, fraction, duration, mode, createType },
  }
  // Asks `beginOf` anew at each call, unlike `begin` below, which is fixed when the card is built.
  // A card that was drawn too early thus lets the user in once the time has come.
  const refusal = () => (beginOf(row) ? '定点考试未开始！' : undefined)
  const isOpen = row.finish === 1
  const begin = beginOf(row)
  // A start still ahead outranks the open state in the tag. With `finish` other than 1 the button
  // keeps its text but gets neither page nor refusal.
  return {
    title: row.title,
    tags: begin ? [{ text: '未开始', tone: 'grey' }] : isOpen ? [{ text: '进行中', tone: 'blue' }] : [],
    date: fdate(row.createdTime),
    lines: [
      ['考试类型：', row.paperType],
      ['考试时间：', `${fdate(row.validityTimeStart)}-${fdate(row.validityTimeEnd)}`],
      ...(begin ? [['开始时间：', begin] as [string, string]] : []),
    ],
    actions: [{ text: '去答题', ...(isOpen && { opens, refusal }) }],
  }
}

/** Both buttons open the page, where the user decides. */
export const process = (row: Step): TodoCard => ({
  title: row.vars.type,
  tags: row.statusText ? [{ text: row.statusText, tone: 'red' }] : [],
  date: fdate(row.vars.CURRENT_CREATETIME),
  lines: [
    ['申请人: ', row.preTaskAssignee],
    ['提报时间: ', row.vars.CURRENT_CREATETIME],
  ],
  brief: [row.preTaskAssignee, ''],
  opens: {
    page: `vpageB${row.vars.businessForm}`,
    query: {
      processInstanceId: row.processInstanceId,
      taskId: row.taskId,
      applyId: row.vars.applyId,
      sourceId: row.businessKey,
    },
  },
  actions: [{ text: '驳回' }, { text: '同意' }],
})

/**
 * The keys have to be the `localType` values, since `cardOf` calls whatever it finds under the
 * tag. Its cast is needed because the compiler cannot tie the chosen builder to the type of the
 * same row.
 */
const cards = {
  process,
  dailyTask,
  problemSolve: problemCard,
  device,
  assess,
  handover,
  study,
  studymyIssued: study,
  exam,
}

/** Undefined if the role does not see this to-do. */
export const cardOf = (todo: Todo, viewer: Viewer) =>
  (cards[todo.localType] as (todo: Todo, viewer: Viewer) => TodoCard | undefined)(todo, viewer)
