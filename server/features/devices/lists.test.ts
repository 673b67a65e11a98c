/*
 * Checks which machines each list finds for whom and in what order, what its rows tell, and that
 * the printed reports agree. Before the tests, the data is cut down to three machines in one
 * district, whose dates, codes and costs are chosen so that different sort orders give different
 * sequences. The tests only read after that, so they share this data. Reports are caught just
 * before they would be stored, and are compared as data.
 */
import { expect, test, vi } from 'vitest'
import type { Endpoints } from '../../../contract/endpoints'
import { client } from '../../core/database'
import type { Report } from '../../core/reportLayout'
import { moveTo, testServer } from '../../testing'

/**
 * `vi.mock` is moved above the imports, and its factory uses this function, so it has to be made
 * there as well. It answers with a path and remembers the report that it was given.
 */
const storeReport = vi.hoisted(() => vi.fn<(report: Report) => Promise<string>>(async () => '/files/report.pdf'))
// Replaces one function and keeps the rest of the module as it is.
vi.mock('../../core/reports', async original => ({ ...(await original<object>()), storeReport }))
// Fakes `Date` alone. Timers stay real, so whatever waits for one still goes on.
vi.useFakeTimers({ toFake: ['Date'], now: new Date('2027-05-13T10:00:00+08:00') })
const { get } = await testServer()

/** The only machines of the district. Each list has an order of its own for them. */
const machines = {
  甲: {
    ...{ id: 'device-1-1', device_code: 'Z2', specs_model: '一型', category_id: 'device-category-1' },
    ...{ team_id: 'team-1-1', liable_id: 'user-A1001', device_status: 2, is_check: 1, created_time: '2027-01-01' },
  },
  乙: {
    ...{ id: 'device-1-3', device_code: 'Z3', specs_model: '二型', category_id: 'device-category-2' },
    ...{ team_id: 'team-1-1', liable_id: 'user-A1001', device_status: 0, is_check: 0, created_time: '2027-01-02' },
  },
  丙: {
    ...{ id: 'device-1-5', device_code: 'Z1', specs_model: '一型', category_id: 'device-category-1' },
    ...{ team_id: 'team-1-2', liable_id: 'user-C1002', device_status: 0, is_check: 1, created_time: '2027-01-03' },
  },
}
type Name = keyof typeof machines
/**
 * Keys and values come in the same order, so each value meets its own placeholder. The array of
 * columns is joined by commas in the template: two keys give `a = ?,b = ?`. Table, columns and
 * `where` go into the SQL as they stand, just the values are bound.
 */
const set = (table: string, values: Record<string, string | number>, where: string) =>
  client
    .prepare(`UPDATE ${table} SET ${Object.keys(values).map(column => `${column} = ?`)} WHERE ${where}`)
    .run(Object.values(values))

// Sends every machine to another district first. The loop below then brings the three back, so it
// must come second.
client.exec("UPDATE device SET team_id = 'team-5-2', org_id = 'district-5', liable_id = 'user-A1031'")
// The key becomes part of the name, such as 甲机, which is what `namesIn` looks for in the rows.
for (const [name, { id, ...values }] of Object.entries(machines))
  set('device', { ...values, device_name: `${name}机`, org_id: 'district-1' }, `id = '${id}'`)

/** When each was last checked and by whom, was and is to be maintained, and what was fitted to it. */
const past: [Name, checked: string, checker: string, due: string, maintained: string, fitted: string, cost: number][] =
  [
    ['乙', '2027-05-13 09:00:00', 'user-C1001', '2027-05-10', '2027-04-20', '2027-05-06', 30],
    ['丙', '2027-05-11 09:00:00', 'user-A1002', '2027-06-01', '2027-05-01', '2027-04-30', 20],
    ['甲', '2027-05-12 09:00:00', 'user-A1001', '2027-05-13', '2027-05-10', '2027-05-02', 10],
  ]
