import { sum } from '../../../contract/core/amounts'
import type { SubTask, TeamTask } from '../../../contract/tasks/endpoints'
import { push } from '../../platform/navigator'
import { customRow, newRow, rowOf, type Row } from './splitRows'
import { showStandard } from './standard'

/** A button that sends the rows. */
export interface Way {
  text: string
  path: '/SubTask/add' | '/SubTask/addFromApp'
  done: string
  /** The number of pages to close afterwards. */
  levels: number
  /** Offers to issue the next part while some of the task is left. */
  goesOn?: true
}
const save: Way = { text: '保存', path: '/SubTask/add', done: '保存成功', levels: 2 }
const issue: Way = { text: '下发', path: '/SubTask/addFromApp', done: '下发成功', levels: 2, goesOn: true }

type Query = Record<string, string>

export interface Split {
  /** The task that is split. */
  taskId: (query: Query, subTask?: SubTask) => string
  first: (task: TeamTask, query: Query, subTask?: SubTask) => Row
  /** How much of the task all rows together may take, in percent. */
  remaining: (task: TeamTask, subTask?: SubTask) => number
  showStandard?: (query: Query, subTask?: SubTask) => void
  /** New rows copy the sub-task as it was received. Otherwise they copy the first row as it stands. */
  copiesReceived?: true
  ways: Way[]
}

/** The forms that split a team's task. */
export const splits = {
  /** Issues a standard operation of the task. */
  standard: {
    taskId: ({ id = '' }) => id,
    first: (task, { standardId, standardName = '' }) => ({
      ...newRow(task),
      operationId: standardId,
      taskName: standardName,
      weight: String(task.weight),
    }),
    remaining: ({ weight }) => weight,
    showStandard: ({ standardId }) => push('/pagesC/vpagesB/task/standard/detail', { id: standardId }),
    ways: [save, issue],
  },
  /** Issues custom work. */
  custom: {
    taskId: ({ id = '' }) => id,
    first: customRow,
    remaining: ({ weight }) => weight,
    ways: [save, { ...issue, text: '下发任务' }],
  },
  /** Edits a sub-task that has not been issued. Parts of it can become new sub-tasks. */
  waiting: {
    taskId: (_, subTask) => subTask?.teamTaskId ?? '',
    first: (_, __, subTask) => ({ ...rowOf(subTask!), id: subTask!.id }),
    remaining: ({ weight }, subTask) => sum([weight, subTask?.weight]) || 100,
    showStandard: (_, subTask) => subTask && showStandard(subTask, { sourceId: subTask.id }),
    copiesReceived: true,
    ways: [{ text: '确定', path: '/SubTask/add', done: '编辑成功', levels: 1 }],
  },
} satisfies Record<string, Split>
