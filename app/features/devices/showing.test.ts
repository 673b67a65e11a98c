// @vitest-environment happy-dom
import { beforeAll, expect, test } from 'vitest'
import { Role } from '../../../contract/core/roles'
import { answerWith, open, record, tap, type Fields } from '../../../tests/wholeApp'
import { dated, quiet, startVisits } from '../../../tests/visits'
import { seen } from '../../components/testing'
import { relaunch } from '../../platform/navigator'
import { routeFor } from '../../platform/tree'

/** A list with one row for each of these states. */
function rows(path: string, ...states: Fields[]): void {
  // The recorded row is copied before the path gets its new answer. Each state is spread last, so
  // it wins over both the recorded fields and the `id` made from its place. An empty state
  // therefore gives the recorded row with only a new `id`. The copies are shallow: nested objects
  // that no state replaces are shared by the rows.
  const row = { ...record(path) }
  answerWith(
    path,
    states.map((state, place) => ({ ...row, id: `${place}`, ...state })),
  )
}

// One set of answers serves the whole table below, so a changed value here can alter the expected
// text of several pages.
beforeAll(() => {
  startVisits()
  // Taken as the pattern for the items below, before the same record is given its new `details`.
  const [item] = record('/DeviceCheckRecord/findDetailById').details as Fields[]
  // The four states an item can be in: normal, abnormal and handled, abnormal and not yet handled,
  // and not looked at (null). The order matters, since the slices below pick by place.
  // `checkCycle` stands before the spread state, so 护罩 alone replaces 每天 by 每周.
  const details = [
    { checkBody: '油位', isNormal: 0, isHandle: 0 },
    { checkBody: '螺栓', isNormal: 1, isHandle: 1 },
    { checkBody: '电缆', isNormal: 1, isHandle: 0, imgList: [] },
    { checkBody: '护罩', isNormal: null, isHandle: 0, checkCycle: '每周' },
  ].map((state, place) => ({ ...item, checkCycle: '每天', id: `${place}`, standardId: `${place}`, ...state }))
  const check = { checkUserName: '李', signatureVo: null, details: details.slice(0, 1) }

  // Three devices make the filter read 全部(3): one with status 0 counts as 正常(1), two with status 4
  // as 报废(2), and the other states stay at 0.
  rows('/Device/query', { deviceStatus: 0 }, { deviceStatus: 4 }, { deviceStatus: 4 })
  // The first row brings its own `deviceMap` and is drawn with `defaultDevice-img`; the second
  // keeps the recorded picture. Status 0 reads 正常, status 1 reads 待修.
  rows('/Device/pageQuery', { deviceStatus: 0, deviceMap: '' }, { deviceStatus: 1 })
  const [file] = record('/Device/find').infoFileList as Fields[]
  // One file for each icon, and one without an extension, which gets no icon. Sizes grow with the
  // place: 0 bytes are shown as `- KB`, 1 * 1024 as `1.0 KB`, and 4 * 1024 as `4.0 KB`.
  const files = ['图纸.pdf', '说明.docx', '表.xlsx', '照片.png', '其他'].map((fileName, place) => ({
    ...{ ...file, fileName, filePath: fileName, bytes: place * 1024 },
  }))
  // The cases get only the second file, so 维修案例 must show 说明.docx alone while 技术资料 shows all five.
  record('/Device/find', { isCheck: 1, infoFileList: files, caseFileList: files.slice(1, 2) })
  // The field is spelled `moeny` in the answer and has to stay so. 1.5 + 2000 gives the total
  // 2,001.50元, both on the start page and above the summary.
  rows('/DeviceReplace/pageSummaryQuery', { moeny: 1.5 }, { moeny: 2000 })
  // Checked with two faults, partly checked, and not checked at all. The cycles in `doneList` are
  // only expected on the second row: the first has the same list, but is marked 已点检 as a whole.
  // The second also shows `-` for its `liableName`.
  rows(
    '/DeviceCheckRecord/pageQueryMerge',
    { isChecked: 1, exceptionNumber: 2, doneList: ['每天'] },
    { isChecked: 0, exceptionNumber: 0, doneList: ['每天'], liableName: '' },
    { isChecked: 0, exceptionNumber: 0, doneList: [] },
  )
  // All four items in one record. The page `routinecheckdetails` therefore reads 正常, 异常, 异常, 未检,
  // and `erroMaindetails` picks the middle two, one 已完成 and one 待处理.
  record('/DeviceCheckRecord/findDetailById', { isChecked: 1, checkUserId: 'me', cycleName: '每天', details })
  // The first check has all four items and sums up to 异常2项 ，未检1项. The second keeps the single
  // normal item of `check` and reads 正常1项.
  record('/DeviceCheckRecord/findDetailList', {
    deviceCheckResultVos: [
      { ...check, checkTime: '2024-05-06 08:00:00', details },
      { ...check, checkTime: '2024-05-05 08:00:00' },
    ],
  })
  // Only the two abnormal items: 螺栓 is handled and shows by whom and how, 电缆 is not, which leaves
  // 去处理 on the page.
  record('/DeviceCheckRecord/findExceptionById', { isHandle: 0, teamId: 'own team', details: details.slice(1, 3) })
  // One row for each cycle, which the page turns into tabs. The totals follow the items, 3 for 每天
  // and 1 for 每周; the 4 in the tab names does not. `isChecked` is a string here, unlike the number
  // in the records above. Only the unchecked cycle offers 提交并确认.
  rows(
    '/DeviceCheckRecord/findDetailMergeCycle',
    { isChecked: '1', cycleName: '每天', details: details.slice(0, 3), isOwner: 1 },
    { isChecked: '0', cycleName: '每周', details: details.slice(3), isOwner: 1 },
  )
  // What is normal is not in the answer but worked out: 5 checked less 2 abnormal gives 3, hence
  // `3 / 2 / 1` with the one omitted.
  rows('/DeviceCheckRecord/summaryPageApp', {
    children: [
      { checkBody: '油位', checkCycle: '每天', checkedNum: 5, abnormalNum: 2, omitNum: 1 },
      { checkBody: '螺栓', checkCycle: '每周', checkedNum: 3, abnormalNum: 0, omitNum: 0 },
    ],
  })
  // Days are separate fields, `day1` to `day31`, and a day without one is shown as `-`. With
  // 2024-03 from `query` there are 31 columns, so `day31` tests the last. The second row keeps its
  // recorded counts, which is why it reads `4 / 4 / 4`.
  rows(
    '/DeviceCheckRecord/summaryDetailApp',
    { normal: 1, abnormal: 2, omit: 3, day1: 'normal', day2: 'abnormal', day31: 'omit' },
    { checkBody: '油位', day3: 'normal' },
  )
  // Faults come first: 2 reads 2项异常. Without them the unchecked items count, so 3 reads 3项未检，其余正常,
  // and 0 leaves 全部正常. `isOwner` decides on the mark 自有.
  rows(
    '/DeviceCheckRecord/pageQueryApp',
    { exNum: 2, isOwner: 1 },
    { exNum: null, uncheckNum: 3, isOwner: 0 },
    { exNum: null, uncheckNum: 0, isOwner: 0 },
  )
  // Tells two pages apart: a leader reads the second item as 螺栓, its `checkBody`, a district as
  // 松动, its `description`. The first is 油位 to both.
  const found = ['油位', '螺栓'].map((checkBody, place) => ({ checkBody, description: place ? '松动' : '' }))
  rows('/DeviceCheckResult/deviceAbnormal', { deviceCheckResultList: found })
  // The second row has no pictures, so a dash has to stand in their place.
  rows('/DeviceCheckResult/deviceAbnormalDetail', { checkBody: '油位' }, { imgList: [] })
  // The total is the sum over the teams: 3 + 1 gives 4.
  record('/DeviceCheckResult/countDeviceAbnormal', { deviceAbnormal: { 早班: 3, 夜班: 1 } })
  rows('/DeviceCheckResult/queryExceptionByDeviceId', { checkBody: '油位' }, { imgList: [] })
  // Without a last time the whole line 上一次保养时间 is left out, as the first row shows.
  rows('/DeviceMaintainPlan/page', { lastMaintainTime: null }, {})
  // The first row has neither pictures nor files: the line for pictures goes, the one for files
  // stays with a dash. The second shows its `updatedTime` as 创建时间.
  rows('/DeviceMaintainRecord/list', { imgList: [], fileList: [], updatedTime: '' }, { updatedTime: '2024-05-07' })
  rows('/Device/pageQueryApp', { isOwner: 1 }, { isOwner: 0 })
  rows('/DeviceMaintainRecord/pageQueryApp', { isOwner: 1 }, { isOwner: 0 })
  rows('/DeviceReplace/pageQueryApp', { replaceMoney: 12.5 })
  // Each line is price times number, 2.5 * 3 = 7.50 and 10 * 0.5 = 5.00. Together they make the
  // 12.50元 at the top, so a fraction as number has to work too.
  rows('/DeviceReplace/pageSummaryId', { price: 2.5, replaceNum: 3 }, { price: 10, replaceNum: 0.5 })
  // A single piece is ticked, so the sum equals the price: ¥2.50.
  rows('/StockGoods/pageQueryAll', { num: 4, lockNum: 1, price: 2.5 })
  rows('/StockGoods/pageDeviceQuery', { num: 4, lockNum: 1, price: 2.5 })
})

