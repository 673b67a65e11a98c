import { Role } from '../../../contract/core/roles'
import type { PageRecord } from '../../platform/pages'
import { inTrees } from '../../platform/tree'

export const pages: PageRecord[] = [
  ...inTrees('vpageA/changeShifts/index', { title: '交接班', button: { text: '历史记录' } }, [
    Role.member,
    Role.leader,
  ]),
  { path: '/pagesB/vpageA/changeShifts/index', title: '交接班' },
  ...inTrees('vpageA/changeShifts/taskContent', { title: '任务内容' }),
  ...inTrees('vpageA/changeShifts/taskContentdetails', { title: '任务内容' }, [Role.member, Role.leader]),
  ...inTrees('vpageA/changeShifts/indexChoose', { title: '工器具选择' }),
  ...inTrees('vpageA/changeShifts/addTools', { title: '新增工器具' }),
  ...inTrees('vpageA/changeShifts/details', { title: '', ownBar: true }, [Role.member, Role.leader]),
  ...inTrees('vpageA/changeShifts/viewdetails', { title: '详情' }, [Role.member, Role.leader]),

  ...inTrees('vpageB/task/handover/detail', { title: '详情' }),
  ...inTrees('vpageB/task/handover/taskProcess', { title: '任务内容' }),
]
