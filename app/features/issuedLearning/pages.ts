import { Role } from '../../../contract/core/roles'
import type { PageRecord } from '../../platform/pages'
import { inTrees } from '../../platform/tree'

export const pages: PageRecord[] = [
  ...inTrees('vpageC/deliveryPerson', { title: '', ownBar: true }),

  ...inTrees('vpageD/myStudy/index', { title: '我的学习', ownBar: true }),
  ...inTrees('vpageD/myStudy/deliveryPerson', { title: '学习记录', ownBar: true }),

  ...inTrees('vpageD/myStudy/issuedForMe/index', { title: '学习详情' }),

  ...inTrees('vpageD/myStudy/issuedForMe/skillDisclose/detail', { title: '学习详情' }),

  ...inTrees('vpageD/myStudy/issuedForMe/expertise/videoClassList', { title: '学习详情' }),
  ...inTrees('vpageD/myStudy/issuedForMe/expertise/articleClassList', { title: '学习详情' }),
  ...inTrees('vpageD/myStudy/issuedForMe/expertise/articleDetail', { title: '学习详情' }),
  ...inTrees('vpageD/myStudy/issuedForMe/expertise/videoDetail', { title: '学习详情' }),
  ...inTrees('vpageD/myStudy/issuedForMe/expertise/subVideoDetail', { title: '学习详情' }),
  ...inTrees('vpageD/myStudy/issuedForMe/expertise/subArticleDetail', { title: '学习详情' }),

  ...inTrees('vpageD/myStudy/issuedForMe/accidentCases/videoDetail', { title: '学习详情' }),
  ...inTrees('vpageD/myStudy/issuedForMe/accidentCases/articleDetail', { title: '学习详情' }),

  ...inTrees('vpageD/myStudy/issuedForMe/docLearning/detail', { title: '学习详情' }),

  ...inTrees('vpageD/myStudy/myIssued/index', { title: '学习详情' }, [Role.leader, Role.district]),

  ...inTrees('vpageD/myStudy/myIssued/skillDisclose/detail', { title: '学习详情', ownBar: true }, [
    Role.leader,
    Role.district,
  ]),

  ...inTrees('vpageD/myStudy/myIssued/expertise/videoClassList', { title: '学习详情' }, [Role.leader, Role.district]),
  ...inTrees('vpageD/myStudy/myIssued/expertise/videoDetail', { title: '学习详情', ownBar: true }, [
    Role.leader,
    Role.district,
  ]),
  ...inTrees('vpageD/myStudy/myIssued/expertise/subVideoDetail', { title: '学习详情', ownBar: true }, [
    Role.leader,
    Role.district,
  ]),
  ...inTrees('vpageD/myStudy/myIssued/expertise/articleDetail', { title: '', ownBar: true }, [
    Role.leader,
    Role.district,
  ]),
  ...inTrees('vpageD/myStudy/myIssued/expertise/subArticleDetail', { title: '', ownBar: true }, [
    Role.leader,
    Role.district,
  ]),
  ...inTrees('vpageD/myStudy/myIssued/expertise/articleClassList', { title: '学习详情' }, [Role.leader, Role.district]),

  ...inTrees('vpageD/myStudy/myIssued/accidentCases/articleDetail', { title: '', ownBar: true }, [
    Role.leader,
    Role.district,
  ]),
  ...inTrees('vpageD/myStudy/myIssued/accidentCases/videoDetail', { title: '', ownBar: true }, [
    Role.leader,
    Role.district,
  ]),

  ...inTrees('vpageD/myStudy/myIssued/docLearning/detail', { title: '', ownBar: true }, [Role.leader, Role.district]),
]
