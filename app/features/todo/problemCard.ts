/*
 * Builds the card of an issue. The task type yields the kind of issue and the stage of its
 * handling; together they select title, labels and page, while role and worker decide on
 * visibility and the button. Codes are translated with the viewer's dictionaries.
 */
import { InspectStatus } from '../../../contract/core/recordModel'
import { Role } from '../../../contract/core/roles'
import {
  IssueTaskStatus,
  kindOfTask,
  rectifiedKinds,
  Stage,
  stageOfTask,
  type Rectified,
  type RectifiedKind,
} from '../../../contract/issues/kinds'
import { fdate, fdict } from '../../core/filters'
import type { TodoCard, Viewer } from './cards'
import type { Todo } from './todos'

type Problem = Extract<Todo, { localType: 'problemSolve' }>

/** What a card is headed, stage by stage. */
const titles: Record<Rectified, Record<Stage, string>> = {
  hidden: ['隐患问题下发', '隐患整改结果提交', '隐患外部整改结果提交'],
  quality: ['质量问题下发', '质量问题结果提交', '质量问题外部结果提交'],
  standard: ['标准化问题下发', '标准化问题结果提交', '标准化问题外部结果提交'],
  else: ['其它问题下发', '其他问题结果提交', '其它问题外部结果提交'],
}

export function problemCard(row: Problem, viewer: Viewer): TodoCard | undefined {
  const { role, userId, dict } = viewer
  const kind = kindOfTask(row.taskType)
  const stage = stageOfTask(row.taskType)
  const isAssignment = stage === Stage.assign
  // A task type without a known kind has no card. Members do not see assignments, so an assignment
  // for the same worker shows up only in other roles.
  if (!kind || (role === Role.member && isAssignment)) return

  const { typeLabel, descriptionLabel }: RectifiedKind = rectifiedKinds[kind]
  // A district's user looks at what has become of his reports, and acts on none of them.
  const isReported = role === Role.district
  // The button needs an open task and the viewer as its worker; ids are compared as text.
  const isMine = !isReported && row.status === IssueTaskStatus.open && String(row.workerId) === userId
  // The rejection tag goes away once the task is no longer open, even if the issue still has that
  // state.
  const isRefused = row.status === IssueTaskStatus.open && row.problemStatus === InspectStatus.Reject.value
  const urgency = fdict(row.urgencyDegree, dict.urgencyDegree)
  const reporter: [string, string] = ['提报人员：', row.submitterName]
  const level: [string, string] = ['检查级别：', fdict(row.checkLevel, dict.checkLevel)]
  // The stage is the index into the titles, so their order has to follow `Stage`. Two wordings
  // depart from the table: a member with task type 5 reads 质量外部结果提交 instead of 质量问题外部结果提交. The
  // path is put together from the kind: `hidden` at the assign stage opens
  // `hiddenProblem/hiddenAssign`. A district always passes status 1 and no worker.
  return {
    title:
      role !== Role.leader && kind === 'quality' && stage === Stage.outsideResult
        ? '质量外部结果提交'
        : titles[kind][stage],
    ...(role === Role.leader && kind === 'else' && stage === Stage.result && { briefTitle: '其它问题结果提交' }),
    tags: [
      ...(urgency ? [{ text: urgency, tone: 'red' as const }] : []),
      ...(isRefused ? [{ text: '驳回', tone: 'red' as const }] : []),
    ],
    date: fdate(row.createdTime),
    lines: [
      ...(typeLabel
        ? [
            [`${typeLabel}：`, fdict(row.type, kind === 'hidden' ? dict.hiddenDangerType : dict.qualityType)] as [
              string,
              string,
            ],
          ]
        : []),
      ...(kind === 'hidden' ? [reporter, level] : [level, reporter]),
      [kind === 'quality' ? '质量问题描述：' : `${descriptionLabel}：`, row.description],
    ],
    brief: [row.submitterName, row.description],
    opens: {
      page: `vpageB/task/${kind}Problem/${kind}${isAssignment ? 'Assign' : 'Problem'}`,
      query: {
        problemId: row.problemId,
        taskId: row.id,
        ...(isReported ? { status: 1 } : { status: row.status, workerId: row.workerId }),
      },
    },
    actions: isMine ? [{ text: isAssignment ? '去分配' : '去处理' }] : [],
  }
}