// Leaves each machine its last visit, which is rewritten below. This relies on `last_visit_id`
// being filled in everywhere: with a NULL in the list, NOT IN holds for no row and nothing would
// be deleted.
client.exec('DELETE FROM device_visit WHERE id NOT IN (SELECT last_visit_id FROM device)')
// What the lists show of these is then just what the loop below adds.
for (const table of ['maintain_record', 'replacement', 'fault', 'device_task']) client.exec(`DELETE FROM ${table}`)
// By last check, newest first, the three come as 乙甲丙, by due day, earliest first, as 乙甲丙 too, by
// maintenance, newest first, as 甲丙乙.
for (const [name, checked, check_user_id, due_day, maintained, replaceTime, price] of past) {
  const { id, liable_id } = machines[name]
  // Cuts off 'user-', so 'user-A1001' signs in as A1001.
  const jobNumber = liable_id.slice(5)
  // The record is made on the day of the maintenance itself, so its creation time is 09:00 of that
  // day, as the report of 甲 expects.
  moveTo(`${maintained}T09:00`)
  await get(jobNumber, 'POST /DeviceMaintainRecord/add', {
    ...{ deviceId: id, maintainTime: maintained, description: `保养${name}` },
  })
  // One minute apart in the order of `past`: 乙 at 09:00, 丙 at 09:01, 甲 at 09:02. Entries made at
  // one moment would leave an order by creation time undecided.
  moveTo(`2027-05-13T09:0${past.findIndex(([other]) => other === name)}`)
  // Two pieces at half the price each make up the cost in the table: 乙 has 2 at 15, which is 30.
  await get(jobNumber, 'POST /DeviceReplace/add', {
    ...{ deviceId: id, replaceTime, personType: '本单位人员', replaceUserId: liable_id },
    deviceReplaceGoods: [{ name: `${name}件`, specsModel: `${name}-1`, price: price / 2, replaceNum: 2 }],
  })
  // Comes after the maintenance was added, so that the due day of the table holds whatever that
  // did to the plan.
  set('maintain_plan', { due_day }, `device_id = '${id}'`)
  const lastVisit = `id = (SELECT last_visit_id FROM device WHERE id = '${id}')`
  // `day` has to be the date part of `check_time`, so both are taken from the same string.
  set('device_visit', { check_user_id, check_time: checked, day: checked.slice(0, 10) }, lastVisit)
  // The device keeps the time of its last visit a second time, as `keepVisit` writes it. Both must
  // say the same.
  set('device', { last_visit_time: checked }, `id = '${id}'`)
}
// Later than all that was entered above, and on the day when 甲 falls due: the plans still to be
// done are 乙 and 甲, not 丙.
moveTo('2027-05-13T10:00')

/**
 * Names each machine once, by where it first turns up. A row with none of the three gives its
 * whole JSON instead, so that a failing test shows what was found.
 */
const namesIn = (rows: unknown[]) => [
  ...new Set(rows.map(row => /([甲乙丙])机/.exec(JSON.stringify(row))?.[1] ?? JSON.stringify(row))),
]
/**
 * A whole day that stands for its month: 乙 was fitted on 6 May and 甲 on 2 May, so they are in it,
 * 丙 of 30 April is not. The odd spelling is that of the query, as with the bounds of money, which
 * include their own value: up to 10 finds 甲, from 30 finds 乙.
 */
const inMay = { mouth: '2027-05-13' }

