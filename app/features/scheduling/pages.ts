import { Role } from '../../../contract/core/roles'
import type { PageRecord } from '../../platform/pages'
import { inTrees } from '../../platform/tree'

export const pages: PageRecord[] = [
  { path: '/pagesA/vpageA/personSchedu/index', title: '排班', ownBar: true },
  ...inTrees('vpageA/personSchedu/index', { title: '排班' }, [Role.leader, Role.district]),
  { path: '/pagesA/vpageA/personSchedu/selectPerson', title: '人员选择' },
  ...inTrees('vpageA/personSchedu/selectPersonAll', { title: '', ownBar: true }),
  ...inTrees('vpageA/personSchedu/toSchedule', { title: '', ownBar: true }),
  ...inTrees('vpageA/personSchedu/scheduInfo', { title: '排班记录', ownBar: true }, [Role.leader, Role.district]),
  ...inTrees('vpageA/personSchedu/createSchedule', { title: '新增排班' }, [Role.leader, Role.district]),
  ...inTrees('vpageA/personSchedu/editSchedule', { title: '修改排班' }, [Role.leader, Role.district]),
  ...inTrees('vpageA/personSchedu/toEditSchedule', { title: '', ownBar: true }, [Role.leader, Role.district]),

  ...inTrees('vpageD/scheduling/myScheduling', { title: '我的排班' }, [Role.member, Role.leader]),
]
