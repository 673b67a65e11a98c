import { Role } from '../../../contract/core/roles'
import type { PageRecord } from '../../platform/pages'
import { inTrees } from '../../platform/tree'

// Of the learning trees, `foreman` is the members', `person` the team leaders' and `group` the districts'.
export const pages: PageRecord[] = [
  ...inTrees('vpageA/perDay/questionDay', { title: '每日一题' }),
  ...inTrees('vpageA/perDay/correction', { title: '本题纠错' }),

  { path: '/pagesD/qualityImprovement/foreman/exam/index', title: '考试专栏', barColor: '#598afd' },
  { path: '/pagesD/qualityImprovement/person/exam/index', title: '考试专栏', barColor: '#598afd', barText: 'white' },
  {
    path: '/pagesD/qualityImprovement/group/exam/index',
    title: '考试专栏',
    ownBar: true,
    barColor: '#598afd',
    barText: 'white',
  },
  ...inTrees('learning/exam/history', { title: '答题记录', barColor: '#fff' }),
  ...inTrees('learning/exam/examing', { title: '开始答题', ownBar: true }),
  ...inTrees('learning/exam/result', { title: '答题结果', ownBar: true }),
  ...inTrees('learning/exam/answer', { title: '试题解析', ownBar: true }),

  { path: '/pagesD/qualityImprovement/foreman/dailyQuestion/index', title: '每日一题', ownBar: true, barColor: '#fff' },
  {
    path: '/pagesD/qualityImprovement/person/dailyQuestion/index',
    title: '每日一题',
    barColor: '#598afd',
    barText: 'white',
  },
  ...inTrees('learning/dailyQuestion/answerView', { title: '收藏详情', ownBar: true, barColor: '#fff' }, [
    Role.member,
    Role.leader,
  ]),
  ...inTrees('learning/dailyQuestion/myMistake', { title: '我的错题', barColor: '#fff' }, [Role.member, Role.leader]),
  ...inTrees('learning/dailyQuestion/collection', { title: '我的收藏', barColor: '#fff' }, [Role.member, Role.leader]),
  ...inTrees('learning/dailyQuestion/answerRecord', { title: '答题记录', barColor: '#fff' }, [
    Role.member,
    Role.leader,
  ]),
  { path: '/pagesD/qualityImprovement/foreman/dailyQuestion/answerDetail', title: '答案解析', ownBar: true },
  {
    path: '/pagesD/qualityImprovement/person/dailyQuestion/answerDetail',
    title: '答案解析',
    barColor: '#598afd',
    barText: 'white',
  },
]
