// @vitest-environment happy-dom
import { beforeAll, expect, test, vi } from 'vitest'
import { endpoints } from '../contract/endpoints'
import { nameTexts, open, record, startWholeApp, type Fields } from '../tests/wholeApp'
import { PATIENCE } from '../scripts/patience'
import { back } from './platform/navigator'
import { top } from './testing'

// Each text and each amount is answered as the name of its field, so that one in the place of another shows.
nameTexts()
record('/bAttendanceType/query', { id: record('/LeaveDetail/findById').leaveTypeId })
const amounts: string[] = []
function nameAmounts(value: unknown): void {
  for (const [key, field] of Object.entries(value ?? {})) {
    if (typeof field === 'number' && /(num|number|hours|score|price|weight|quota|days|quantity|person)$/i.test(key))
      (value as Fields)[key] = 9000 + amounts.push(key) - 1
    else if (typeof field === 'object') nameAmounts(field)
  }
}
const lists = Object.keys(endpoints).filter(name => name.startsWith('GET '))
for (const name of lists)
  try {
    nameAmounts(record(name.slice(4)))
  } catch {
    // An answer without fields.
  }
beforeAll(startWholeApp)

function told(): string {
  const text = top().querySelector('main')!.textContent!.replace(/\s+/g, ' ').trim()
  return text.replace(/9\d{3}/g, number => amounts[Number(number) - 9000] ?? number)
}

