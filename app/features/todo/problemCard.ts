import { Role } from '../../../contract/core/roles'
import { fdate, fdict } from '../../core/filters'
import type { TodoCard, Viewer } from './cards'
import type { Todo } from './todos'

type Problem = Extract<Todo, { localType: 'problemSolve' }>

/** For each kind of issue the titles of its three steps: assigning, solving it inside the enterprise, solving it outside. */
const kinds = [
  { page: 'hiddenProblem/hidden', labels: ['隐患问题下发', '隐患整改结果提交', '隐患外部整改结果提交'], type: { label: '隐患类型：', dict: 'hiddenDangerType' }, description: '隐患描述：' },
  { page: 'qualityProblem/quality', labels: ['质量问题下发', '质量问题结果提交', '质量问题外部结果提交'], type: { label: '问题类型：', dict: 'qualityType' }, description: '质量问题描述：' },
  { page: 'standardProblem/standard', labels: ['标准化问题下发', '标准化问题结果提交', '标准化问题外部结果提交'], description: '问题描述：' },
  { page: 'elseProblem/else', labels: ['其它问题下发', '其他问题结果提交', '其它问题外部结果提交'], description: '问题描述：' },
]

const ASSIGNMENT = 0

export function problemCard(row: Problem, viewer: Viewer): TodoCard | undefined {
  const { role, userId, dict } = viewer
  const kind = kinds[Math.floor(row.taskType / 3)]
  const step = row.taskType % 3
  if (!kind || (role === Role.member && step === ASSIGNMENT)) return

  const query = { problemId: row.problemId, taskId: row.id, status: row.status, workerId: row.workerId }
  const urgency = fdict(row.urgencyDegree, dict.urgencyDegree)
  const reporter: [string, string] = ['提报人员：', row.submitterName]
  const level: [string, string] = ['检查级别：', fdict(row.checkLevel, dict.checkLevel)]
  const isMine = row.status === 0 && String(row.workerId) === userId
  return {
    title: role !== Role.leader && row.taskType === 5 ? '质量外部结果提交' : kind.labels[step]!,
    tags: urgency ? [{ text: urgency, tone: 'red' }] : [],
    date: fdate(row.createdTime),
    lines: [
      ...kind.type ? [[kind.type.label, fdict(row.type, dict[kind.type.dict])] as [string, string]] : [],
      ...kind === kinds[0] ? [reporter, level] : [level, reporter],
      [kind.description, row.description],
    ],
    brief: [row.submitterName, row.description],
    opens: { page: `vpageB/task/${kind.page}${step === ASSIGNMENT ? 'Assign' : 'Problem'}`, query },
    actions: isMine ? [{ text: step === ASSIGNMENT ? '去分配' : '去处理' }] : [],
  }
}
