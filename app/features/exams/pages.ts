/*
 * Lists the routes of the exam and daily question pages with their titles, bars and screens. Many
 * routes share a screen and differ in settings, which is how one component serves several roles.
 * inTrees makes the records of a page for the given roles, and examPages builds on it to add
 * isOwnCopy for members and leaders but not for districts. It replaces the settings of the record
 * as a whole, so any others passed to it would reach the districts alone. Routes whose bar or
 * settings differ between roles are written out singly.
 */
import { Role } from '../../../contract/core/roles'
import type { PageRecord } from '../../platform/pages'
import { inTrees } from '../../platform/tree'

/**
 * These loaders are functions, so a screen's module is imported when its loader is called and not
 * when this list is built.
 */
const column = () => import('./ExamColumn.vue')
/**
 * The foreman route explains points and has its own bar, while the person route reloads on show.
 * There is no group route for this screen here.
 */
const daily = () => import('./daily/DailyPage.vue')
/**
 * Mistakes and answer records share this list, and onlyWrong sets the mistakes apart. The answer
 * record is entered once for each role because only the members' one sets explainsPoints.
 */
const answers = () => import('./daily/AnswerList.vue')
const detail = () => import('./daily/AnswerDetail.vue')

/** All roles use the districts' exam pages. The others have copies of their own, which are older. */
const examPages = (page: string, record: Omit<PageRecord, 'path'>): PageRecord[] => [
  ...inTrees(page, record, [Role.district]),
  ...inTrees(page, { ...record, settings: { isOwnCopy: true } }, [Role.member, Role.leader]),
]

// Of the learning trees, `foreman` is the members', `person` the team leaders' and `group` the districts'.
export const pages: PageRecord[] = [
  ...inTrees('vpageA/perDay/questionDay', { title: '每日一题', screen: () => import('./older/QuestionOfDay.vue') }, [
    Role.member,
    Role.leader,
  ]),
  { path: '/pagesB/vpageA/perDay/questionDay', title: '每日一题', screen: () => import('./older/SampleQuestion.vue') },
  ...inTrees('vpageA/perDay/correction', { title: '本题纠错', screen: () => import('./older/Correction.vue') }, [
    Role.member,
    Role.leader,
  ]),
  {
    path: '/pagesB/vpageA/perDay/correction',
    title: '本题纠错',
    // The same screen and title as for members and leaders above; apart from the path, isSample is
    // what sets this record apart.
    screen: () => import('./older/Correction.vue'),
    settings: { isSample: true },
  },

  {
    path: '/pagesD/qualityImprovement/foreman/exam/index',
    title: '考试专栏',
    barColor: '#598afd',
    screen: column,
    settings: { isOwnCopy: true },
  },
  {
    path: '/pagesD/qualityImprovement/person/exam/index',
    title: '考试专栏',
    barColor: '#598afd',
    barText: 'white',
    screen: column,
    settings: { isOwnCopy: true },
  },
  {
    path: '/pagesD/qualityImprovement/group/exam/index',
    title: '考试专栏',
    ownBar: true,
    barColor: '#598afd',
    barText: 'white',
    screen: column,
  },
  ...inTrees('learning/exam/history', {
    title: '答题记录',
    barColor: '#fff',
    // History and result go straight through inTrees, so unlike answering and review they get no
    // isOwnCopy for any role.
    screen: () => import('./ExamHistory.vue'),
  }),
  ...examPages('learning/exam/examing', { title: '开始答题', ownBar: true, screen: () => import('./Answering.vue') }),
  ...inTrees('learning/exam/result', {
    title: '答题结果',
    ownBar: true,
    screen: () => import('./ExamOutcome.vue'),
  }),
  ...examPages('learning/exam/answer', { title: '试题解析', ownBar: true, screen: () => import('./Review.vue') }),

  {
    path: '/pagesD/qualityImprovement/foreman/dailyQuestion/index',
    title: '每日一题',
    ownBar: true,
    barColor: '#fff',
    screen: daily,
    settings: { hasOwnBar: true, explainsPoints: true },
  },
  {
    path: '/pagesD/qualityImprovement/person/dailyQuestion/index',
    title: '每日一题',
    barColor: '#598afd',
    barText: 'white',
    screen: daily,
    settings: { reloadOnShow: true },
  },
  ...inTrees(
    'learning/dailyQuestion/answerView',
    { title: '收藏详情', ownBar: true, barColor: '#fff', screen: () => import('./daily/CollectedQuestion.vue') },
    [Role.member, Role.leader],
  ),
  ...inTrees(
    'learning/dailyQuestion/myMistake',
    { title: '我的错题', barColor: '#fff', screen: answers, settings: { onlyWrong: true, explainsPoints: true } },
    [Role.member, Role.leader],
  ),
  ...inTrees(
    'learning/dailyQuestion/collection',
    { title: '我的收藏', barColor: '#fff', screen: () => import('./daily/Collection.vue') },
    [Role.member, Role.leader],
  ),
  ...inTrees(
    'learning/dailyQuestion/answerRecord',
    { title: '答题记录', barColor: '#fff', screen: answers, settings: { explainsPoints: true } },
    [Role.member],
  ),
  ...inTrees('learning/dailyQuestion/answerRecord', { title: '答题记录', barColor: '#fff', screen: answers }, [
    Role.leader,
  ]),
  {
    path: '/pagesD/qualityImprovement/foreman/dailyQuestion/answerDetail',
    title: '答案解析',
    ownBar: true,
    screen: detail,
    settings: { hasOwnBar: true },
  },
  {
    path: '/pagesD/qualityImprovement/person/dailyQuestion/answerDetail',
    title: '答案解析',
    barColor: '#598afd',
    barText: 'white',
    screen: detail,
  },
]
