// @vitest-environment happy-dom
import { beforeAll, test } from 'vitest'
import { play, type Form } from '../../../tests/forms'
import { answerWith, record, startWholeApp, WORDS } from '../../../tests/wholeApp'
import { dayFromNow } from '../../core/dates'

const study = '/pagesD/qualityImprovement/person'

beforeAll(() => {
  startWholeApp()
  Object.assign(localStorage, { userId: 'me', orgName: '一班' })
  record('/User/findById', { signatureUrl: '/files/me.png' })
  record('/KnowledgeBase/findById', { id: 'course', fileType: 0 })
  const person = record('/User/findAllByOrgId', {
    orgNames: '一队',
    orgShortNames: '一队-一班',
    orgId: 'own team',
    orgName: '一班',
  })
  answerWith(
    '/User/findAllByOrgId',
    ['li', 'wang'].map(id => ({ ...person, id, name: id, jobNumber: '' })),
  )
  answerWith(
    '/User/query',
    ['li', 'wang'].map(id => ({ ...person, id, name: id, jobNumber: '' })),
  )
  record('/Exam/findById', { id: 'question', title: '题目', type: 1, createdBy: 'li' })
  const part = { source: 0, fileType: 0, type: 0, isSignature: false, signatureUrl: '' }
  record('/KnowledgeBase/findByIdWithIsSign', { ...part, id: 'course' })
  record('/LearningDistribution/findById', { minDuration: 1 })
})

test.each<Form>([
  {
    page: `${study}/Issued`,
    query: { id: 'course' },
    texts: { '学习最短时长(s)': '90' },
    taps: ['学习人员', '展开一班', 'li-', '确认（1）', '学习截止时间', '确定'],
    send: ['下发'],
    sends: 'POST /LearningDistribution/add',
    record: {
      knowledgeBaseId: 'course',
      endTime: dayFromNow(1),
      minDuration: 90,
      distributionUsers: [{ userId: 'li' }],
    },
  },
  {
    page: `${study}/videoDetail`,
    query: { id: 'course', distributionId: 'issue' },
    send: ['学习签到', '确定'],
    sends: 'POST /ReUserLearning/addSignature',
    record: { distributionId: 'issue', type: 0, knowledgeBaseId: 'course', signatureUrl: '/files/me.png' },
    lingers: true,
  },
  {
    page: '/pagesC/vpagesA/perDay/correction',
    query: { id: 'question' },
    taps: ['答案不准确'],
    send: ['确定'],
    sends: 'POST /ExamWrong/add',
    record: {
      ...{
        examId: 'question',
        examTitle: '题目',
        examType: 1,
        examCreatedBy: 'li',
        orgId: 'own team',
        orgName: '一班',
      },
      ...{ wrongType: 3, wrongContent: WORDS, status: 0 },
    },
    lingers: true,
  },
  {
    page: '/pagesC/vpagesC/skillDisclose/detail',
    query: { id: 'item' },
    texts: { 评论: '好' },
    send: ['发布'],
    sends: 'POST /Comment/add',
    record: { sourceId: 'item', sourceType: '0', body: '好' },
    lingers: true,
  },
])('a form sends all that was filled in, also after a refusal, and leads on: $sends', play)
