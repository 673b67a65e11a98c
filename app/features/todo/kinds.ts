import { Role } from '../../../contract/core/roles'
import { Scope, type Todo } from './todos'

/** A choice of the kind menu: the to-dos it shows (`rows`), or the types of problems it counts (`problems`). */
export interface Kind { value: string, label: string, rows: Todo['localType'][], problems?: number[] }

const kind = (value: string, label: string, ...rows: Todo['localType'][]): Kind => ({ value, label, rows })
const problem = (label: string, ...problems: number[]): Kind => ({ value: String(problems), label, rows: [], problems })

const study = kind('study', '学习', 'study', 'studymyIssued', 'exam')
const assess = kind('assess', '考核', 'assess')
const common = [kind('dailyTask', '任务', 'dailyTask'), kind('problemSolve', '问题整改', 'problemSolve'), kind('device', '设备', 'device')]
const handover = kind('handover', '交接班', 'handover')

const kinds: Record<Role, Kind[]> = {
  [Role.leader]: [...common, assess, handover, study],
  [Role.member]: [...common, handover, study],
  [Role.district]: [problem('质量登记', 3, 4, 5), problem('隐患登记', 0, 1, 2), problem('标准化登记', 6, 7, 8), problem('其他登记', 9, 10, 11), study],
}

/** There is no list of finished learning, and members do not issue any. */
const hasStudy = (role: Role, scope: Scope) => scope === Scope.waiting || (scope === Scope.started && role !== Role.member)

export const kindsOf = (role: Role, scope: Scope = Scope.waiting) =>
  kinds[role].filter(kind => kind !== study || hasStudy(role, scope))