// `names` gives the machines in the order expected, '' means none. Where a `report` is named, it
// gets the same query and must list the same machines. Days given as bounds are included: 丙,
// maintained on 1 May, is found both from and until that day. A worker who asks for somebody
// else's machines or records gets his own.
test.each<[name: keyof Endpoints, who: string, names: string, query?: object, report?: keyof Endpoints]>([
  // Teams work on each other's machines, so everybody finds those of the district.
  ['GET /Device/query', 'C1001', '丙甲乙'],
  ['GET /Device/query', 'C1001', '丙', { teamId: 'team-1-2', orgId: 'team-1-1' }],
  ['GET /Device/query', 'C1001', '甲乙', { orgId: '', type: 1 }],
  ['GET /Device/query', 'C1001', '甲', { deviceStatus: 2 }],
  ['GET /Device/query', 'C1001', '丙甲', { isCheck: 1 }],
  ['GET /Device/query', 'C1001', '乙', { categoryId: 'device-category-2' }],
  ['GET /Device/query', 'C1001', '丙甲', { blurry: '一型' }],
  ['GET /Device/query', 'C1001', '乙', { blurry: 'z3' }],
  ['GET /Device/query', 'C1001', '丙', { blurry: '贺国庆' }],
  ['GET /Device/pageQuery', 'B1001', '丙乙', { deviceStatus: 0 }],
  ['GET /Device/pageQuery', 'A1001', '甲乙', { liableId: 'user-C1002' }],
  // Those of the own unit come first.
  ['GET /Device/pageQueryApp', 'C1001', '乙甲丙'],
  ['GET /Device/pageQueryApp', 'B1001', '丙乙甲'],
  ['GET /Device/pageQueryApp', 'C1001', '甲丙', { isCheck: 1 }],
  ['GET /Device/pageQueryApp', 'C1001', '丙', { underTeam: 'team-1-2' }],
  ['GET /Device/pageQueryApp', 'C1001', '乙', { blurry: '二型' }],

  ['GET /DeviceCheckRecord/pageQueryMerge', 'C1001', '甲'],
  ['GET /DeviceCheckRecord/pageQueryMerge', 'B1001', '丙甲'],
  ['GET /DeviceCheckRecord/pageQueryMerge', 'B1001', '丙', { orgId: 'team-1-2' }],
  ['GET /DeviceCheckRecord/pageQueryMerge', 'B1001', '甲', { blurry: '梁宏伟' }],
  ['GET /DeviceCheckRecord/pageQueryRecent', 'B1001', '乙甲丙', {}, 'GET /DeviceCheckRecord/exportPdf'],
  ['GET /DeviceCheckRecord/pageQueryRecent', 'B1001', '甲丙', { blurry: '一型' }],
  ['GET /DeviceCheckRecord/pageQueryRecent', 'B1001', '丙', { teamId: 'team-1-2' }],
  // Found by who has checked them, whoever looks after them.
  ['GET /DeviceCheckRecord/pageQueryRecent', 'B1001', '丙', { blurry: '邓金山' }, 'GET /DeviceCheckRecord/exportPdf'],
  ['GET /DeviceCheckRecord/summaryPageApp', 'B1001', '丙甲', {}, 'GET /DeviceCheckRecord/exportSummaryPdf'],
  ['GET /DeviceCheckRecord/summaryPageApp', 'B1001', '丙', { blurry: '邓金山' }],
  ['GET /DeviceCheckRecord/summaryPageApp', 'B1001', '丙', { checkUserId: 'user-A1002' }],
  ['GET /DeviceCheckRecord/summaryPageApp', 'B1001', '', { checkUserId: 'user-A1002', yearMonth: '2027-06' }],
  ['GET /DeviceCheckRecord/summaryPageApp', 'C1001', '甲', { blurry: 'Z' }, 'GET /DeviceCheckRecord/exportSummaryPdf'],
  ['GET /DeviceCheckRecord/pageQueryApp', 'C1001', '乙甲丙'],
  ['GET /DeviceCheckRecord/pageQueryApp', 'C1001', '丙', { underTeam: 'team-1-2' }],

  ['GET /DeviceMaintainPlan/page', 'C1001', '乙甲丙'],
  ['GET /DeviceMaintainPlan/page', 'C1001', '乙甲', { isHandle: 0 }],
  ['GET /DeviceMaintainPlan/page', 'C1001', '丙', { isHandle: 1 }],
  ['GET /DeviceMaintainPlan/page', 'C1001', '甲丙', { blurry: '一型' }],
  ['GET /DeviceMaintainPlan/page', 'C1001', '丙', { orgId: 'team-1-2' }],
  ['GET /DeviceMaintainRecord/pageQueryApp', 'C1001', '甲乙'],
  ...(
    [
      ['C1001', '甲丙乙'],
      ['C1001', '甲丙', { maintainTimeBegin: '2027-05-01' }],
      ['C1001', '丙乙', { maintainTimeEnd: '2027-05-01' }],
      ['C1001', '乙', { blurry: '二型' }],
      ['C1001', '丙', { orgId: 'team-1-2' }],
      ['A1001', '甲乙', { maintainUserId: 'user-C1002' }],
    ] as const
  ).map(([who, names, query]): [keyof Endpoints, string, string, object | undefined, keyof Endpoints] => [
    ...(['GET /DeviceMaintainRecord/pageGroupByDeviceId', who, names, query] as const),
    'GET /DeviceMaintainRecord/mainPdf',
  ]),

  ['GET /DeviceReplace/selector', 'B1001', '甲丙乙'],
  ['GET /DeviceReplace/selector', 'B1001', '丙', { teamId: 'team-1-2' }],
  ['GET /DeviceReplace/selector', 'C1001', '', { orgId: 'team-1-2' }],
  ['GET /DeviceReplace/pageQueryApp', 'B1001', '乙甲丙', {}, 'GET /DeviceReplace/exportPdf'],
  ['GET /DeviceReplace/pageQueryApp', 'B1001', '丙', { replaceTimeYYYYMM: '2027-04' }, 'GET /DeviceReplace/exportPdf'],
  ['GET /DeviceReplace/pageQueryApp', 'B1001', '甲丙', { categoryId: 'device-category-1' }],
  ['GET /DeviceReplace/pageQueryApp', 'B1001', '乙', { blurry: '乙-1' }],
  ['GET /DeviceReplace/pageQueryApp', 'B1001', '丙', { orgId: 'team-1-2' }],
  ['GET /DeviceReplace/pageSummaryQuery', 'B1001', '乙甲', inMay, 'GET /DeviceReplace/SummaryexportPdf'],
  ['GET /DeviceReplace/pageSummaryQuery', 'B1001', '甲', { ...inMay, endMoeny: 10 }],
  ['GET /DeviceReplace/pageSummaryQuery', 'B1001', '乙', { ...inMay, startMoeny: 30 }],
  ['GET /DeviceReplace/pageSummaryQuery', 'B1001', '', { ...inMay, orgId: 'team-1-2' }],
])('%s: %s finds %s by %j', async (name, who, names, query = {}, report) => {
  // Some endpoints answer with a bare array, others with a page that has its rows in `content`.
  const found = (await get(who, name, query)) as unknown[] | { content: unknown[] }
  expect(namesIn(Array.isArray(found) ? found : found.content).join('')).toBe(names)
  if (!report) return
  // The answer is of no interest here, since the report itself is read from the mock.
  await get(who, report, query)
  // `lastCall` belongs to this row because the tests run one after another and the request was
  // awaited.
  expect(namesIn(storeReport.mock.lastCall![0].tables![0]!.rows).join('')).toBe(names)
})

