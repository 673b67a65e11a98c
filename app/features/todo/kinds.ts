import { Role } from '../../../contract/core/roles'
import { rectifiedKinds, type Rectified } from '../../../contract/issues/kinds'
import { Scope, type Todo } from './todos'

/** A choice of the kind menu, and the to-dos that it shows. */
export interface Kind {
  value: string
  label: string
  rows: Todo['localType'][]
}

const kind = (value: string, label: string, ...rows: Todo['localType'][]): Kind => ({ value, label, rows })
/** Districts have nothing to do about these by now, and are told so. */
const problem = (of: Rectified): Kind => kind(of, rectifiedKinds[of].title)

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