const { member, leader, district } = Role
const machines = '/pagesD/deviceManagement'
/**
 * These begin without a slash, as they are not full paths: `routeFor` finds the route for them by
 * the role. The same page can thus read differently for a leader and a district, as
 * `exceptionHandling` does below.
 */
const checks = 'vpageA/equipmentSpotcheck'
const maintenance = 'vpageA/equipmenTmaint'
const tasks = 'vpageB/task'

/**
 * `taps` are the labels to tap in turn once the page is open; `shown` is the whole text expected
 * after the last of them.
 */
type Look = [role: Role, page: string, taps: string[], shown: string]
/**
 * Every page is opened with all of this, whether it needs it or not. 水泵 appears in the title
 * 水泵换件明细, 每月 in what a district reads of a fault.
 */
const query = { id: 'the id', deviceId: 'the device', yearMonth: '2024-03', deviceName: '水泵', checkCycle: '每月' }

/** What stands on the page, without what every search and every list has. */
const read = () =>
  seen()
    .replace(/搜索 搜索 \S+ (\S+) 语音输入 \S+ 搜索/, '$1')
    .replace(' ✗ 没有更多数据了', '')

// The texts are compared as a whole, so a line too many fails as well as a missing one. `this
// month` and `today` stand for what depends on the day of the run and are dealt with by `dated`.
// Where a page is listed twice, the cases differ in role or taps: on `deviceCheck/index` a leader
// is offered 查看详情, a district is not.
test.each<Look>([
  [
    leader,
    `${machines}/index`,
    [],
    '返回 设备管理 device-archive 设备档案 msg-icon7 设备点检 answer-records 点检记录 site-safety 点检汇总 icon-baoyang 设备保养 standards 保养记录 part-replacement 换件登记 replacement-records 换件记录 3 区队设备总数 4 当前异常设备 2,001.50元 本月换件金额(元) 我的设备 deviceName(deviceCode) defaultDevice-img 规格型号: specsModel 包机人: liableName blue 正常 查看详情 deviceName(deviceCode) deviceMap 规格型号: specsModel 包机人: liableName red 待修 查看详情',
  ],
  [
    leader,
    `${machines}/equipmentArchives/index`,
    [],
    '请输入名称/规格型号/编号/包机人 ✓ 全部 categoryName 设备状态 ✓ 全部(3) 正常(1) 待修(0) 闲置(0) 待报废(0) 报废(2) deviceName(deviceCode) defaultDevice-img 规格型号: specsModel 包机人: liableName blue 正常 查看详情 deviceName(deviceCode) deviceMap 规格型号: specsModel 包机人: liableName red 待修 查看详情',
  ],
  [
    leader,
    `${machines}/equipmentArchives/details`,
    [],
    '✓ 基本信息 点检计划 技术资料 维修案例 设备编码 deviceCode 设备名称 deviceName 规格型号 specsModel 设备分类 categoryName 设备状态 报废 计量单位 unit 设备性能参数 devicePerformance 编号 deviceNumber 设备图片 图片1 deviceMap 投用日期 2024-05-06 所属组织 label 点检信息 是 包机人 liableName 包机人工号 liableNumber 联系方式 liablePhone 所属班组 label 制造厂家 manufacturer 出厂编号 factoryCode 生产日期 2024-05-06 安装/存放地点 useSite 备注 description',
  ],
  [
    leader,
    `${machines}/equipmentArchives/details`,
    ['点检计划'],
    '基本信息 ✓ 点检计划 技术资料 维修案例 点检信息 点检项：1 点检项1: checkBody 点检周期: checkCycle 点检标准: checkStandard',
  ],
  [
    leader,
    `${machines}/equipmentArchives/details`,
    ['技术资料'],
    '基本信息 点检计划 ✓ 技术资料 维修案例 请输入名称 PDF@2x 图纸.pdf - KB　2024-05-06 word 说明.docx 1.0 KB　2024-05-06 excel 表.xlsx 2.0 KB　2024-05-06 image 照片.png 3.0 KB　2024-05-06 其他 4.0 KB　2024-05-06',
  ],
  [
    leader,
    `${machines}/equipmentArchives/details`,
    ['维修案例'],
    '基本信息 点检计划 技术资料 ✓ 维修案例 请输入名称 word 说明.docx 1.0 KB　2024-05-06',
  ],
  [
    leader,
    `${machines}/abnormalEquipment`,
    ['异常4项'],
    'deviceCode-deviceName deviceMap 规格型号: specsModel 点检人: checkUserName red 异常4项 收起 异常项: 油位 点检结果: red 异常 异常描述: checkResult 发现: 2024-05-06 07:08:09 foundByName 图片: 图片1 sample.png 异常项: checkBody 点检结果: red 异常 异常描述: checkResult 发现: 2024-05-06 07:08:09 foundByName',
  ],
  [
    leader,
    `${machines}/checkSummary`,
    ['deviceCode-deviceName'],
    '输入名称/规格型号/编码/点检人 选择设备 点检人 this month deviceCode-deviceName-specsModel 收起 设备名称 点检内容 点检周期 正常/异常/漏检 操作 deviceCode- deviceName- specsModel 点检人：checkUserName 油位 1次/天 正常3，异常2，漏检1 3 / 2 / 1 查看 螺栓 1次/周 正常3，异常0，漏检0 3 / 0 / 0 查看',
  ],
  [
    leader,
    `${machines}/summaryDetails`,
    [],
    '设备名称：deviceName 退出横屏 点检内容 点检周期 点检人 正常/异常/漏检 03/01 03/02 03/03 03/04 03/05 03/06 03/07 03/08 03/09 03/10 03/11 03/12 03/13 03/14 03/15 03/16 03/17 03/18 03/19 03/20 03/21 03/22 03/23 03/24 03/25 03/26 03/27 03/28 03/29 03/30 03/31 checkBody checkCycle checkUserName 正常1，异常2，漏检3 1 / 2 / 3 正常 异常 - - - - - - - - - - - - - - - - - - - - - - - - - - - - 漏检 油位 checkCycle checkUserName 正常4，异常4，漏检4 4 / 4 / 4 - - 正常 - - - - - - - - - - - - - - - - - - - - - - - - - - - -',
  ],
  [
    leader,
    `${machines}/deviceCheck/index`,
    [],
    '请输入名称/规格型号/编码/包机人 orgNameByDelimiter 已点检 deviceName blue 设备点检 red 异常2项 设备型号: specsModel 设备编码: deviceCode 包机人: liableName 点检周期: blue cycleList 查看详情 deviceName blue 设备点检 设备型号: specsModel 设备编码: deviceCode 包机人: - 点检周期: blue cycleList 已点检: green 每天 查看详情 deviceName blue 设备点检 设备型号: specsModel 设备编码: deviceCode 包机人: liableName 点检周期: blue cycleList 查看详情',
  ],
  [
    district,
    `${machines}/deviceCheck/index`,
    [],
    '请输入名称/规格型号/编码/包机人 orgNameByDelimiter ✗ 已点检 deviceName blue 设备点检 red 异常2项 设备型号: specsModel 设备编码: deviceCode 包机人: liableName 点检周期: blue cycleList ✗ deviceName blue 设备点检 设备型号: specsModel 设备编码: deviceCode 包机人: - 点检周期: blue cycleList 已点检: green 每天 ✗ deviceName blue 设备点检 设备型号: specsModel 设备编码: deviceCode 包机人: liableName 点检周期: blue cycleList',
  ],
  [
    leader,
    `${machines}/deviceCheck/details`,
    [],
    '✓ 每天(4) 每周(4) checkTaskName green 已点检 编号: deviceCode 规格型号: specsModel 包机人: liableName 点检项总数量： 3 点检人: checkUserName 点检时间: 2024-05-06 07:08:09 1.油位 标准:checkStandard ✗油位异常 正常 异常 2.螺栓 标准:checkStandard ✓✗螺栓异常 正常 异常 异常描述 checkResult 11 / 200 图片 sample.png 是否处理 ✓是否处理 3.电缆 标准:checkStandard ✓✗电缆异常 正常 异常 异常描述 checkResult 11 / 200 是否处理 是否处理 点检异常数量：2 请打开未点检的周期',
  ],
  [
    leader,
    `${machines}/deviceCheck/details`,
    ['每周'],
    '每天(4) ✓ 每周(4) checkTaskName orange 未点检 编号: deviceCode 规格型号: specsModel 包机人: liableName 点检项总数量： 1 1.护罩 标准:checkStandard 护罩异常 正常 异常 点检异常数量：2 提交并确认',
  ],
  [
    leader,
    `${machines}/checkRecord/index`,
    [],
    '输入设备名称/规格型号/编码/点检人 deviceName 规格型号: specsModel 设备编码: deviceCode 包机人: liableName 所属组织: teamName 近一次点检人: checkUserName 近一次点检时间： 2024-05-06 查看详情',
  ],
  [
    leader,
    `${machines}/checkRecord/details`,
    [],
    '设备信息 deviceName 规格型号： specsModel 设备编码： deviceCode 包机人： liableName 所属组织： teamName 点检明细 近七天 点检时间： 2024-05-06 08:00:00 分享 点检状态： 异常2项 ，未检1项 点检人： 李 点检确认签名: 签名 1: 油位 点检标准: checkStandard 点检周期: 每天 点检结果: blue 正常 2: 螺栓 点检标准: checkStandard 点检周期: 每天 点检结果: red 异常 异常描述: checkResult 异常图片: 图片1 sample.png 处理结果 处理状态: 已处理 处理人: handleByName 处理时间: 2024-05-06 处理结果: handleResult 处理图片: 图片1 sample.png 3: 电缆 点检标准: checkStandard 点检周期: 每天 点检结果: red 异常 异常描述: checkResult 4: 护罩 点检标准: checkStandard 点检周期: 每周 点检结果: grey 未检 点检时间： 2024-05-05 08:00:00 分享 点检状态： 正常1项 点检人： 李',
  ],
  [
    leader,
    `${machines}/checkTask`,
    [],
    'checkTaskName green 已点检 编号: deviceCode 规格型号: specsModel 点检人: checkUserName 点检项总数量： 3 1.油位 标准:checkStandard 油位异常 正常 异常 2.螺栓 标准:checkStandard ✓螺栓异常 正常 异常 异常描述 description 11 / 200 图片 sample.png 删除图片 添加图片 支持最多6张图片，单张体积20M以下 是否处理 ✓是否处理 3.电缆 标准:checkStandard ✓电缆异常 正常 异常 异常描述 description 11 / 200 图片 添加图片 支持最多6张图片，单张体积20M以下 是否处理 是否处理 点检异常数量：1 提交',
  ],
  [
    leader,
    `${machines}/checkException/checkExceptionHandle`,
    [],
    '点检信息 specsModel deviceName (deviceCode) 编号: deviceCode 规格型号: specsModel 点检时间: 2024-05-06 07:08:09 点检项: deviceName 异常项数: red 4项 异常信息 异常项1 点检项: 螺栓 点检标准: checkStandard 异常描述: checkResult 异常图片: 图片1 sample.png 处理结果 处理人员: handleByName 处理时间: 2024-05-06 07:08:09 处理说明: handleResult 处理图片: 图片1 sample.png 异常项2 orange 未处理 点检项: 电缆 点检标准: checkStandard 异常描述: checkResult 去处理 去处理',
  ],
  [
    leader,
    `${machines}/maintenance/index`,
    [],
    '输入名称/规格型号/编码/包机人 orgNameByDelimiter 保养 deviceName icon-baoyang 设备编码: deviceCode 设备型号: specsModel 保养周期: maintainCycle 包机人: liableName 所属组织: liableOrgName 查看详情 保养 deviceName icon-baoyang 设备编码: deviceCode 设备型号: specsModel 保养周期: maintainCycle 包机人: liableName 所属组织: liableOrgName 上一次保养时间： 2024-05-06 查看详情',
  ],
  [
    leader,
    `${machines}/serviceRecord/index`,
    [],
    '设备名称/规格型号/编码/包机人 deviceName 设备编码: deviceCode 设备型号: specsModel 保养周期: maintainCycle 包机人: liableName 所属组织: liableOrgName 上一次保养时间： 2024-05-06 查看详情',
  ],
  [
    leader,
    `${machines}/serviceRecord/details`,
    [],
    '设备信息 by-xx-bj deviceName 设备型号： specsModel 设备编码： deviceCode 保养周期： maintainCycle 包机人： liableName 所属区队： label 保养记录明细 时间筛选 xs-h 保养时间: 2024-05-06 保养描述: description 附件： — 创建人： maintainUserName 创建时间： 2024-05-06 07:08:09 保养时间: 2024-05-06 保养描述: description 图片： 图片1 sample.png 附件： fileName 创建人： maintainUserName 创建时间： 2024-05-07',
  ],
  [
    leader,
    `${machines}/deviceReplace/replacementRecord`,
    [],
    '请输入物资名称、规格型号、编码 全部设备 this month deviceName 12.50元 设备编码： deviceCode 规格型号： specsModel 换件人： replaceUserName 换件时间： 2024-05-06 查看详情',
  ],
  [
    leader,
    `${machines}/deviceReplace/replacementDetails`,
    [],
    '基本信息 deviceName 设备编码： deviceCode 规格型号： specsModel 换件人： replaceUserName 换件时间： 2024-05-06 操作人： name 操作时间： 2024-05-06 07:08:09 换件总金额： 1元 换件列表 goodsName 1.00元 编码： goodsCode 分类： categoryName 规格型号： specsModel 单价：1.00元 换件数量：1',
  ],
  [
    leader,
    `${machines}/deviceReplace/newSelectMaterials`,
    ['选择name'],
    '请输入关键词搜索 name ✓选择name 编码： goodsCode 分类： categoryName 规格型号： specsModel 单价： 2.50元 ¥2.50元 ✗减少name数量 name数量1 增加name数量 已选择物资 (项) ：1 合计: ¥2.50元 选好了',
  ],
  [
    leader,
    `${machines}/deviceReplace/selectMaterials`,
    ['选择name'],
    '请输入关键词搜索 name ✓选择name 编码： goodsCode 分类： categoryName 规格型号： specsModel 单价： 2.50元 已选择物资 (项) ：1 选好了',
  ],
  [
    leader,
    `${machines}/deviceReplace/index`,
    ['更多设备'],
    '基本信息 设备名称 更多设备 设备名称 ✓ deviceCode deviceNamespecsModel 选择设备 关闭 选择设备 请输入关键词搜索 ✓ 全部 category... 编号 名称 规格型号 deviceCode deviceName specsModel deviceCode deviceName specsModel deviceCode deviceName specsModel 提交 换件时间 today 换件人类型 ✓ 本单位人员 外单位人员 换件人 请选择 换件明细 选择物资 新增物资 empty-bg 暂无数据 已选物资(项)：0 合计: ¥0.00元 提交',
  ],
  [
    leader,
    `${machines}/amountSummary/index`,
    [],
    'this month 换件总金额： 2,001.50元 deviceName deviceMap 编号： deviceCode 规格型号: specsModel 换件金额: 1.50 换件明细 deviceName deviceMap 编号： deviceCode 规格型号: specsModel 换件金额: 2,000.00 换件明细',
  ],
  [
    leader,
    `${machines}/amountSummary/details`,
    [],
    '返回 水泵换件明细 ··· 默认排序 换件总金额： 12.50元 goodsName 7.50元 物资编码： goodsCode 规格型号： specsModel 单价：2.5 换件数量：3 goodsName 5.00元 物资编码： goodsCode 规格型号： specsModel 单价：10 换件数量：0.5',
  ],
  [
    leader,
    'vpageA/secondaryPage/equipmentAbnormality/index',
    [],
    'shebei_01 deviceName 设备型号: specsModel 包机人: liableName 异常项: 1.油位  / 2.螺栓',
  ],
  [
    district,
    'vpageA/secondaryPage/equipmentAbnormality/index',
    [],
    '总数量 4 4 总数量 早班 3 夜班 1 全部班组 shebei_01 deviceName 设备型号: specsModel 包机人: liableName 异常项: 1.油位  / 2.松动',
  ],
  [
    leader,
    'vpageA/secondaryPage/equipmentAbnormality/erroMaindetails',
    [],
    '基本信息 2项异常 设备编码： — 设备名称： 水泵 设备型号： — 包机人员： — 异常说明 1.油位 grey 周期：checkCycle 标准： checkStandard 异常描述： checkResult 发现： 2024-05-06 07:08:09 foundByName 图片： 图片1 sample.png 2.checkBody grey 周期：checkCycle 标准： checkStandard 异常描述： checkResult 发现： 2024-05-06 07:08:09 foundByName 图片： —',
  ],
  [
    leader,
    `${checks}/index`,
    [],
    '请输入搜索内容 parentName/label name blue 自有 设备型号: deviceCode 包机人: liableName name 设备型号: deviceCode 包机人: liableName',
  ],
  [
    member,
    `${maintenance}/index`,
    [],
    '请输入搜索内容 parentName/label name blue 自有 设备型号: deviceCode 包机人: liableName 最近一次需保养时间: 2024-05-06 07:08:09 name 设备型号: deviceCode 包机人: liableName 最近一次需保养时间: 2024-05-06 07:08:09',
  ],
  [
    leader,
    `${checks}/maintenanceRecord`,
    [],
    'deviceName blue 自有 设备型号: deviceCode 设备状态: 2项异常 点检人: checkUserName 最近一次需保养时间: 2024-05-06 07:08:09 deviceName 设备型号: deviceCode 设备状态: 3项未检，其余正常 点检人: checkUserName 最近一次需保养时间: 2024-05-06 07:08:09 deviceName 设备型号: deviceCode 设备状态: 全部正常 点检人: checkUserName 最近一次需保养时间: 2024-05-06 07:08:09',
  ],
  [
    leader,
    `${checks}/maindetails`,
    [],
    '1项未检，其余正常 基本信息 设备编码： deviceCode 设备名称： deviceName 设备型号： specsModel 点检项数： 4 点检人员： checkUserName 点检时间： 2024-05-06 07:08:09 点检项明细',
  ],
  [
    leader,
    `${checks}/erroMaindetails`,
    [],
    '基本信息 2项异常 设备编码： deviceCode 设备名称： deviceName 设备型号： specsModel 点检项数： 4 点检人员： checkUserName 点检时间： 2024-05-06 07:08:09 异常说明 1.螺栓 green 已完成 标准： checkStandard 异常描述： description 图片： ✗图片1 sample.png 处理人员： handleByName 处理时间： 2024-05-06 处理说明： handleResult 图片： ✗图片1 sample.png 2.电缆 orange 待处理 标准： checkStandard 异常描述： description 图片： — 点检项明细',
  ],
  [
    leader,
    `${checks}/routinecheckdetails`,
    [],
    '1.油位 标准： checkStandard 状态： 正常 2.螺栓 标准： checkStandard 状态： 异常 3.电缆 标准： checkStandard 状态： 异常 4.护罩 标准： checkStandard 状态： 未检',
  ],
  [
    leader,
    `${maintenance}/maintenanceRecord`,
    [],
    'deviceName blue 自有 设备型号: deviceCode 包机人: liableName 最近一次需保养时间: 2024-05-06 07:08:09 deviceName 设备型号: deviceCode 包机人: liableName 最近一次需保养时间: 2024-05-06 07:08:09',
  ],
  [
    leader,
    `${maintenance}/maindetails`,
    [],
    '基本信息 设备编码: deviceCode 设备名称： deviceName 设备型号： specsModel 保养周期： maintainCycle 保养信息 保养人员： createdName 保养时间： 2024-05-06 保养说明： description 图片 图片1 sample.png',
  ],
  [
    leader,
    `${tasks}/spotCheck/spotCheck`,
    [],
    '设备点检 2024-05-06 green 已处理 基本信息 设备名称： deviceName 设备型号： specsModel 点检周期： checkCycle 点检人： liableName blue 自有',
  ],
  [
    leader,
    `${tasks}/maintenance/maintenance`,
    [],
    '设备保养 2024-05-06 green 已处理 基本信息 设备编码： deviceCode 设备名称： deviceName 设备型号： specsModel 保养周期： checkCycle',
  ],
  [
    leader,
    `${tasks}/exceptionHandling/exceptionHandling`,
    [],
    '设备点检异常处理 2024-05-06 orange 待处理 基本信息 2项异常 设备编码： deviceCode 设备名称： deviceName 设备型号： specsModel 点检项数： 2 点检人员： checkUserName 点检时间： 2024-05-06 异常信息 1.螺栓 周期：每天 标准： checkStandard 异常描述： checkResult 图片： ✗图片1 sample.png 处理人员： handleByName 处理时间： 2024-05-06 处理说明： handleResult 图片： ✗图片1 sample.png 2.电缆 周期：每天 标准： checkStandard 异常描述： checkResult 去处理 去处理',
  ],
  [
    district,
    `${tasks}/exceptionHandling/exceptionHandling`,
    [],
    '设备点检异常处理 2024-05-06 orange 待处理 基本信息 2项异常 设备编码： deviceCode 设备名称： deviceName 设备型号： specsModel 点检周期： 每月 点检项数： 2 点检人员： checkUserName 点检时间： 2024-05-06 异常信息 1.螺栓 green 已完成 标准： checkStandard 异常描述： checkResult 处理人员： handleByName 处理时间： 2024-05-06 处理说明： handleResult 2.电缆 标准： checkStandard 异常描述： checkResult 去处理 去处理',
  ],
  [
    leader,
    'vpageD/equipment/myEquipment',
    [],
    'deviceCode 规格型号： specsModel 包机人： liableName deviceCode 规格型号： specsModel 包机人： liableName',
  ],
])('for role %i, %s tells of each record what it is, and how it stands (after %j)', async (role, page, taps, shown) => {
  // The role has to be stored before the page opens, since it decides what is drawn.
  Object.assign(localStorage, { authType: role })
  await open(routeFor(role, page), query)
  await tap(...taps)
  await quiet()
  // Read before the app is sent back to the start, which would replace the page.
  const text = read()
  // Comes before the comparison, so that a case that fails still leaves the start page to the next
  // one.
  relaunch('/start')
  expect(text).toBe(dated(shown))
})
