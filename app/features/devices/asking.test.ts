// @vitest-environment happy-dom
import { beforeAll, test } from 'vitest'
import { Role } from '../../../contract/core/roles'
import { startVisits, visit, type Visit } from '../../../tests/visits'

// Runs once before the table, so whatever `startVisits` sets up is shared by all its rows. The
// same page comes up in several rows with other taps, for instance the archives of equipment, so a
// row should state everything it depends on and not count on a choice made in an earlier one.
beforeAll(startVisits)

/**
 * The role decides what a page asks for, even at the same path. In the service records a member
 * gets `maintainUserId=me` added, a leader sees the whole team, and a district first asks for its
 * teams. In the archives a leader filters by `teamId`, a district by `orgId`. A change to such a
 * filter therefore needs a look at the rows of the other roles too.
 */
const { member, leader, district } = Role
/**
 * Pages below this path have the same address for every role. The paths without a leading slash
 * are completed with the tree of the role instead: `vpageA/equipmentSpotcheck/index` leads a
 * member on to `/pagesA/vpageA/…` and a leader to `/pagesC/vpagesA/…`.
 */
const machines = '/pagesD/deviceManagement'

// A row holds the role, the page, the texts to tap, the requests expected and, if the taps lead
// on, the address reached. Words such as "own team", "the id" or "this month" stand for values
// that vary, while `id=id` means that the value came from a record, whose fields hold their own
// names. The search text 水泵 is expected even where nothing is tapped. A row need not name every
// request: the archives appear with four and again with one. Parameter names are part of the
// expected text, so they must be spelt exactly as the page sends them.
test.each<Visit>([
  [
    leader,
    `${machines}/index`,
    ['deviceName'],
    [
      '/Device/pageQuery?orgId=own team',
      '/Device/query?orgId=own team',
      '/DeviceCheckRecord/countDeviceBy?isChecked=1&isNormal=1&exceptionNumber=1',
      '/DeviceReplace/pageSummaryQuery?orgId=own team&mouth=today&startMoeny=0&endMoeny=0',
    ],
    `${machines}/equipmentArchives/details?id=id`,
  ],
  [
    leader,
    `${machines}/equipmentArchives/index`,
    ['deviceName'],
    [
      '/DeviceCategory/query?teamId=own team',
      '/Device/query?teamId=own team&blurry=水泵',
      '/Device/pageQuery?teamId=own team&blurry=水泵',
      '/Device/exportPdf?blurry=水泵',
    ],
    `${machines}/equipmentArchives/details?id=id&type=true`,
  ],
  [
    district,
    `${machines}/equipmentArchives/index`,
    [],
    [
      '/DeviceCategory/query?orgId=own team',
      '/Device/query?orgId=own team&blurry=水泵',
      '/Device/pageQuery?orgId=own team&blurry=水泵',
      '/Device/exportPdf?orgId=own team&blurry=水泵',
    ],
  ],
  [
    leader,
    `${machines}/equipmentArchives/details`,
    [],
    [
      '/Device/find?id=the id',
      '/DeviceCheckStandard/query?deviceId=the id',
      '/Org/findById?id=orgId',
      '/Org/findById?id=teamId',
    ],
  ],
  [
    leader,
    `${machines}/abnormalEquipment`,
    ['异常4项'],
    ['/DeviceCheckRecord/exceptionDevicePageQuery', '/DeviceCheckResult/queryExceptionByDeviceId?deviceId=deviceId'],
  ],
  [
    leader,
    `${machines}/checkSummary`,
    ['deviceCode-deviceName', '查看'],
    [
      '/Device/query?isCheck=1&type=1',
      '/User/query?orgId=own team&since=this month',
      '/DeviceCheckRecord/summaryPageApp?blurry=水泵&yearMonth=this month',
      '/DeviceCheckRecord/exportSummaryPdf?blurry=水泵&yearMonth=this month',
    ],
    `${machines}/summaryDetails?deviceId=deviceId&yearMonth=this month`,
  ],
  [
    district,
    `${machines}/checkSummary`,
    [],
    [
      '/Device/query?isCheck=1',
      '/User/query?orgId=own team&since=this month',
      '/DeviceCheckRecord/summaryPageApp?blurry=水泵&yearMonth=this month',
      '/DeviceCheckRecord/exportSummaryPdf?blurry=水泵&yearMonth=this month',
    ],
  ],
  [
    leader,
    `${machines}/summaryDetails`,
    [],
    [
      '/Device/findDeviceBoById?id=the device',
      '/DeviceCheckRecord/summaryDetailApp?deviceId=the device&yearMonth=this month',
    ],
  ],
  [
    leader,
    `${machines}/deviceCheck/index`,
    ['deviceName'],
    ['/DeviceCheckRecord/pageQueryMerge?orgId=own team&blurry=水泵&checkTime=today'],
    `${machines}/deviceCheck/details?id=deviceId&isChecked=4`,
  ],
  [
    district,
    `${machines}/deviceCheck/index`,
    [],
    ['/DeviceCheckRecord/pageQueryMerge?orgId=own team&blurry=水泵&checkTime=today'],
  ],
  [
    leader,
    `${machines}/checkRecord/index`,
    ['deviceName'],
    ['/DeviceCheckRecord/pageQueryRecent?isChecked=1&blurry=水泵', '/DeviceCheckRecord/exportPdf?blurry=水泵'],
    `${machines}/checkRecord/details?id=id&deviceId=deviceId`,
  ],
  [
    district,
    `${machines}/checkRecord/index`,
    [],
    [
      '/Org/query?parentId=own team&organizationLevel=班组',
      '/DeviceCheckRecord/pageQueryRecent?isChecked=1&blurry=水泵',
      '/DeviceCheckRecord/exportPdf?blurry=水泵',
    ],
  ],
  [
    leader,
    `${machines}/checkRecord/details`,
    [],
    [
      '/DeviceCheckRecord/findDetailById?id=the id',
      '/DeviceCheckRecord/findDetailList?id=the id&deviceId=the device&checkTimeStart=a week ago&checkTimeEnd=today',
      '/DeviceCheckResult/exportPdfByDevice?id=the id&deviceId=deviceId&checkTimeStart=a week ago&checkTimeEnd=today',
    ],
  ],
  [
    member,
    'vpageA/secondaryPage/equipmentAbnormality/index',
    ['deviceName'],
    ['/DeviceCheckResult/deviceAbnormal'],
    '/pagesA/vpageA/secondaryPage/equipmentAbnormality/erroMaindetails?id=id&deviceCode=deviceCode&deviceName=deviceName&specsModel=specsModel&liableName=liableName',
  ],
  [
    district,
    'vpageA/secondaryPage/equipmentAbnormality/index',
    [],
    ['/DeviceCheckResult/deviceAbnormal', '/DeviceCheckResult/countDeviceAbnormal', '/Org/findByUserId?userId=me'],
  ],
  [
    leader,
    'vpageA/secondaryPage/equipmentAbnormality/erroMaindetails',
    [],
    ['/DeviceCheckResult/deviceAbnormalDetail?recordIds=the id'],
  ],
  [
    member,
    'vpageA/equipmenTmaint/index',
    ['name'],
    ['/Org/findById?id=own team', '/Device/pageQueryApp?blurry=水泵&underTeam=id'],
    '/pagesA/vpageA/equipmenTmaint/indexChoose?id=id&name=name&taskId=taskId',
  ],
  [
    member,
    'vpageA/equipmentSpotcheck/index',
    ['name'],
    ['/Org/findById?id=own team', '/Device/pageQueryApp?blurry=水泵&underTeam=id'],
    '/pagesA/vpageA/equipmentSpotcheck/indexChoose?id=id&title=name',
  ],
  [
    leader,
    'vpageA/equipmentSpotcheck/index',
    ['parentName'],
    ['/Org/findById?id=own team', '/Device/pageQueryApp?blurry=水泵&underTeam=id&isCheck=1'],
    '/pagesC/vpagesA/equipmenTmaint/orgChoose?orgId=id',
  ],
  [
    leader,
    'vpageA/equipmentSpotcheck/index',
    ['点检记录'],
    [],
    '/pagesC/vpagesA/equipmentSpotcheck/maintenanceRecord?orgId=id',
  ],
  [
    member,
    'vpageA/equipmentSpotcheck/maintenanceRecord',
    ['deviceName'],
    ['/DeviceCheckRecord/pageQueryApp?underTeam=the unit'],
    '/pagesA/vpageA/equipmentSpotcheck/erroMaindetails?id=id',
  ],
  [
    leader,
    'vpageA/equipmenTmaint/maintenanceRecord',
    ['deviceName'],
    ['/DeviceMaintainRecord/pageQueryApp'],
    '/pagesC/vpagesA/equipmenTmaint/maindetails?id=id',
  ],
  [
    leader,
    'vpageA/equipmentSpotcheck/maindetails',
    ['点检项明细'],
    ['/DeviceCheckRecord/findDetailById?id=the id'],
    '/pagesC/vpagesA/equipmentSpotcheck/routinecheckdetails?id=the id',
  ],
  [
    leader,
    `${machines}/maintenance/index`,
    ['deviceName'],
    ['/DeviceMaintainPlan/page?isHandle=0&orgId=own team&blurry=水泵'],
    `${machines}/maintenance/detail?deviceId=deviceId&taskId=taskId`,
  ],
  [leader, `${machines}/maintenance/index`, ['保养记录'], [], `${machines}/serviceRecord/index`],
  [
    member,
    `${machines}/serviceRecord/index`,
    ['deviceName'],
    [
      '/DeviceMaintainRecord/pageGroupByDeviceId?blurry=水泵&orgId=own team&maintainUserId=me',
      '/DeviceMaintainRecord/mainPdf?blurry=水泵&orgId=own team&maintainUserId=me',
    ],
    `${machines}/serviceRecord/details?deviceId=deviceId&orgId=own team`,
  ],
  [
    leader,
    `${machines}/serviceRecord/index`,
    [],
    [
      '/DeviceMaintainRecord/pageGroupByDeviceId?blurry=水泵&orgId=own team',
      '/DeviceMaintainRecord/mainPdf?blurry=水泵&orgId=own team',
    ],
  ],
  [
    district,
    `${machines}/serviceRecord/index`,
    [],
    [
      '/Org/query?parentId=own team&organizationLevel=班组',
      '/DeviceMaintainRecord/pageGroupByDeviceId?blurry=水泵&orgId=own team',
      '/DeviceMaintainRecord/mainPdf?blurry=水泵&orgId=own team',
    ],
  ],
  [
    leader,
    `${machines}/serviceRecord/details`,
    ['fileName'],
    [
      '/DeviceMaintainPlan/findByDeviceId?id=the device',
      '/DeviceMaintainRecord/list?deviceId=the device',
      '/Org/findById?id=orgId',
      '/DeviceMaintainRecord/pdf?deviceId=the device',
    ],
    '/pagesD/panFile/fileView?filePath=/files/sample.png',
  ],
  [leader, 'vpageD/equipment/myEquipment', [], ['/Device/pageQuery?liableId=me']],
  [
    leader,
    `${machines}/deviceReplace/index`,
    [],
    ['/User/findAllByOrgId?orgId=own team', '/DeviceReplace/selector?teamId=own team'],
  ],
  [
    district,
    `${machines}/deviceReplace/index`,
    ['更多设备'],
    [
      '/User/findAllByOrgId?orgId=own team',
      '/DeviceReplace/selector?orgId=own team',
      '/DeviceCategory/query?orgId=own team',
      '/Device/query',
    ],
  ],
  [
    leader,
    `${machines}/deviceReplace/newSelectMaterials`,
    [],
    ['/Org/findByUserId?userId=me', '/StockGoods/pageQueryAll?orgId=id&blurry=水泵'],
  ],
  [leader, `${machines}/deviceReplace/selectMaterials`, [], ['/StockGoods/pageDeviceQuery?orgId=own team&blurry=水泵']],
  [
    leader,
    `${machines}/deviceReplace/replacementRecord`,
    ['deviceName'],
    [
      '/Org/findParentByOrgId?orgId=own team',
      '/Device/query?orgId=id',
      '/DeviceReplace/pageQueryApp?blurry=水泵&replaceTimeYYYYMM=this month&userOrgId=own team',
      '/DeviceReplace/exportPdf?blurry=水泵&replaceTimeYYYYMM=this month&userOrgId=own team',
    ],
    `${machines}/deviceReplace/replacementDetails?id=id`,
  ],
  [
    district,
    `${machines}/deviceReplace/replacementRecord`,
    [],
    [
      '/Device/query?orgId=own team',
      '/DeviceReplace/pageQueryApp?blurry=水泵&replaceTimeYYYYMM=this month&orgId=own team',
      '/DeviceReplace/exportPdf?blurry=水泵&replaceTimeYYYYMM=this month&orgId=own team',
    ],
  ],
  [
    leader,
    `${machines}/deviceReplace/replacementDetails`,
    [],
    ['/DeviceReplace/find?id=the id', '/User/findById?id=updatedBy', '/DeviceReplace/GoodsexportExcelpdf?id=the id'],
  ],
  [
    leader,
    `${machines}/amountSummary/index`,
    ['deviceName'],
    [
      '/DeviceReplace/pageSummaryQuery?orgId=own team&mouth=this month-01&startMoeny=0&endMoeny=0',
      '/DeviceReplace/SummaryexportPdf?orgId=own team&mouth=this month-01&startMoeny=0&endMoeny=0',
    ],
    `${machines}/amountSummary/details?replacsIds=replacsIds&deviceName=deviceName`,
  ],
  [
    leader,
    `${machines}/amountSummary/details`,
    [],
    [
      '/DeviceReplace/pageSummaryId?replacsIds=the parts&desc=0&startMoeny=0&endMoeny=0',
      '/DeviceReplace/SummaryIdexportPdf?replacsIds=the parts&desc=0&startMoeny=0&endMoeny=0',
    ],
  ],
  // What is chosen in a menu narrows the list down.
  [
    leader,
    `${machines}/equipmentArchives/index`,
    ['报废'],
    ['/Device/pageQuery?teamId=own team&deviceStatus=4&blurry=水泵'],
  ],
  [
    leader,
    `${machines}/equipmentArchives/index`,
    ['categoryName'],
    [
      '/Device/query?teamId=own team&categoryId=id&blurry=水泵',
      '/Device/pageQuery?teamId=own team&categoryId=id&blurry=水泵',
    ],
  ],
  [
    leader,
    `${machines}/checkSummary`,
    ['选择设备', 'deviceCode-deviceName'],
    ['/DeviceCheckRecord/summaryPageApp?blurry=水泵&deviceId=id&yearMonth=this month'],
  ],
  [
    leader,
    `${machines}/checkSummary`,
    ['点检人', 'jobNumber-name'],
    ['/DeviceCheckRecord/summaryPageApp?blurry=水泵&checkUserId=id&yearMonth=this month'],
  ],
  [
    district,
    `${machines}/checkRecord/index`,
    ['全部', 'label'],
    ['/DeviceCheckRecord/pageQueryRecent?isChecked=1&blurry=水泵&teamId=id'],
  ],
  [
    district,
    `${machines}/serviceRecord/index`,
    ['全部', 'label'],
    ['/DeviceMaintainRecord/pageGroupByDeviceId?blurry=水泵&orgId=id'],
  ],
  [
    leader,
    `${machines}/deviceReplace/replacementRecord`,
    ['全部设备', 'categoryName'],
    ['/DeviceReplace/pageQueryApp?blurry=水泵&categoryId=id&replaceTimeYYYYMM=this month&userOrgId=own team'],
  ],
  [
    leader,
    `${machines}/amountSummary/details`,
    ['默认排序', '金额 低-高'],
    ['/DeviceReplace/pageSummaryId?replacsIds=the parts&desc=1&startMoeny=0&endMoeny=0'],
  ],
  // The report of one check is about nothing else.
  [
    leader,
    `${machines}/checkRecord/details`,
    ['分享'],
    [
      '/DeviceCheckResult/exportPdfByDevice?id=the id&deviceId=deviceId&checkTimeStart=2024-05-06 07:08:09&checkTimeEnd=2024-05-06 07:08:09',
    ],
  ],
])('for role %i, %s asks for what it shows, and leads on at %j', visit)
