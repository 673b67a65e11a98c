import { Role } from '../../../contract/core/roles'
import type { PageRecord } from '../../platform/pages'
import { inTrees } from '../../platform/tree'

export const pages: PageRecord[] = [
  { path: '/pages/study/index', title: '学习', ownBar: true },
  ...inTrees('vpage/study/index', { title: '学习', ownBar: true }),

  ...inTrees('vpageC/skillDisclose/detail', { title: '详情' }),

  ...inTrees('vpageC/docLearning/detail', { title: '详情' }),

  ...inTrees('vpageC/accidentCases/videoDetail', { title: '详情' }),
  ...inTrees('vpageC/accidentCases/articleDetail', { title: '详情' }),

  ...inTrees('vpageC/expertise/videoList', { title: '' }),
  ...inTrees('vpageC/expertise/videoDetail', { title: '详情' }),
  ...inTrees('vpageC/expertise/subVideoDetail', { title: '详情' }),
  ...inTrees('vpageC/expertise/videoClassList', { title: '详情' }),
  ...inTrees('vpageC/expertise/articleList', { title: '' }),
  ...inTrees('vpageC/expertise/articleClassList', { title: '' }),
  ...inTrees('vpageC/expertise/articleDetail', { title: '详情' }),
  ...inTrees('vpageC/expertise/subArticleDetail', { title: '详情' }, [Role.member, Role.district]),

  ...inTrees('vpageC/search', { title: '', ownBar: true }),
]
