// @vitest-environment happy-dom
import { beforeAll } from 'vitest'
import { Role } from '../../../contract/core/roles'
import { showAll } from '../../../tests/screens'
import { startVisits } from '../../../tests/visits'

// Vitest runs this hook before the first test but after the table below has been read, so nothing
// in the table may count on it.
beforeAll(() => {
  startVisits()
  localStorage.launchFlag = 'true'
})

const { member, leader, district } = Role

/**
 * All the numbers differ, so a figure that shows the number of another path stands out. Faulty
 * devices are counted from their list, so the two empty objects stand for 2. The attendance serves
 * both roles: 7 of 10 for the leader, 7 of 30 for the district.
 */
const figures = {
  '/TeamCulture/findByOrgId': { dutyNum: 7, allNum: 10, teamAllNum: 30 },
  '/DailyAssess/dailyAssessNum': { dailyPerson: 3, sumPerson: 9 },
  '/Task/countYear': { yearNum: 11 },
  '/Plan/countYear': { yearNum: 12 },
  '/InspectionScreen/countInspection': { total: 13 },
  '/DeviceCheckResult/deviceAbnormal': [{}, {}],
}

// Each row holds a role, a page without its tree, answers by path, and labels on that page; one
// row adds a note to tell it from its twin. Several pages come back with other data to cover their
// edges: no assessment at all, where the member's figure reads undefined; entries with `liked`
// true, false or left out; a moment with an empty list of images beside some that name none; and
// an `effectiveMoney` of 0, which is a value and not a gap. A new edge case needs just another
// row.
showAll([
  [member, 'vpage/index/index', { '/DailyAssess/findAll': { score: 8 } }, []],
  [leader, 'vpage/index/index', figures, []],
  [district, 'vpage/index/index', figures, []],
  [member, 'vpage/index/index', { '/DailyAssess/findAll': [] }, [], 'before anybody is assessed'],
  [member, 'vpage/application/index', {}, []],
  [leader, 'vpage/application/index', {}, []],
  [district, 'vpage/application/index', {}, []],
  [member, 'vpage/info/center', {}, []],
  [district, 'vpage/info/center', {}, []],
  [leader, 'vpageA/message/index', { '/StationMessage/queryCount': {} }, []],
  [
    leader,
    'vpageA/message/detail?type=1',
    { '/StationMessage/pageQuery': [{ title: '点检提醒' }, { title: '请假' }] },
    [],
  ],
  [leader, 'vpageA/culture/index', {}, []],
  [district, 'vpageA/culture/index', { '/Org/query': [{ label: '早班' }, { label: '夜班' }] }, ['早班', '夜班']],
  [leader, 'vpageA/activity/index', {}, []],
  [
    leader,
    'vpageA/activity/index',
    {
      '/PublicityManuscript/pageQuery': [
        { id: 'a', liked: false, likeNum: 3 },
        { id: 'b', liked: true, likeNum: 1 },
      ],
    },
    ['宣传稿件'],
  ],
  [leader, 'vpageA/activity/add', {}, []],
  [
    leader,
    'vpageA/activity/components/caseView',
    {
      '/SplendidMoment/query': [
        { id: 'c', author: '甲', likeNum: 0, liked: false },
        { id: 'd', author: '乙' },
      ],
    },
    [],
  ],
  [leader, 'vpageD/release/myRelease', {}, []],
  [leader, 'vpageD/release/myRelease', {}, ['获赞']],
  [
    leader,
    'vpageD/release/releaseDetail',
    {
      '/SplendidMoment/query': [
        { id: 'e', author: '甲' },
        { id: 'f', author: '乙', images: [] },
        { id: 'g', author: '丙' },
      ],
    },
    [],
  ],
  [leader, 'vpageD/honor/myHonor', {}, []],
  [leader, 'vpageD/innovate/myInnovate', {}, []],
  [leader, 'vpageD/innovate/myInnovateDetail', { '/InnovateRecord/findById': { effectiveMoney: 0 } }, []],
  [member, 'vpage/backlog/index', {}, []],
  [leader, 'vpage/backlog/index', {}, []],
  [leader, 'vpage/backlog/index', {}, ['业务待办']],
  [district, 'vpage/backlog/index', {}, ['业务待办']],
  [leader, 'vpage/backlog/index', {}, ['我的待办', '我发起的']],
  [leader, 'vpage/backlog/index', {}, ['业务待办', '我的待办', '我发起的']],
  [leader, 'vpage/backlog/index', {}, ['业务待办', '我的待办', '已完成']],
  [district, 'vpage/backlog/index', {}, ['业务待办', '我的待办', '我发起的']],
  [leader, 'vpage/backlog/index', {}, ['业务待办', '全部']],
  [
    leader,
    'vpage/backlog/index',
    {
      '/userTask/countByAssigneeAndName': [
        { name: '请假申请', count: 3 },
        { name: '加班申请', count: 2 },
      ],
    },
    ['全部'],
  ],
  [member, 'vpageD/info/userInfo', {}, []],
  [leader, 'vpageD/info/userInfo', {}, []],
  [leader, 'vpageD/phone/changePhone?phone=13800000000', {}, []],
  [leader, 'vpageD/signature/personalSignature?name=安全第一', {}, []],
])
