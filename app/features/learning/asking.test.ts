// @vitest-environment happy-dom
import { beforeAll, test } from 'vitest'
import { Role } from '../../../contract/core/roles'
import { startVisits, visit, type Visit } from '../../../tests/visits'

// Runs once for the whole table. The rows below are built while the file loads, before this hook,
// so they can't use anything that it prepares. That is why values known only at run time are
// written in words there, such as me, own team, this month or the issue.
beforeAll(startVisits)

/**
 * Many pages are listed once per role because their questions differ. learning/courseManagement
 * asks LearningDistribution/page for a member, but myIssuedPage with groupPackage=1 for a leader.
 * learning/issuedList asks with the district as orgId for a leader and with own team for the
 * district role. A change to one role's questions therefore needs a look at the rows of the
 * others.
 */
const { member, leader, district } = Role
/**
 * Start of the learning addresses that pages lead on to. The folder after it follows the role:
 * foreman for a member, person for a leader and group for the district role. A page opened from
 * the wrong folder would thus fail its row. Addresses outside this tree are written out in full.
 */
const study = '/pagesD/qualityImprovement'

// A row holds the role, the page, the texts to tap in order, the questions expected and, where the
// page leads on, the address reached. Values such as id=id or knowledgeId=knowledgeBaseId are
// named after the field they come from, so a mix-up of two ids shows: tapping name in
// learning/search leads to videoDetail?id=id, while learning/courseStudy leads to
// videoDetail?id=knowledgeBaseId. Taps can also change the questions: 已过期 turns isExpired=0 into
// isExpired=1 for a leader. The title shows the taps last, which tells apart rows with the same
// role and page.
test.each<Visit>([
  [
    member,
    'learning/courseManagement',
    ['name'],
    ['/LearningDistribution/page?issuedBy=me&currentUserId=me&isExpired=0'],
    `${study}/foreman/courseManagementDetails?id=id&knowledgeId=knowledgeBaseId&knowledgeType=4`,
  ],
  [
    leader,
    'learning/courseManagement',
    ['name'],
    ['/LearningDistribution/myIssuedPage?issuedBy=me&currentUserId=me&isExpired=0&groupPackage=1'],
    `${study}/person/courseManagepackageList?id=knowledgeBaseId&distributionId=id&packageId=packageId`,
  ],
  [
    leader,
    'learning/courseManagement',
    ['已过期'],
    ['/LearningDistribution/myIssuedPage?issuedBy=me&currentUserId=me&isExpired=1&groupPackage=1'],
  ],
  [
    member,
    'learning/courseManagementDetails',
    [],
    [
      '/LearningDistribution/list?id=the id&currentUserId=me',
      '/SubKnowledgeBase/list?knowledgeBaseId=knowledgeBaseId&isPublish=1',
      '/ReUserLearning/unLearnPage?distributionId=the id&subKnowledgeBaseId=id',
      '/ReUserLearning/learnedPage?distributionId=the id&subKnowledgeBaseId=id',
      '/ReUserLearning/exportPdf?distributionId=the id&subKnowledgeBaseId=id',
    ],
  ],
  [
    leader,
    'learning/courseManagementDetails',
    [],
    [
      '/LearningDistribution/myIssuedList?id=the id&currentUserId=me',
      '/SubKnowledgeBase/list?knowledgeBaseId=knowledgeBaseId&isPublish=1',
      '/ReUserLearning/unLearnPage?distributionId=the id&subKnowledgeBaseId=id',
      '/ReUserLearning/learnedPage?distributionId=the id&subKnowledgeBaseId=id',
      '/ReUserLearning/exportPdf?distributionId=the id&subKnowledgeBaseId=id',
    ],
  ],
  [
    leader,
    'learning/issuedList',
    [],
    [
      '/KnowledgeBase/findById?id=the id',
      '/LearningDistribution/pageByKnowledgeBaseId?knowledgeBaseId=the id&orgId=district&blurry=水泵',
    ],
  ],
  [
    district,
    'learning/issuedList',
    [],
    [
      '/KnowledgeBase/findById?id=the id',
      '/LearningDistribution/pageByKnowledgeBaseId?knowledgeBaseId=the id&orgId=own team&blurry=水泵',
    ],
  ],
  [
    leader,
    'learning/courseManagepackageList',
    ['name'],
    ['/LearningDistribution/myIssuedList?packageId=the package&groupPackage=0'],
    `${study}/person/courseManagementDetails?id=id&knowledgeId=knowledgeBaseId&knowledgeType=4`,
  ],
  [
    member,
    'learning/exam/index',
    [],
    ['/ExaminationPaperType/list', '/ExaminationPaper/queryUserPaperPage?paperTypeId=id'],
  ],
  [
    district,
    'learning/exam/index',
    ['未答题'],
    [
      '/ExaminationPaper/queryUserPaperPage?publicYear=this year',
      '/ExaminationPaperType/list',
      '/ExaminationPaper/queryUserPaperPage?paperTypeId=id&publicYear=this year',
      '/ExaminationPaper/queryUserPaperPage?paperTypeId=id&queryStatus=1&publicYear=this year',
    ],
  ],
  [
    leader,
    'learning/exam/history',
    ['title'],
    ['/ExaminationPaper/queryUserPaperPage?finish=0&finishYearMonth=this month'],
    `${study}/person/exam/answer?userPaperId=userPaperId&fraction=1&createType=createType`,
  ],
  [
    member,
    'learning/dailyQuestion/myMistake',
    ['查看解析'],
    ['/ExamDetail/wrongTopic?userId=me&mouth=this month&answer=0'],
    `${study}/foreman/dailyQuestion/answerDetail?id=id`,
  ],
  [leader, 'learning/dailyQuestion/answerRecord', [], ['/ExamDetail/wrongTopic?userId=me&mouth=this month']],
  [leader, 'learning/dailyQuestion/collection', [], ['/ExamDetail/collectionQuery?userId=me']],
  [leader, 'vpageC/deliveryPerson', [], ['/User/query?blurry=水泵&orgId=own team']],
  [
    member,
    'vpageD/myStudy/index',
    ['title'],
    ['/LearningDistribution/fromMePageQuery?userId=me&blurry=水泵'],
    '/pagesA/vpageD/myStudy/issuedForMe/index?distributionId=id',
  ],
  [
    leader,
    'vpageD/myStudy/index',
    ['title'],
    ['/LearningDistribution/forMePage?learningUserId=me', '/LearningDistribution/page?issuedBy=me&blurry=水泵'],
    '/pagesC/vpagesD/myStudy/myIssued/index?distributionId=id',
  ],
  [
    district,
    'vpageD/myStudy/index',
    ['下发给我', 'title'],
    ['/LearningDistribution/forMePage?userId=me', '/LearningDistribution/page?issuedBy=me&blurry=水泵'],
    '/pagesB/vpageD/myStudy/issuedForMe/index?distributionId=id',
  ],
  [
    leader,
    'vpageD/myStudy/deliveryPerson',
    [],
    [
      '/ReUserLearning/query?blurry=水泵&distributionId=the issue&fileId=the file',
      '/ReDistributionUser/query?blurry=水泵&distributionId=the issue&fileId=the file',
    ],
  ],
  [
    leader,
    'vpageD/myStudy/issuedForMe/index',
    [],
    [
      '/ReDistributionResource/issuedForMeSkillDisclosePage?isPublish=1&distributionId=the issue&userId=me',
      '/ReDistributionResource/issuedForMeExpertisePage?isPublish=1&distributionId=the issue&userId=me',
      '/ReDistributionResource/issuedForMeAccidentCasesPage?isPublish=1&distributionId=the issue&userId=me',
      '/ReDistributionResource/issuedForMeDocLearningPage?isPublish=1&distributionId=the issue&userId=me',
    ],
  ],
  [
    leader,
    'vpageD/myStudy/myIssued/index',
    [],
    [
      '/ReDistributionResource/myIssuedDisclosePage?isPublish=1&distributionId=the issue',
      '/ReDistributionResource/myIssuedExpertisePage?isPublish=1&distributionId=the issue',
      '/ReDistributionResource/myIssuedAccidentCasesPage?isPublish=1&distributionId=the issue',
      '/ReDistributionResource/myIssuedDocLearningPage?isPublish=1&distributionId=the issue',
    ],
  ],
  [
    leader,
    'vpageD/collection/myCollection',
    [],
    [
      '/Org/findById?id=own team',
      '/KnowledgeBaseType/list?orgId=district',
      '/KnowledgeCollect/page?userId=me&knowledgeBaseTypeId=id',
    ],
  ],
  [
    district,
    'vpageD/collection/myCollection',
    [],
    ['/KnowledgeBaseType/list?orgId=own team', '/KnowledgeCollect/page?userId=me&knowledgeBaseTypeId=id'],
  ],
  [
    member,
    'learning/index',
    [],
    [
      '/ReDistributionResource/countIssuedByYear',
      '/Org/findById?id=own team',
      '/ReUserLearning/knowledgeBasePage?currentUserId=me&userId=me&isAutonomic=1',
      '/LearningDistribution/forMePage?currentUserId=me&learningUserId=me',
      '/KnowledgeBaseType/findListWithNonEmptyFile?orgId=district',
      '/KnowledgeBase/page?knowledgeBaseTypeId=id&isPublish=1&currentUserId=me',
    ],
    `${study}/foreman/search?blurry=水泵`,
  ],
  [
    leader,
    'learning/index',
    ['下发'],
    [
      '/Org/findById?id=own team',
      '/ReUserLearning/knowledgeBasePage?currentUserId=me&userId=me&isAutonomic=1',
      '/LearningDistribution/forMePage?currentUserId=me&learningUserId=me',
      '/ReDistributionResource/countByResource?issuedBy=me&leIssuedTime=1',
      '/KnowledgeBaseType/findListWithNonEmptyFile?orgId=district',
      '/KnowledgeBase/page?knowledgeBaseTypeId=id&isPublish=1&currentUserId=me',
    ],
    `${study}/person/Issued?id=id&pathType=${study}/person/index`,
  ],
  [
    district,
    'learning/index',
    ['下发'],
    [
      '/ReUserLearning/knowledgeBasePage?currentUserId=me&userId=me&isAutonomic=1',
      '/LearningDistribution/forMePage?currentUserId=me&learningUserId=me',
      '/LearningDistribution/countByProperties?issuedBy=me&leIssuedTime=1',
      '/KnowledgeBaseType/findListWithNonEmptyFile?orgId=own team',
      '/KnowledgeBase/page?knowledgeBaseTypeId=id&isPublish=1&currentUserId=me',
    ],
    `${study}/group/Issued?id=id&pathType=${study}/group/index&tabType=1`,
  ],
  [
    leader,
    'learning/search',
    ['name'],
    ['/KnowledgeBase/page?orgId=own team&isPublish=1&currentUserId=me&blurry=水泵'],
    `${study}/person/videoDetail?id=id`,
  ],
  [
    leader,
    'learning/courseStudy',
    ['name'],
    [
      '/ReUserLearning/knowledgeBasePage?userId=me&currentUserId=me&learningUserId=me&isAutonomic=1&distributionBlurry=水泵&createdTimeMonth=this month&yearMonth=this month',
    ],
    `${study}/person/videoDetail?id=knowledgeBaseId`,
  ],
  [
    leader,
    'learning/courseStudy',
    ['必学内容', 'name'],
    [
      '/LearningDistribution/forMePage?userId=me&currentUserId=me&learningUserId=me&isAutonomic=1&distributionBlurry=水泵&createdTimeMonth=this month&yearMonth=this month',
    ],
    `${study}/person/videoDetail?id=knowledgeBaseId&distributionId=id`,
  ],
  [
    member,
    'learning/learningDuration',
    ['下发必学'],
    [
      '/ReUserLearning/knowledgeBasePage?userId=me&currentUserId=me&learningUserId=me&isAutonomic=1&createdTimeMonth=this month&yearMonth=this month',
      '/LearningDistribution/forMePage?userId=me&currentUserId=me&learningUserId=me&isAutonomic=1&createdTimeMonth=this month&yearMonth=this month',
    ],
  ],
  [
    leader,
    'learning/learningDuration',
    ['我的学习'],
    [
      '/User/countEveryByOrgIds',
      '/ReUserLearning/rankingOfUser?orgId=own team&createdTime=today',
      '/ReUserLearning/knowledgeBasePage?createdTime=today&userId=me&currentUserId=me&isAutonomic=1',
    ],
  ],
  [
    district,
    'learning/learningDuration',
    ['班组学习排行'],
    [
      '/User/countEveryByOrgIds',
      '/ReUserLearning/rankingOfUser?orgId=own team&createdTime=today',
      '/ReUserLearning/rankingOfOrg?orgId=own team&createdTime=today',
    ],
  ],
  [
    district,
    'learning/learningDuration',
    ['我的学习', '下发必学', '下发'],
    [
      '/ReUserLearning/knowledgeBasePage?createdTime=today&userId=me&currentUserId=me&isAutonomic=1',
      '/ReUserLearning/knowledgeBasePage?createdTime=today&userId=me&currentUserId=me&isAutonomic=0',
    ],
    `${study}/group/Issued?id=knowledgeBaseId&pathType=${study}/group/learningDuration&tabType=2`,
  ],
  [
    leader,
    'learning/packageList',
    [],
    ['/LearningDistribution/forMePage?packageId=the package&learningUserId=me&currentUserId=me'],
  ],
  [
    leader,
    'vpage/study/index',
    ['name'],
    [
      '/DocCategory/query?parentId=1&type=0',
      '/SkillDisclose/pageQuery?isPublish=1',
      '/AccidentCases/pageQuery?isPublish=1',
      '/DocLearning/pageQuery?isPublish=1',
    ],
    '/pagesB/vpageC/skillDisclose/detail?id=id',
  ],
  [
    leader,
    'vpage/study/index',
    ['专业技术', '查看全部'],
    ['/Expertise/recommendedList?fileType=0&isPublish=1', '/Expertise/recommendedList?fileType=1&isPublish=1'],
    '/pagesB/vpageC/expertise/videoList',
  ],
  [
    leader,
    'vpageC/expertise/articleList',
    ['name'],
    ['/DocCategory/query?parentId=1&type=1', '/Expertise/pageQuery?blurry=水泵&fileType=1&isPublish=1'],
    '/pagesC/vpagesC/expertise/articleDetail?id=id',
  ],
  [
    leader,
    'vpageC/expertise/videoList',
    [],
    ['/DocCategory/query?parentId=1&type=1', '/Expertise/pageQuery?blurry=水泵&fileType=0&isPublish=1'],
  ],
  [
    leader,
    'vpageC/expertise/articleClassList',
    ['1. name'],
    ['/Expertise/findById?id=the id', '/SubExpertise/query?expertiseId=the id&isPublish=1&distributionId=the issue'],
    '/pagesB/vpageC/expertise/subArticleDetail?id=id&distributionId=the issue',
  ],
  [
    leader,
    'vpageD/myStudy/issuedForMe/expertise/videoClassList',
    ['1. name'],
    ['/Expertise/findById?id=the id', '/SubExpertise/query?expertiseId=the id&isPublish=1&distributionId=the issue'],
    '/pagesC/vpagesD/myStudy/issuedForMe/expertise/subVideoDetail?id=id&distributionId=the issue',
  ],
  [
    leader,
    'vpageD/myStudy/myIssued/expertise/videoClassList',
    ['1. name'],
    ['/Expertise/findById?id=the id', '/SubExpertise/myIssuedList?expertiseId=the id&distributionId=the issue'],
    '/pagesC/vpagesD/myStudy/myIssued/expertise/subVideoDetail?id=id&distributionId=the issue',
  ],
  [
    leader,
    'vpageD/myStudy/myIssued/docLearning/detail',
    ['学习记录'],
    ['/Comment/query?sourceId=the id', '/DocLearning/findById?id=the id'],
    '/pagesC/vpagesD/myStudy/deliveryPerson?distributionId=the issue&fileId=the id',
  ],
  // What is chosen in a menu narrows the list down.
  [
    leader,
    'vpageC/expertise/articleList',
    ['收藏量', '收藏量 高->低'],
    ['/Expertise/pageQuery?blurry=水泵&fileType=1&isPublish=1&sortBy=u.collection_num desc'],
  ],
  [
    leader,
    'vpageC/expertise/articleList',
    ['全部', 'label'],
    ['/Expertise/pageQuery?blurry=水泵&categoryId=id&fileType=1&isPublish=1'],
  ],
  [leader, 'vpage/study/index', ['文件学习', 'label'], ['/DocLearning/pageQuery?isPublish=1&categoryId=id']],
])('for role %i, %s asks for what it shows, and leads on at %j', visit)