/**
 * The id was made when the replacement was added, so it has to be looked up. It is needed while
 * the tables below are built, hence outside the tests.
 */
const [fitted] = (await get('B1001', 'GET /DeviceReplace/pageQueryApp', { blurry: '乙件' })).content
const [maintained] = (await get('B1001', 'GET /DeviceMaintainRecord/pageQueryApp')).content
/**
 * Seen by C1001, who leads team-1-1: `isOwner` is 0 for the machine of this team and 1 for those
 * of the next.
 */
const theirs = { underTeam: 'team-1-2' }
const ours = { underTeam: 'team-1-1' }

// Each row names a few fields of the first row found. Of the own team that is 乙 in the lists of
// machines, checks and plans, so the 10 May under `updatedTime` is its due day and not a time of
// change.
test.each<[name: keyof Endpoints, query: object, row: object]>([
  ['GET /Device/pageQueryApp', theirs, { isOwner: 0, updatedTime: '2027-06-01', liableName: '贺国庆', taskId: '' }],
  ['GET /Device/pageQueryApp', ours, { isOwner: 1, updatedTime: '2027-05-10', liableName: '梁宏伟' }],
  [
    'GET /Device/find',
    { id: machines.丙.id },
    { liableNumber: 'C1002', liablePhone: expect.stringMatching(/^1\d{10}$/) },
  ],
  ['GET /DeviceCheckRecord/pageQueryApp', theirs, { isOwner: 0, checkUserName: '邓金山', exNum: null, uncheckNum: 1 }],
  ['GET /DeviceCheckRecord/pageQueryApp', ours, { isOwner: 1, checkUserName: '朱庆丰', exNum: 1, uncheckNum: 0 }],
  ['GET /DeviceCheckRecord/pageQueryRecent', { teamId: 'team-1-2' }, { teamName: '综采一队生产二班', isChecked: 1 }],
  ['GET /DeviceMaintainPlan/page', { orgId: 'team-1-2' }, { isOwner: 0, liableOrgName: '综采一队生产二班' }],
  ['GET /DeviceMaintainPlan/page', { orgId: 'team-1-1' }, { isOwner: 1, lastMaintainTime: '2027-04-20 00:00:00' }],
  ['GET /DeviceMaintainRecord/findById', { id: maintained!.id }, { maintainCycle: '每月', createdName: '梁宏伟' }],
  ['GET /DeviceReplace/find', { id: fitted!.id }, { updatedBy: 'user-A1001', updatedTime: '2027-05-13 09:00:00' }],
])('%s tells a leader by %j: %j', async (name, query, row) => {
  const found = (await get('C1001', name, query)) as object | object[] | { content: object[] }
  // Brings three shapes to one: a page gives its `content`, an array is flattened by `flatMap`,
  // and a single object stays as it is. Fields that the table does not name are ignored.
  expect([found].flatMap(all => ('content' in all ? all.content : all))[0]).toMatchObject(row)
})

