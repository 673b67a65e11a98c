// @vitest-environment happy-dom
import { beforeAll, test } from 'vitest'
import { Role } from '../../../contract/core/roles'
import { shows, type Screen } from '../../../tests/screens'
import { startVisits } from '../../../tests/visits'

beforeAll(() => {
  startVisits()
  localStorage.launchFlag = 'true'
})

const { member, leader, district } = Role

const figures = {
  '/TeamCulture/findByOrgId': { dutyNum: 7, allNum: 10, teamAllNum: 30 },
  '/DailyAssess/dailyAssessNum': { dailyPerson: 3, sumPerson: 9 },
  '/Task/countYear': { yearNum: 11 },
  '/Plan/countYear': { yearNum: 12 },
  '/InspectionScreen/countInspection': { total: 13 },
  '/DeviceCheckResult/deviceAbnormal': [{}, {}],
}

test.each<Screen>([
  [
    member,
    'vpage/index/index',
    { '/DailyAssess/findAll': { score: 8 } },
    [],
    'sample.png daily-question 每日一题 leave 请假申请 material-in 物资入库 msg-icon7 设备点检 消息 titl context 今日考核 8 daily-assessment 现场安全 4 site-safety 设备异常 1 device-fault 我的待办 （6） 更多 > business 日常任务 2024-05-06 directorName teamTaskLabel business 质量问题结果提交 2024-05-06 submitterName description business 交接班确认 2024-05-06 createdByName planName business 学习 2024-05-06 issuedByName title title 2024-05-06 考试类型： paperType 考试时间： 2024-05-06 - 2024-05-06 去答题 ✓ home-ac 首页 work 工作台 center 我的',
  ],
  [
    leader,
    'vpage/index/index',
    figures,
    [],
    'sample.png roll-call 点名签到 daily-question 每日一题 task-dispatch 任务分派 daily-assessment 每日考核 消息 titl context 今日出勤 7 /10 attendance 班组任务 11 msg-icon2 现场安全 13 site-safety 设备异常 2 device-fault 我的待办 （9） 更多 > process type 2024-05-06 preTaskAssignee business 日常任务 2024-05-06 directorName teamTaskLabel business 日常任务 2024-05-06 directorName teamTaskLabel business 每月考核 2024-05 系统创建 已考核人数：4 business 质量问题结果提交 2024-05-06 submitterName description business 交接班确认 2024-05-06 createdByName planName business 学习 2024-05-06 issuedByName title title 2024-05-06 考试类型： paperType 考试时间： 2024-05-06 - 2024-05-06 去答题 ✓ home-ac 首页 work 工作台 center 我的',
  ],
  [
    district,
    'vpage/index/index',
    figures,
    [],
    'sample.png roll-call 点名签到 new-plan 新建计划 plan-issue 计划下发 three-violations 三违登记 消息 titl context 今日出勤 7 /30 attendance 班组任务 4 msg-icon2 今日考核 3 /9 daily-assessment 项目计划 12 jjb_03 现场安全 13 site-safety 设备异常 2 device-fault 我的待办 （3） 更多 > process type 2024-05-06 preTaskAssignee business 学习 2024-05-06 issuedByName title title 2024-05-06 考试类型： paperType 考试时间： 2024-05-06 - 2024-05-06 去答题 ✓ home-ac 首页 work 工作台 center 我的',
  ],
  [
    member,
    'vpage/index/index',
    { '/DailyAssess/findAll': [] },
    [],
    'sample.png daily-question 每日一题 leave 请假申请 material-in 物资入库 msg-icon7 设备点检 消息 titl context 今日考核 — daily-assessment 现场安全 4 site-safety 设备异常 1 device-fault 我的待办 （6） 更多 > business 日常任务 2024-05-06 directorName teamTaskLabel business 质量问题结果提交 2024-05-06 submitterName description business 交接班确认 2024-05-06 createdByName planName business 学习 2024-05-06 issuedByName title title 2024-05-06 考试类型： paperType 考试时间： 2024-05-06 - 2024-05-06 去答题 ✓ home-ac 首页 work 工作台 center 我的',
  ],
  [
    member,
    'vpage/application/index',
    {},
    [],
    '素质提升 msg-icon3 学习专栏 exams 考试专栏 daily-question 每日一题 物料与设备管理 material-in 物资入库 material-return 物资退库 material-transfer 物资转移 device-archive 设备档案 msg-icon7 设备点检 icon-baoyang 设备保养 part-replacement 换件登记 replacement-records 换件记录 巡检管理 hidden-danger 隐患登记 quality 质量登记 standards 标准化登记 other 其他登记 其他 leave 请假申请 shift-handover 交接班 overtime 加班 activities 活动剪影 home 首页 ✓ work-ac 工作台 center 我的',
  ],
  [
    leader,
    'vpage/application/index',
    {},
    [],
    '常用工具 roll-call 点名签到 task-dispatch 任务分派 new-task 新建任务 leave 请假申请 shift-handover 交接班 daily-assessment 每日考核 monthly-assessment 月度考核 scheduling 排班 overtime 加班 activities 活动剪影 素质提升 msg-icon3 学习专栏 exams 考试专栏 daily-question 每日一题 物料与设备管理 material-in 物资入库 material-return 物资退库 material-transfer 物资转移 device-archive 设备档案 msg-icon7 设备点检 icon-baoyang 设备保养 part-replacement 换件登记 replacement-records 换件记录 巡检管理 hidden-danger 隐患登记 three-violations 三违登记 accident 事故登记 quality 质量登记 standards 标准化登记 other 其他登记 home 首页 ✓ work-ac 工作台 center 我的',
  ],
  [
    district,
    'vpage/application/index',
    {},
    [],
    '常用工具 roll-call 点名签到 plan-issue 计划下发 new-plan 新建计划 scheduling 排班 activities 活动剪影 素质提升 msg-icon3 学习专栏 exams 考试专栏 物料与设备管理 device-archive 设备档案 msg-icon7 设备点检 icon-baoyang 设备保养 part-replacement 换件登记 replacement-records 换件记录 巡检管理 hidden-danger 隐患登记 three-violations 三违登记 accident 事故登记 quality 质量登记 standards 标准化登记 other 其他登记 home 首页 ✓ work-ac 工作台 center 我的',
  ],
  [
    member,
    'vpage/info/center',
    {},
    [],
    'avatar name jobNumber signature 设置 setting center-icon2 我的收藏 center-icon3 我的发布 center-icon10 学习 center-icon11 我的学习 center-icon4 我的排班 center-icon5 我的设备 center-icon6 我的考勤 center-icon7 我的考核 center-icon8 我的荣誉 center-icon9 我的创新 home 首页 work 工作台 ✓ center-ac 我的',
  ],
  [
    district,
    'vpage/info/center',
    {},
    [],
    'avatar name jobNumber signature 设置 setting center-icon2 我的收藏 center-icon3 我的发布 center-icon8 我的荣誉 center-icon9 我的创新 center-icon10 学习 center-icon11 我的学习 home 首页 work 工作台 ✓ center-ac 我的',
  ],
  [
    leader,
    'vpageA/message/index',
    { '/StationMessage/queryCount': {} },
    [],
    '返回 消息通知 清除未读(4) icon-baoyang 4 title 2024-05-06 07:08:09 context',
  ],
  [
    leader,
    'vpageA/message/detail?type=1',
    { '/StationMessage/pageQuery': [{ title: '点检提醒' }, { title: '请假' }] },
    [],
    '2024-05-06 07:08:09 点检提醒 context 去点检 > 2024-05-06 07:08:09 请假 context',
  ],
  [leader, 'vpageA/culture/index', {}, [], 'teamEmblem 班组名称： name 班组理念： teamIdea 班组目标： teamGoal'],
  [
    district,
    'vpageA/culture/index',
    { '/Org/query': [{ label: '早班' }, { label: '夜班' }] },
    ['早班', '夜班'],
    '返回 班组文化 夜班 teamEmblem 班组名称： name 班组理念： teamIdea 班组目标： teamGoal',
  ],
  [
    leader,
    'vpageA/activity/index',
    {},
    [],
    '返回 ✓ 日常剪影 宣传稿件 请输入搜索内容 title mapUrl title 2024-05-6 icon-hot 4人参与分享 新建活动',
  ],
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
    '返回 日常剪影 ✓ 宣传稿件 请输入搜索内容 name 2024-05-6 orgName 点赞 icon-zan 3 name 2024-05-6 orgName ✓点赞 icon-zan-ac 1',
  ],
  [
    leader,
    'vpageA/activity/add',
    {},
    [],
    '主题名称 请输入 开始日期 today 结束日期 today 活动简介 说点什么，不能超过200个字~ 0 / 200 封面图 添加图片 确定',
  ],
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
    '返回 mapUrl title 2024-05-6 icon-hot 4人参与分享 活动简介:introduction 甲的分享 甲 点赞 icon-zan 0 乙的分享 乙 ✓点赞 icon-zan-ac 4 上传照片 上传视频',
  ],
  [
    leader,
    'vpageD/release/myRelease',
    {},
    [],
    '返回 ✓ 我的发布 获赞 avatar createdName 更多操作 dian mapUrl title 2024-05-06 07:08:09 icon-hot 4人已参加分享',
  ],
  [
    leader,
    'vpageD/release/myRelease',
    {},
    ['获赞'],
    '返回 我的发布 ✓ 获赞 authorAvatar author 赞了你的照片 2024-05-06 07:08:09 sample.png',
  ],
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
    'mapUrl title 2024-05-06 icon-hot 4人已参加分享 introduction 精彩瞬间 sample.png 甲 ✓点赞 icon-zan-ac 4 sample.png 丙 ✓点赞 icon-zan-ac 4 上传照片',
  ],
  [leader, 'vpageD/honor/myHonor', {}, [], '返回 我的荣誉 this year down 2024-05-06 honorName champion —'],
  [
    leader,
    'vpageD/innovate/myInnovate',
    {},
    [],
    '返回 我的创新 this year年 down orgName blue — 主创人:creator 参与人:participants 2024-05-06 —',
  ],
  [
    leader,
    'vpageD/innovate/myInnovateDetail',
    { '/InnovateRecord/findById': { effectiveMoney: 0 } },
    [],
    'orgName 创新类别： — 主创人： creator 参与人： participants 创效金额： 0 获奖情况： — 申报日期： 2024-05-06 备注： description 图片： filePath 附件： fileName',
  ],
  [
    member,
    'vpage/backlog/index',
    {},
    [],
    '返回 审批待办 ✓ 业务待办 6 全部 我的待办 创建时间 近->远 搜索 日常任务 grey 小组任务 blue shiftTypes 2024-05-06 任务名称: teamTaskLabel 任务数量: 1unit 小组人员: subTaskMembers 质量问题结果提交 2024-05-06 问题类型： — 检查级别： — 提报人员： submitterName 质量问题描述： description 交接班确认 2024-05-06 提交人员: createdByName 所属计划: planName 交接班次: nextShiftClass 学习 2024-05-06 title 文件数量: 4 学习截止时间: 2024-05-06 07:08:09 去学习 title 2024-05-06 考试类型： paperType 考试时间： 2024-05-06 - 2024-05-06 去答题',
  ],
  [
    leader,
    'vpage/backlog/index',
    {},
    [],
    '返回 ✓ 审批待办 4 业务待办 8 全部 我的待办 创建时间 近->远 搜索 type red statusText 申请人: preTaskAssignee 提报时间: 2024-05-06 07:08:09 驳回 同意',
  ],
  [
    leader,
    'vpage/backlog/index',
    {},
    ['业务待办'],
    '返回 审批待办 4 ✓ 业务待办 8 全部 我的待办 创建时间 近->远 搜索 日常任务 grey 小组任务 blue shiftTypes 2024-05-06 任务名称: teamTaskLabel 任务数量: 1unit 小组人员: subTaskMembers 日常任务 grey 小组任务 blue shiftTypes 2024-05-06 任务名称: teamTaskLabel 任务数量: 1unit 小组人员: subTaskMembers 每月考核 2024-05-06 未考核人数： 4 已考核人数： 4 质量问题结果提交 2024-05-06 问题类型： — 检查级别： — 提报人员： submitterName 质量问题描述： description 交接班确认 2024-05-06 提交人员: createdByName 所属计划: planName 交接班次: nextShiftClass 学习 2024-05-06 title 文件数量: 4 学习截止时间: 2024-05-06 07:08:09 去学习 title 2024-05-06 考试类型： paperType 考试时间： 2024-05-06 - 2024-05-06 去答题',
  ],
  [
    district,
    'vpage/backlog/index',
    {},
    ['业务待办'],
    '返回 审批待办 4 ✓ 业务待办 2 全部 我的待办 创建时间 近->远 搜索 title 2024-05-06 考试类型： paperType 考试时间： 2024-05-06 - 2024-05-06 去答题 学习 2024-05-06 title 文件数量: 4 学习截止时间: 2024-05-06 07:08:09 去学习',
  ],
  [
    leader,
    'vpage/backlog/index',
    {},
    ['我的待办', '我发起的'],
    '返回 ✓ 审批待办 4 业务待办 8 全部 我发起的 创建时间 近->远 搜索 flowClass 申请人: createdName 提报时间: 2024-05-06 07:08:09 驳回',
  ],
  [
    leader,
    'vpage/backlog/index',
    {},
    ['业务待办', '我的待办', '我发起的'],
    '返回 审批待办 4 ✓ 业务待办 8 全部 我发起的 创建时间 近->远 搜索 日常任务 grey 小组任务 blue shiftTypes 2024-05-06 任务名称: teamTaskLabel 任务数量: 1unit 小组人员: subTaskMembers 日常任务 grey 小组任务 blue shiftTypes 2024-05-06 任务名称: teamTaskLabel 任务数量: 1unit 小组人员: subTaskMembers 交接班确认 2024-05-06 提交人员: createdByName 所属计划: planName 交接班次: nextShiftClass 学习 2024-05-06 title 文件数量: 4 学习截止时间: 2024-05-06 07:08:09',
  ],
  [
    leader,
    'vpage/backlog/index',
    {},
    ['业务待办', '我的待办', '已完成'],
    '返回 审批待办 4 ✓ 业务待办 8 全部 已完成 创建时间 近->远 搜索 日常任务 grey 小组任务 blue shiftTypes 2024-05-06 任务名称: teamTaskLabel 任务数量: 1unit 小组人员: subTaskMembers 质量问题结果提交 2024-05-06 问题类型： — 检查级别： — 提报人员： submitterName 质量问题描述： description 每月考核 2024-05-06 未考核人数： 4 已考核人数： 4 交接班确认 2024-05-06 提交人员: createdByName 所属计划: planName 交接班次: nextShiftClass',
  ],
  [
    district,
    'vpage/backlog/index',
    {},
    ['业务待办', '我的待办', '我发起的'],
    '返回 审批待办 4 ✓ 业务待办 2 全部 我发起的 创建时间 近->远 搜索 学习 2024-05-06 title 文件数量: 4 学习截止时间: 2024-05-06 07:08:09 质量问题结果提交 2024-05-06 问题类型： — 检查级别： — 提报人员： submitterName 质量问题描述： description',
  ],
  [
    leader,
    'vpage/backlog/index',
    {},
    ['业务待办', '全部'],
    '返回 审批待办 4 ✓ 业务待办 8 全部 我的待办 创建时间 近->远 搜索 ✓ 全部 8 任务 2 问题整改 1 设备 1 考核 1 交接班 1 学习 2 日常任务 grey 小组任务 blue shiftTypes 2024-05-06 任务名称: teamTaskLabel 任务数量: 1unit 小组人员: subTaskMembers 日常任务 grey 小组任务 blue shiftTypes 2024-05-06 任务名称: teamTaskLabel 任务数量: 1unit 小组人员: subTaskMembers 每月考核 2024-05-06 未考核人数： 4 已考核人数： 4 质量问题结果提交 2024-05-06 问题类型： — 检查级别： — 提报人员： submitterName 质量问题描述： description 交接班确认 2024-05-06 提交人员: createdByName 所属计划: planName 交接班次: nextShiftClass 学习 2024-05-06 title 文件数量: 4 学习截止时间: 2024-05-06 07:08:09 去学习 title 2024-05-06 考试类型： paperType 考试时间： 2024-05-06 - 2024-05-06 去答题',
  ],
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
    '返回 ✓ 审批待办 5 业务待办 8 全部 我的待办 创建时间 近->远 搜索 ✓ 全部 5 请假申请 3 加班申请 2 物料入库申请 0 物料出库申请 0 物料退库申请 0 物料转移申请 0 隐患整改确认 0 质量整改确认 0 标准化整改确认 0 其他整改确认 0 type red statusText 申请人: preTaskAssignee 提报时间: 2024-05-06 07:08:09 驳回 同意',
  ],
  [
    member,
    'vpageD/info/userInfo',
    {},
    [],
    '头像 avatar 个性签名 编号 jobNumber 手机号码 contactInfo 性别 生日 2024.05.06',
  ],
  [
    leader,
    'vpageD/info/userInfo',
    {},
    [],
    '头像 avatar 昵称 name 个性签名 编号 jobNumber 手机号码 contactInfo 性别 生日 2024.05.06',
  ],
  [leader, 'vpageD/phone/changePhone?phone=13800000000', {}, [], 'shouji 您当前绑定手机号码：13800000000 更换手机号'],
  [leader, 'vpageD/signature/personalSignature?name=安全第一', {}, [], '个性签名 安全第一 4 / 100'],
])('for role %i, %s shows what it should (%#)', shows)