/** The trees, the page there, and all that it tells. */
const pages = `
AC A/changeShifts/taskContentdetails 序号任务名称计量单位任务数量完成数量状态1bodyunittaskNumcompletedNum已关闭
AC A/changeShifts/viewdetails 提交时间：2024-05-06 07:08:09提交人：createdByName所属计划：planName当日班次：onDutyClass当班日期：2024-05-06下一班次：nextShiftClass下班日期：2024-05-06下一班负责人：nextShiftDirectorName任务总数量：1
AC A/leave/leave 请假类型name开始时间2024-05-06结束时间2024-05-06请假天数1请假事由11/200图片 1/6确定
AC A/materialReturn/index 退库单名称退库单号orderNum退库人returnedName备注选择物资请选择序号编码名称单价(元)库存数退库数量1goodsCodenameprice删除 继续添加物资退库总数量1提交
C A/materialReturn/record 退库单名称：returnStorageName退库时间：2024-05-06 07:08:09没有更多数据了
AC A/materialTransfer/index 转移单名称转移单号orderNum接收班组receiveTeamName备注选择物资请选择序号编码名称单价(元)库存数转移数量1goodsCodenameprice删除 继续添加物资转移总数量1提交
C A/materialTransfer/record 转移单号：orderNum没有更多数据了
AC A/materialwarehousing/index 入库单名称入库单号orderNum领用人receiverName选择物资请选择序号编码名称入库数量单价(元)1goodsCodename删除 继续添加物资入库总数量1提交
C A/materialwarehousing/record 入库单名称：inStorageName入库时间：2024-05-06 07:08:09没有更多数据了
C A/monthlyAssessment/monthlyAssessmentDetail 工号：—日均得分：—本月应得分：—本月实际得分：—备注：—日期：2024-05-06得分：score考勤：attendanceTypeName备注：description
B A/personSchedu/selectPersonAll 取消选择班组全选orgName-schedulingTeamName确定
C A/personSchedu/selectPersonAll 取消人员选择全选jobNumbername确定
B A/plan/detail planCodeplanName1%按时完成operationCode-operationLabel完成completedNum/taskNumunit派发记录确定
B A/plan/index 搜索筛选planCodeplanName2024-05-06 ~ 2024-05-061%按时完成没有更多数据了
B A/plan/records 分派时间：2024-05-06 07:08:09分派数量：taskNum分派人员：createdByName已完成数量：completedNum没有更多数据了
C A/renwu/index taskName班组创建planCodeplanLabel负责班组：orgName2024-05-06 ~ 2024-05-06completedNum/taskNum1%没有更多数据了
B A/salary/detail 11人teamName：name
B A/salary/index num总人数14teamNamenum人1：4
C A/salary/index 1总人数14namecode attendanceTypeName
B A/salary/weekindex 1总人数14namecode attendanceTypeName
B A/secondaryPage/assessmenToday/index orgIdName总人数：sumPerson未考核：noDailyPerson
AB A/secondaryPage/assessmenToday/weekindex 4membersName codescore
CB A/signIn/edit 在岗状态安全状态在岗班次调整在岗状态name保存
C A/task/assigned/detail 日常任务已确认directorName 2024-05-06所属任务：teamTaskLabel任务内容：taskName任务时间：2024-05-06 ~ 2024-05-06负责人员：directorName任务成员：subTaskMembers派发数量：taskNumunit查看任务标准反馈信息完成任务数量：completedNumunit消耗物料总数量：num实际工时：completedHours小时备注：precautions查看物料信息确认信息实际完成任务数量：verifyCompletedNumunit实际消耗物料总数量：verifyNum实际完成工时：verifyCompletedHours小时备注：verifyPrecautions确认人：verifyName确认时间：2024-05-06 07:08:09
C A/task/assigned/index 班组创建taskName已确认teamTaskLabel2024-05-06 ~ 2024-05-06分派数量：taskNumunit负责人员：directorName任务成员：subTaskMembers没有更多数据了
C A/task/index 搜索筛选待下发(1)今日已下发(4)taskName班组创建planCodeplanLabel负责班组：orgName2024-05-06 ~ 2024-05-06completedNum/taskNum1%没有更多数据了
C A/task/records 搜索筛选已确认taskName2024-05-06所属计划：planLabel分派数量：taskNumunit负责人员：directorName任务成员：subTaskMembers没有更多数据了
AC A/task/splan planCode、planName确定
C A/task/wait/detail 日常任务所属任务：teamTaskLabel任务内容：taskName任务时间：2024-05-06 ~ 2024-05-06负责人员：directorName任务成员：subTaskMembers派发数量：taskNumunit查看任务标准
C A/task/wait/index 今日待下发1其他未下发1taskName班组创建任务时间：2024-05-06 ~ 2024-05-06负责人员：directorName任务成员：subTaskMembers分派数量：taskNumunit2024-05-06的任务未提交负责人员已离开本班组，请编辑任务编辑任务去处理下发任务没有更多数据了一键下发
AB B/check/leaveApplication 请假申请name2024-05-06 07:08:09请假类型：type开始时间：2024-05-06结束时间：2024-05-06请假时长(天)：leaveDays请假原因：leaveReason审批流程驳回同意
C B/check/leaveApplication 请假申请name2024-05-06 07:08:09请假类型：type开始时间：2024-05-06结束时间：2024-05-06请假时长(天)：leaveDays请假原因：leaveReason图片审批流程驳回同意
AC B/check/materialReturn 物资退库申请createdByName2024-05-06 07:08:09物资退库数量：num序号物资名称单价(元)退库数量规格型号1namepricenumspecsModel备注：description审批流程驳回同意
B B/check/materialReturn 物资退库申请createdByName2024-05-06 07:08:09物资退库数量：num序号物资编码物资名称单价退库数量1goodsCodenamepricenum审批流程驳回同意
A B/check/materialTransfer 物资转移申请createdByName2024-05-06 07:08:09转移人员：createdByName转移班组：sourceTeamName接收班组：receiveTeamName物资转移数量：num序号物资名称单价(元)移库数量规格型号1namepricenumspecsModel备注：description审批流程驳回同意
B B/check/materialTransfer 物资转移申请createdByName2024-05-06 07:08:09转移人员：createdByName转移班组：sourceTeamName接收班组：receiveTeamName物资转移数量：num序号物资编码物资名称单价转移数量1goodsCodenamepricenum审批流程驳回同意
C B/check/materialTransfer 物资转移申请createdByName2024-05-06 07:08:09转移人员：createdByName转移班组：sourceTeamName接收班组：receiveTeamName物资转移数量：num序号物资名称单价(元)转移数量规格型号1namepricenumspecsModel备注：description审批流程驳回同意
AC B/check/materialWarehousing 物资入库申请createdByName2024-05-06 07:08:09物资入库数量：num序号物资名称单价(元)入库数量规格型号1namepricenumspecsModel审批流程驳回同意
B B/check/materialWarehousing 物资入库申请createdByName2024-05-06 07:08:09物资入库数量：num序号物资编码物资名称单价入库数量1goodsCodenamepricenum审批流程驳回同意
AB B/check/overtimeApproval 加班申请name2024-05-06 07:08:09开始时间：2024-05-06 07:08:09结束时间：2024-05-06 07:08:09加班时长(小时)：overtimeHours加班原因：overtimeReason审批流程驳回同意
C B/check/overtimeApproval 加班申请name2024-05-06 07:08:09开始时间：2024-05-06 07:08:09结束时间：2024-05-06 07:08:09加班时长(小时)：overtimeHours加班原因：overtimeReason图片审批流程驳回同意
ACB B/myCreation/leave/detail 请假申请name2024-05-06 07:08:09请假类型：type开始时间：2024-05-06结束时间：2024-05-06请假时长(天)：leaveDays请假原因：leaveReason审批流程
AC B/myCreation/materialReturn/detail 物资退库申请createdByName2024-05-06 07:08:09物资退库数量：num序号物资编码物资名称单价(元)退库数量1goodsCodenamepricenum备注：description审批流程
B B/myCreation/materialReturn/detail 物资退库申请createdByName2024-05-06 07:08:09物资退库数量：num序号物资编码物资名称单价退库数量1goodsCodenamepricenum审批流程
ACB B/myCreation/materialReturn/handle 退库单名称退库单号orderNum退库人returnedName备注选择物资请选择序号编码名称单价(元)库存数退库数量1goodsCodenameprice删除 继续添加物资退库总数量1提交
AC B/myCreation/materialTransfer/detail 物资转移申请createdByName2024-05-06 07:08:09转移人员：createdByName转移班组：sourceTeamName接收班组：receiveTeamName物资转移数量：num序号物资编码物资名称单价(元)移库数量1goodsCodenamepricenum备注：description审批流程
B B/myCreation/materialTransfer/detail 物资转移申请createdByName2024-05-06 07:08:09转移人员：createdByName转移班组：sourceTeamName接收班组：receiveTeamName物资转移数量：num序号物资编码物资名称单价移库数量1goodsCodenamepricenum审批流程
ACB B/myCreation/materialTransfer/handle 转移单名称转移单号orderNum接收班组receiveTeamName备注选择物资请选择序号编码名称单价(元)库存数转移数量1goodsCodenameprice删除 继续添加物资转移总数量1提交
AC B/myCreation/materialWarehousing/detail 物资入库申请createdByName2024-05-06 07:08:09物资入库数量：num序号物资编码物资名称单价(元)入库数量1goodsCodenamepricenum审批流程
B B/myCreation/materialWarehousing/detail 物资入库申请createdByName2024-05-06 07:08:09物资入库数量：num序号物资编码物资名称单价入库数量1goodsCodenamepricenum审批流程
ACB B/myCreation/materialWarehousing/handle 入库单名称入库单号orderNum领用人receiverName选择物资请选择序号编码名称入库数量单价(元)1goodsCodename删除 继续添加物资入库总数量1提交
ACB B/myCreation/overtime/detail 加班申请name2024-05-06 07:08:09开始时间：2024-05-06 07:08:09结束时间：2024-05-06 07:08:09加班时长(小时)：overtimeHours加班原因：overtimeReason审批流程
ACB B/task/assessmentMonthly/monthlyAssessment 2026-03月考核详情考核人数：1人未考核：0人序号工号姓名日均得分本月实际得分备注详情1codemembersNameaverageScoreactualScoredescription查看
ACB B/task/assessmentToday/assessmentToday 2026-03-05日考核详情考核人数：1人未考核：0人序号工号姓名类型考核详情1codemembersNameattendanceTypeNamescore查看
ACB B/task/assessmentToday/assessmentTodayDetail 工号：—日期：2026-03-05考勤类型：—任务项数：—任务1任务内容：taskName物料使用详情物料编码：goodsCode物料名称：name规格型号：specsModel数量：verifyNum件单价：price元完成情况派发数量：taskNum提交数量：completedNum确认完成数量：verifyCompletedNum确认人：verifyName确认时间：2024-05-06 07:08:09
A B/task/dailyTask/detail 日常任务已确认directorName 2024-05-06所属任务：teamTaskLabel任务内容：taskName任务时间：2024-05-06 ~ 2024-05-06负责人：directorName协同人：subTaskMembers派发数量：taskNumunit查看任务标准反馈信息完成任务数量：completedNum消耗物料总数量：num实际工时：completedHoursh备注：precautions查看物料信息确认信息实际完成任务数量：verifyCompletedNum实际消耗物料总数量：verifyNum实际完成工时：verifyCompletedHours备注：verifyPrecautions确认人：verifyName确认时间：2024-05-06 07:08:09
C B/task/dailyTask/detail 日常任务已确认directorName 2024-05-06所属任务：teamTaskLabel任务内容：taskName任务时间：2024-05-06 ~ 2024-05-06负责人：directorName协同人：subTaskMembers派发数量：taskNumunit查看任务标准反馈信息完成任务数量：completedNum个消耗物料总数量：num实际工时：completedHoursh备注：precautions查看物料信息确认信息实际完成任务数量：verifyCompletedNum个实际消耗物料总数量：verifyNum实际完成工时：verifyCompletedHoursh备注：verifyPrecautions确认人：verifyName确认时间：2024-05-06 07:08:09
AC B/task/dailyTask/gohandle 任务内容：taskName派发数量：taskNumunit展开该任务已提交或已关闭
B B/task/handover/detail onDutyTeam-createdByName2024-05-06 onDutyClass已确认2024-05-06任务信息任务总数量：taskNum任务完成数量：completedNum工器具信息序号工器具编码工器具名称工器具型号交接数量1codenamespecsModelnum注意事项description
AC B/task/material/consumption 序号物料编码物料名称单价(元)使用数量确认数量1goodsCodenamepricenumverifyNum
ACB B/task/standard/detail 任务标准危险源防护措施材料定额工时定额资料信息其他operationStandard
AC D/assessment/details/dailyDetail 2026-03-05序号工号姓名项数考勤得分详情1codemembersNametaskNumattendanceTypeNamescore详情
AC D/assessment/details/monthlyDetail 3月考核序号工号姓名月度应得分日均得分本月实际得分详情1codemembersNamesumScoreaverageScoreactualScore详情
A D/assessment/details/myDailyAssessment 1时间姓名项数考勤得分详情2024-05-06membersNametaskNumattendanceTypeNamescore详情
C D/assessment/details/myDailyAssessment 1时间项数考勤得分详情2024-05-06taskNumattendanceTypeNamescore详情
AC D/assessment/details/myDailyAssessmentDetail 工号：—日期：2026-03-05考勤类型：—考核得分：—任务项数：—任务1任务内容：taskName物料使用详情物料编码：goodsCode物料名称：name规格型号：specsModel数量：verifyNum件单价：price元完成情况派发数量：taskNum提交数量：completedNum确认完成数量：verifyCompletedNum确认人：verifyName确认时间：2024-05-06 07:08:09
A D/assessment/details/myMonthlyAssessment 1时间姓名月度应得分日均得分本月实际得分详情2024-05-06membersNamesumScoreaverageScoreactualScore详情
C D/assessment/details/myMonthlyAssessment 1时间月度应得分日均得分本月实际得分详情2024-05-06sumScoreaverageScoreactualScore详情
AC D/assessment/details/newDailyDetail 工号：—考勤：—日期：2026-03-05任务项数：—备注：—任务1任务内容：taskName完成情况派发数量：taskNum提交数量：completedNum确认完成数量：verifyCompletedNum确认人：verifyName确认时间：2024-05-06 07:08:09查看物资
AC D/assessment/details/newMonthlyDetail 工号：—日均得分：—本月应得分：—本月实际得分：—备注：—日期：2024-05-06得分：score考勤：attendanceTypeName备注：description
AC D/assessment/myAssessment 休息日或放假期间不在岗，不纳入计算统计内日考核月考核1日期考勤得分详情2024-05-06attendanceTypeNamescore详情1日期月度应得分本月实际得分详情05-06sumScoreactualScore详情
C D/attendance/attendanceDetails 搜索1codenameattendanceTypeName
C D/attendance/overtimeHours 加班人员：name加班日期：2024-05-06加班时间：2024-05-06 07:08:09加班时长(小时)：07:08 ~ 07:08加班事宜：overtimeReason申请时间：2024-05-06 07:08:09
`

test.each(
  pages
    .trim()
    .split('\n')
    .map(line => /^(\w+) (\S+) (.*)$/.exec(line)!.slice(1) as [string, string, string]),
)('in %s %s tells what belongs there', async (trees, path, text) => {
  for (const tree of trees) {
    localStorage.authType = { A: '1', C: '2', B: '3' }[tree]
    const query = { id: '7', taskId: '8', sourceId: '4', date: '2026-03-05', assessDate: '2026-03-05' }
    await open(`/pages${tree}/vpage${tree === 'C' ? 's' : ''}${path}`, query)
    await vi.waitFor(() => expect(told()).toBe(text), PATIENCE / 4)
    back()
  }
})
