// @vitest-environment happy-dom
import { beforeAll } from 'vitest'
import { Role } from '../../../contract/core/roles'
import { showAll } from '../../../tests/screens'
import { startVisits } from '../../../tests/visits'
import { reply } from '../../../tests/wholeApp'

// Sets up the visits first and then gives the shared `reply` its data. This runs before the
// screens are shown, whereas the table below is built while the file loads, so nothing in the
// table may depend on what is set here. The object is changed in place, not replaced, because the
// helpers import the same one.
beforeAll(() => {
  startVisits()
  // Both months add up to 5, as 2 + 3 and 1 + 4, so only the split between the two numbers tells
  // them apart on a chart.
  const months = { '1月': { learedNum: 2, autonomicNum: 3 }, '2月': { learedNum: 1, autonomicNum: 4 } }
  // One object answers several questions at once: head counts keyed by `orgId`, a total and the
  // months. The keys a and b agree with the people below, two in the first team and one in the
  // second. 'own team' is set to 4 although only one of the people belongs to it, so an average is
  // taken over more heads than are listed: 600 minutes make 600 / 4 = 150.
  reply.data = { a: 2, b: 1, 'own team': 4, totalIssued: 9, months }
})

/**
 * Short names for the first column of the table. The role matters there because the same page can
 * ask a different path for each role, and an answer laid under the wrong path would change
 * nothing.
 */
const { member, leader, district } = Role

/**
 * Four people who cover the shapes a team can have. 甲 stands directly in 一队 and has no smaller
 * team, 乙 and 丙 share one below it, and 丁 is alone in another unit. The full names are parted by
 * commas and the short ones by hyphens, while `orgName` is the last part only. Keep the three in
 * step when somebody is added, and let people of one team share an `orgId`, or the lists and the
 * head counts no longer agree. The job numbers differ, so that a tap such as 'A1' finds one
 * person.
 */
const people = [
  { name: '甲', jobNumber: 'A1', orgId: 'own team', orgNames: '一队', orgShortNames: '一队', orgName: '一队' },
  { name: '乙', jobNumber: 'A2', orgId: 'a', orgNames: '一队,早班', orgShortNames: '一队-早班', orgName: '早班' },
  { name: '丙', jobNumber: 'A3', orgId: 'a', orgNames: '一队,早班', orgShortNames: '一队-早班', orgName: '早班' },
  { name: '丁', jobNumber: 'A4', orgId: 'b', orgNames: '二队,夜班', orgShortNames: '二队-夜班', orgName: '夜班' },
]
/**
 * For the page that chooses learners. In its third row 选择早班 takes 乙 and 丙, then 乙- drops the one
 * and 甲- adds somebody from outside that team, which leaves a team that is only partly chosen.
 */
const staff = { '/User/findAllByOrgId': people }
/**
 * The same people under the path that the delivery pages ask, so both kinds of list are tried with
 * the same teams.
 */
const users = { '/User/query': people }

