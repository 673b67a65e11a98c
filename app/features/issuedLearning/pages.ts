import type { PageRecord } from '../../platform/pages'

export const pages: PageRecord[] = [
  { path: '/pagesA/vpageC/deliveryPerson', title: '', ownBar: true },
  { path: '/pagesC/vpagesC/deliveryPerson', title: '', ownBar: true },
  { path: '/pagesB/vpageC/deliveryPerson', title: '', ownBar: true },

  { path: '/pagesA/vpageD/myStudy/index', title: '我的学习', ownBar: true },
  { path: '/pagesC/vpagesD/myStudy/index', title: '我的学习', ownBar: true },
  { path: '/pagesB/vpageD/myStudy/index', title: '我的学习', ownBar: true },
  { path: '/pagesA/vpageD/myStudy/deliveryPerson', title: '学习记录', ownBar: true },
  { path: '/pagesC/vpagesD/myStudy/deliveryPerson', title: '学习记录', ownBar: true },
  { path: '/pagesB/vpageD/myStudy/deliveryPerson', title: '学习记录', ownBar: true },

  { path: '/pagesA/vpageD/myStudy/issuedForMe/index', title: '学习详情' },
  { path: '/pagesC/vpagesD/myStudy/issuedForMe/index', title: '学习详情' },
  { path: '/pagesB/vpageD/myStudy/issuedForMe/index', title: '学习详情' },

  { path: '/pagesA/vpageD/myStudy/issuedForMe/skillDisclose/detail', title: '学习详情' },
  { path: '/pagesC/vpagesD/myStudy/issuedForMe/skillDisclose/detail', title: '学习详情' },
  { path: '/pagesB/vpageD/myStudy/issuedForMe/skillDisclose/detail', title: '学习详情' },

  { path: '/pagesA/vpageD/myStudy/issuedForMe/expertise/videoClassList', title: '学习详情' },
  { path: '/pagesC/vpagesD/myStudy/issuedForMe/expertise/videoClassList', title: '学习详情' },
  { path: '/pagesB/vpageD/myStudy/issuedForMe/expertise/videoClassList', title: '学习详情' },
  { path: '/pagesA/vpageD/myStudy/issuedForMe/expertise/articleClassList', title: '学习详情' },
  { path: '/pagesC/vpagesD/myStudy/issuedForMe/expertise/articleClassList', title: '学习详情' },
  { path: '/pagesB/vpageD/myStudy/issuedForMe/expertise/articleClassList', title: '学习详情' },
  { path: '/pagesA/vpageD/myStudy/issuedForMe/expertise/articleDetail', title: '学习详情' },
  { path: '/pagesC/vpagesD/myStudy/issuedForMe/expertise/articleDetail', title: '学习详情' },
  { path: '/pagesB/vpageD/myStudy/issuedForMe/expertise/articleDetail', title: '学习详情' },
  { path: '/pagesA/vpageD/myStudy/issuedForMe/expertise/videoDetail', title: '学习详情' },
  { path: '/pagesC/vpagesD/myStudy/issuedForMe/expertise/videoDetail', title: '学习详情' },
  { path: '/pagesB/vpageD/myStudy/issuedForMe/expertise/videoDetail', title: '学习详情' },
  { path: '/pagesA/vpageD/myStudy/issuedForMe/expertise/subVideoDetail', title: '学习详情' },
  { path: '/pagesC/vpagesD/myStudy/issuedForMe/expertise/subVideoDetail', title: '学习详情' },
  { path: '/pagesB/vpageD/myStudy/issuedForMe/expertise/subVideoDetail', title: '学习详情' },
  { path: '/pagesA/vpageD/myStudy/issuedForMe/expertise/subArticleDetail', title: '学习详情' },
  { path: '/pagesC/vpagesD/myStudy/issuedForMe/expertise/subArticleDetail', title: '学习详情' },
  { path: '/pagesB/vpageD/myStudy/issuedForMe/expertise/subArticleDetail', title: '学习详情' },

  { path: '/pagesA/vpageD/myStudy/issuedForMe/accidentCases/videoDetail', title: '学习详情' },
  { path: '/pagesC/vpagesD/myStudy/issuedForMe/accidentCases/videoDetail', title: '学习详情' },
  { path: '/pagesB/vpageD/myStudy/issuedForMe/accidentCases/videoDetail', title: '学习详情' },
  { path: '/pagesA/vpageD/myStudy/issuedForMe/accidentCases/articleDetail', title: '学习详情' },
  { path: '/pagesC/vpagesD/myStudy/issuedForMe/accidentCases/articleDetail', title: '学习详情' },
  { path: '/pagesB/vpageD/myStudy/issuedForMe/accidentCases/articleDetail', title: '学习详情' },

  { path: '/pagesA/vpageD/myStudy/issuedForMe/docLearning/detail', title: '学习详情' },
  { path: '/pagesC/vpagesD/myStudy/issuedForMe/docLearning/detail', title: '学习详情' },
  { path: '/pagesB/vpageD/myStudy/issuedForMe/docLearning/detail', title: '学习详情' },

  { path: '/pagesC/vpagesD/myStudy/myIssued/index', title: '学习详情' },
  { path: '/pagesB/vpageD/myStudy/myIssued/index', title: '学习详情' },

  { path: '/pagesC/vpagesD/myStudy/myIssued/skillDisclose/detail', title: '学习详情', ownBar: true },
  { path: '/pagesB/vpageD/myStudy/myIssued/skillDisclose/detail', title: '学习详情', ownBar: true },

  { path: '/pagesC/vpagesD/myStudy/myIssued/expertise/videoClassList', title: '学习详情' },
  { path: '/pagesB/vpageD/myStudy/myIssued/expertise/videoClassList', title: '学习详情' },
  { path: '/pagesC/vpagesD/myStudy/myIssued/expertise/videoDetail', title: '学习详情', ownBar: true },
  { path: '/pagesB/vpageD/myStudy/myIssued/expertise/videoDetail', title: '学习详情', ownBar: true },
  { path: '/pagesC/vpagesD/myStudy/myIssued/expertise/subVideoDetail', title: '学习详情', ownBar: true },
  { path: '/pagesB/vpageD/myStudy/myIssued/expertise/subVideoDetail', title: '学习详情', ownBar: true },
  { path: '/pagesC/vpagesD/myStudy/myIssued/expertise/articleDetail', title: '', ownBar: true },
  { path: '/pagesB/vpageD/myStudy/myIssued/expertise/articleDetail', title: '', ownBar: true },
  { path: '/pagesC/vpagesD/myStudy/myIssued/expertise/subArticleDetail', title: '', ownBar: true },
  { path: '/pagesB/vpageD/myStudy/myIssued/expertise/subArticleDetail', title: '', ownBar: true },
  { path: '/pagesC/vpagesD/myStudy/myIssued/expertise/articleClassList', title: '学习详情' },
  { path: '/pagesB/vpageD/myStudy/myIssued/expertise/articleClassList', title: '学习详情' },

  { path: '/pagesC/vpagesD/myStudy/myIssued/accidentCases/articleDetail', title: '', ownBar: true },
  { path: '/pagesB/vpageD/myStudy/myIssued/accidentCases/articleDetail', title: '', ownBar: true },
  { path: '/pagesC/vpagesD/myStudy/myIssued/accidentCases/videoDetail', title: '', ownBar: true },
  { path: '/pagesB/vpageD/myStudy/myIssued/accidentCases/videoDetail', title: '', ownBar: true },

  { path: '/pagesC/vpagesD/myStudy/myIssued/docLearning/detail', title: '', ownBar: true },
  { path: '/pagesB/vpageD/myStudy/myIssued/docLearning/detail', title: '', ownBar: true },
]
