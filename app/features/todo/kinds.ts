import { Role } from '../../../contract/core/roles'
import { kindOfTask, rectifiedKinds, type Rectified } from '../../../contract/issues/kinds'
import { Scope, type Todo } from './todos'

/** A choice of the kind menu, and the to-dos that it shows. */
export interface Kind {
  value: string
  label: string
  rows: Todo['localType'][]
  /** Only issues of this kind: districts see what they have reported. */
  issue?: Rectified
}

const kind = (value: string, label: string, ...rows: Todo['localType'][]): Kind => ({ value, label, rows })
const problem = (issue: Rectified): Kind => ({ ...kind(issue, rectifiedKinds[issue].title, 'problemSolve'), issue })

export const isOf = ({ rows, issue }: Kind, todo: Todo): boolean =>
  rows.includes(todo.localType) &&
  (!issue || (todo.localType === 'problemSolve' && kindOfTask(todo.taskType) === issue))

const study = kind('study', '学习', 'study', 'studymyIssued', 'exam')
const assess = kind('assess', '考核', 'assess')
const common = [
  kind('dailyTask', '任务', 'dailyTask'),
  kind('problemSolve', '问题整改', 'problemSolve'),
  kind('device', '设备', 'device'),
]
const handover = kind('handover', '交接班', 'handover')

const kinds: Record<Role, Kind[]> = {
  [Role.leader]: [...common, assess, handover, study],
  [Role.member]: [...common, handover, study],
  [Role.district]: [problem('quality'), problem('hidden'), problem('standard'), problem('else'), study],
}

/** There is no list of finished learning, and members do not issue any. */
const hasStudy = (role: Role, scope: Scope) =>
  scope === Scope.waiting || (scope === Scope.started && role !== Role.member)

export const kindsOf = (role: Role, scope: Scope = Scope.waiting) =>
  kinds[role].filter(kind => kind !== study || hasStudy(role, scope))