// Pages count from 0. With two to a page, page 1 holds the third visit and is the last. A page
// that is exactly full, three of three, is the last one too.
test.each([
  [2, 0, false],
  [2, 1, true],
  [3, 0, true],
])('of three visits in pages of %i, page %i is the last one: %j', async (size, page, last) => {
  const found = await get('B1001', 'GET /DeviceCheckRecord/pageQueryApp', { size, page })
  expect(found).toMatchObject({ last, totalElements: 3, number: page })
})

test('a unit has the categories of its machines', async () => {
  const of = async (unit: object) =>
    (await get('C1001', 'GET /DeviceCategory/query', unit)).map(({ categoryName }) => categoryName)
  // team-1-2 has 丙 alone and so one category. Without a unit both come, each of them once.
  expect([await of({ teamId: 'team-1-2' }), await of({})]).toEqual([['采掘设备'], ['采掘设备', '运输设备']])
})

const ofTeam = { 所属组织: '综采一队生产一班' }
/**
 * Device and month in one key, joined by an underscore: 'device-1-3_2027-05'.
 */
const inMay2027 = `${machines.乙.id}_2027-05`

// The facts tell in words what was searched for: status 2 becomes 闲置, an id becomes a name, and '
// 一型 ' loses its blanks. A period without an end runs until today, 13 May. The total for May is 30
// for 乙 and 10 for 甲, so 40.00元.
test.each<[name: keyof Endpoints, who: string, query: object, title: string, facts: object, row: unknown[]]>([
  [
    'GET /Device/exportPdf',
    'C1001',
    { deviceStatus: 2, categoryId: 'device-category-1', blurry: ' 一型 ' },
    '设备档案统计表',
    { ...ofTeam, 设备分类: '采掘设备', 设备状态: '闲置', 搜索内容: '一型' },
    ['甲机', 'Z2', '一型', '采掘设备', '闲置', '梁宏伟', '综采工作面'],
  ],
  [
    'GET /DeviceCheckRecord/exportPdf',
    'B1001',
    { blurry: 'Z3' },
    '点检记录统计表',
    { 所属组织: '综采一队', 搜索内容: 'Z3', 点检记录数量: 1 },
    ['乙机', 'Z3', '二型', '梁宏伟', '综采一队生产一班', '朱庆丰', '2027-05-13 09:00:00'],
  ],
  [
    'GET /DeviceCheckRecord/exportSummaryPdf',
    'B1001',
    { deviceId: machines.丙.id, checkUserId: 'user-A1002', yearMonth: '2027-05' },
    '点检汇总统计表',
    { 所属组织: '综采一队', 生成月份: '2027-05', 点检人: '邓金山' },
    ['Z1 丙机', '邓金山', '外观及连接螺栓', '每天', 1, 0, 0],
  ],
  [
    'GET /DeviceMaintainRecord/mainPdf',
    'A1001',
    { maintainUserId: 'user-A1001', blurry: 'Z2', maintainTimeBegin: '2027-05-02', maintainTimeEnd: '2027-05-12' },
    '保养记录统计表',
    { 保养人: '梁宏伟', 保养时间: '2027-05-02 至 2027-05-12' },
    ['甲机', 'Z2', '一型', '每月', '梁宏伟', '综采一队生产一班', '2027-05-10'],
  ],
  [
    'GET /DeviceMaintainRecord/pdf',
    'C1001',
    { deviceId: machines.甲.id, maintainTimeBegin: '2027-05-10' },
    '保养记录详情',
    { ...ofTeam, 设备名称: '甲机', 设备编码: 'Z2', 设备型号: '一型', 保养时间: '2027-05-10 至 2027-05-13' },
    ['2027-05-10', '保养甲', '梁宏伟', '2027-05-10 09:00:00'],
  ],
  [
    'GET /DeviceReplace/exportPdf',
    'B1001',
    { replaceTimeYYYYMM: '2027-05' },
    '换件记录统计表',
    { 生成月份: '2027-05', 所属组织: '综采一队', 换件总金额: '40.00元' },
    ['乙机', 'Z3', '二型', '梁宏伟', '2027-05-06', '30.00'],
  ],
  [
    'GET /DeviceReplace/GoodsexportExcelpdf',
    'C1001',
    { id: fitted!.id },
    '乙机换件登记记录',
    { 设备编码: 'Z3', 规格型号: '二型', 换件人: '梁宏伟', 换件时间: '2027-05-06', 换件总金额: '30.00元' },
    ['乙件', '', '乙-1', '15.00', 2, '30.00'],
  ],
  [
    'GET /DeviceReplace/SummaryexportPdf',
    'B1001',
    { ...inMay, orgId: 'team-1-1' },
    '设备换件金额统计表',
    { ...ofTeam, 生成月份: '2027-05', 换件总金额: '40.00元' },
    ['乙机', 'Z3', '二型', '30.00'],
  ],
  [
    'GET /DeviceReplace/SummaryIdexportPdf',
    'C1001',
    { replacsIds: inMay2027 },
    '乙机换件明细金额统计表',
    { ...ofTeam, 生成月份: '2027-05', 换件总金额: '30.00元' },
    ['乙件', '', '乙-1', '15.00', 2, '30.00'],
  ],
])('%s tells %s what it is about: %j', async (name, who, query, title, facts, row) => {
  await get(who, name, query)
  const report = storeReport.mock.lastCall![0]
  // Further facts may be there, but those named must have exactly these values.
  expect(report).toMatchObject({ title, facts })
  // The first row is compared whole, so the number of columns, their order and the format of sums
  // and times count as well.
  expect(report.tables![0]!.rows[0]).toEqual(row)
})