// Each row gives the role, the end of the page's path with its query, the answers that differ from
// the usual ones, and the taps to make in order. An object stands for one record, an array for
// several, and an empty array for a list without entries; `{}` changes nothing. Order counts in
// the taps: the second 全选 takes back the first, so the teams after it start from nobody. Deadlines
// in 2999 keep a record open on whatever day the tests run, while an empty `endTime` tries a
// record without one.
showAll([
  [district, 'learning/selectEmployee', staff, ['全选']],
  [district, 'learning/selectEmployee', staff, ['全选', '全选', '选择早班', '二队', '选择夜班']],
  [district, 'learning/selectEmployee', staff, ['选择早班', '乙-', '甲-', '一队']],
  [leader, 'learning/selectEmployee', staff, ['全选', '重置']],
  [district, 'vpageC/deliveryPerson', users, ['选择早班', '选择夜班']],
  [district, 'vpageC/deliveryPerson', users, ['全选', '选择早班', 'A1', '展开夜班']],
  [member, 'vpageC/deliveryPerson', users, ['全选', '取消全选', 'A2']],
  [member, 'learning/courseManagement', { '/LearningDistribution/page': { userNum: 5, userLearnedNum: 2 } }, []],
  [
    member,
    'learning/courseManagement',
    { '/LearningDistribution/page': { userNum: 5, userLearnedNum: 5, endTime: '' } },
    ['已过期'],
  ],
  [
    leader,
    'learning/courseManagement',
    { '/LearningDistribution/myIssuedPage': [{ isPackage: 1 }, { isPackage: 0, userNum: 5, userLearnedNum: 2 }] },
    [],
  ],
  [
    leader,
    'learning/courseManagementDetails',
    {
      '/LearningDistribution/myIssuedList': { userNum: 5, userLearnedNum: 2, endTime: '2999-01-01 00:00:00' },
      '/ReUserLearning/unLearnPage': [
        { name: '甲', teamName: '早班' },
        { name: '乙', teamName: '夜班' },
      ],
    },
    ['本节课未学名单', '夜班'],
  ],
  [
    district,
    'learning/courseManagementDetails',
    { '/ReUserLearning/learnedPage': [{ name: '甲' }, { name: '乙' }, { name: '丙' }] },
    ['本节课已学名单'],
  ],
  [leader, 'learning/courseManagepackageList?tabType=2', {}, []],
  [leader, 'learning/courseManagepackageList', {}, []],
  [leader, 'learning/Issued', {}, []],
  [leader, 'learning/issuedList', { '/LearningDistribution/pageByKnowledgeBaseId': { unames: '甲,乙' } }, []],
  [member, 'learning/exam/index', { '/ExaminationPaper/queryUserPaperPage': { finish: 0 } }, []],
  [
    district,
    'learning/exam/index',
    {
      '/ExaminationPaper/queryUserPaperPage': [
        { finish: 1, validityTimeEnd: '2999-01-01 00:00:00' },
        { finish: 0 },
        { finish: 1 },
      ],
    },
    [],
  ],
  [leader, 'learning/exam/history', {}, []],
  [
    leader,
    'learning/exam/result?resultItem={"score":80,"time":"05:00","rightNumber":4,"totalNumber":5,"repeatAnswer":1}',
    {},
    [],
  ],
  [
    member,
    'learning/exam/answer?fraction=20',
    {
      '/ExaminationUserPaperQuestions/findUserPaperQuestionsList': {
        type: 0,
        questionoption: '[{"key":"a","value":"甲"},{"key":"b","value":"乙"}]',
        rightanswer: '[{"key":"a","value":"甲"}]',
        userAnswer: '[{"key":"b","value":"乙"}]',
        userAnswerResult: '2',
      },
    },
    [],
  ],
  [member, 'learning/dailyQuestion/myMistake', { '/ExamDetail/wrongTopic': [{ collect: 0 }, { collect: 1 }] }, []],
  [leader, 'learning/dailyQuestion/answerRecord', {}, []],
  [leader, 'learning/dailyQuestion/collection', {}, []],
  [leader, 'learning/dailyQuestion/answerDetail', { '/ExamDetail/findById': { answer: 0, collect: 0 } }, []],
  [member, 'vpageD/myStudy/index', { '/LearningDistribution/fromMePageQuery': { learningUserNum: 0 } }, []],
  [leader, 'vpageD/myStudy/index', { '/LearningDistribution/page': { learningUserNum: 0, endTime: '' } }, []],
  [
    leader,
    'vpageD/myStudy/index',
    { '/LearningDistribution/forMePage': { learningUserNum: 1, learningFileNum: 2 } },
    ['下发给我'],
  ],
  [leader, 'vpageD/myStudy/deliveryPerson', { '/ReUserLearning/query': { studyDuration: 90 } }, []],
  [
    leader,
    'vpageD/myStudy/issuedForMe/index',
    { '/ReDistributionResource/issuedForMeAccidentCasesPage': [{ learningUserNum: 0 }, { learningUserNum: 1 }] },
    ['事故案例'],
  ],
  [leader, 'vpageD/myStudy/issuedForMe/index', { '/ReDistributionResource/issuedForMeSkillDisclosePage': [] }, []],
  [district, 'vpageD/myStudy/myIssued/index', { '/ReDistributionResource/myIssuedDisclosePage': [] }, ['专业技术']],
  [leader, 'vpageD/myStudy/myIssued/index', {}, ['事故案例']],
  [leader, 'vpageD/myStudy/issuedForMe/index', {}, ['文件学习']],
  [leader, 'vpageD/collection/myCollection', { '/KnowledgeCollect/page': { knowledgeBaseId: 'course' } }, []],
  [member, 'learning/index', {}, []],
  [leader, 'learning/index', { '/LearningDistribution/forMePage': { isPackage: 1 } }, ['必学内容']],
  [member, 'learning/index', { '/LearningDistribution/forMePage': [] }, ['必学内容']],
  [district, 'learning/search', {}, []],
  [leader, 'learning/courseStudy', {}, []],
  [
    leader,
    'learning/courseStudy',
    {
      '/LearningDistribution/forMePage': [
        { isPackage: 1, curUserLearnedStatus: 1 },
        { isPackage: 0, curUserLearnedStatus: 2, endTime: '' },
      ],
    },
    ['必学内容'],
  ],
  [member, 'learning/learningDuration', {}, ['下发必学']],
  [
    leader,
    'learning/learningDuration',
    {
      '/ReUserLearning/rankingOfUser': [
        { name: '甲', totalStudyDuration: 600 },
        { name: '乙', totalStudyDuration: 0 },
      ],
    },
    [],
  ],
  [
    leader,
    'learning/learningDuration',
    { '/ReUserLearning/knowledgeBasePage': [{ totalStudyDuration: 60 }, { totalStudyDuration: 180 }] },
    ['我的学习', '下发必学'],
  ],
  [
    district,
    'learning/learningDuration',
    {
      '/ReUserLearning/rankingOfOrg': [
        { name: '甲', orgId: 'a', teamName: '早班', jobNumber: '1' },
        { name: '乙', orgId: 'b', teamName: '夜班', jobNumber: '2' },
      ],
    },
    ['班组学习排行', '早班'],
  ],
  [leader, 'learning/packageList', { '/LearningDistribution/forMePage': { curUserLearnedStatus: 0 } }, []],
  [
    member,
    'learning/videoDetail?distributionId=',
    { '/KnowledgeBase/findByIdWithIsSign': { source: 0, type: 0, fileType: 0, url: '/files/film.mp4' } },
    [],
  ],
  [
    leader,
    'learning/videoDetail?distributionId=',
    {
      '/KnowledgeBase/findByIdWithIsSign': { source: 0, type: 1, fileType: 1, chapterNum: 2 },
      '/SubKnowledgeBase/list': [
        { name: '首章', body: '第一', source: 0, fileType: 1 },
        { name: '末章', body: '第二', source: 0, fileType: 1 },
      ],
    },
    ['2'],
  ],
  [
    leader,
    'learning/videoDetail?distributionId=',
    {
      '/KnowledgeBase/findByIdWithIsSign': { source: 0, type: 1, fileType: 1 },
      '/SubKnowledgeBase/list': [
        { name: '首章', source: 0 },
        { name: '末章', source: 0 },
      ],
    },
    ['全部'],
  ],
  [
    leader,
    'learning/curriculumDetail?type=1&curIndex=2',
    {
      '/SubKnowledgeBase/list': [
        { body: '第一', source: 0 },
        { body: '第二', source: 0 },
      ],
    },
    [],
  ],
  [leader, 'vpage/study/index', {}, ['专业技术']],
  [leader, 'vpage/study/index', {}, ['事故案例']],
  [leader, 'vpage/study/index', {}, ['文件学习']],
  [leader, 'vpageC/expertise/articleList', {}, []],
  [leader, 'vpageC/skillDisclose/detail', { '/Comment/query': [{ body: '好' }, { body: '很好', avatar: '' }] }, []],
  [district, 'vpageC/docLearning/detail', { '/DocLearning/findById': { source: 0, docType: 1 } }, []],
  [leader, 'vpageC/accidentCases/articleDetail', { '/AccidentCases/findById': { source: 0 } }, []],
  [leader, 'vpageC/accidentCases/videoDetail', { '/AccidentCases/findById': { source: 0 } }, []],
  [leader, 'vpageC/expertise/articleDetail', { '/Expertise/findById': { source: 0 } }, []],
  [leader, 'vpageC/expertise/videoDetail', { '/Expertise/findById': { source: 0 } }, ['评论']],
  [leader, 'vpageC/expertise/subVideoDetail', { '/SubExpertise/query': [{ name: '首章' }, { name: '末章' }] }, []],
  [leader, 'vpageC/expertise/subVideoDetail', {}, ['评论']],
  [
    leader,
    'vpageD/myStudy/issuedForMe/expertise/videoClassList',
    { '/SubExpertise/query': [{ learningUserNum: 0 }, { learningUserNum: 1 }] },
    [],
  ],
  [leader, 'vpageD/myStudy/myIssued/expertise/videoClassList', {}, ['简介']],
  [
    leader,
    'vpageD/myStudy/myIssued/expertise/articleClassList',
    { '/SubExpertise/myIssuedList': [{ name: '首章' }, { name: '末章' }] },
    [],
  ],
  [leader, 'vpageD/myStudy/myIssued/accidentCases/videoDetail', { '/AccidentCases/findById': { source: 0 } }, []],
])
