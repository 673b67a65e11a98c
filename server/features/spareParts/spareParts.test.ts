/*
 * Tests the spare parts endpoints through a test server, from registration to stock, lists and
 * monthly amounts. The tests share one database that already holds data, so they compare before
 * and after, search for names of their own or use months far in the past. The helpers shelf and
 * form supply fresh stock and a valid request, and each case changes only what it is about.
 */
import { and, eq } from 'drizzle-orm'
import { expect, test } from 'vitest'
import { sum } from '../../../contract/core/amounts'
import { client } from '../../core/database'
import { addDays, today } from '../../core/dates'
import { testServer } from '../../testing'
import { findUser } from '../directory/service'
import { addStock, findStock } from '../stock/service'
import { stockGoods } from '../stock/tables'

const { call, get } = await testServer()

/**
 * Raised by every call of shelf, so each test gets a stock row of its own that can be found by
 * price.
 */
let price = 70_000
/** Ten of something that nothing else costs as much as. */
function shelf(orgId = 'team-1-1') {
  addStock(orgId, { goodsCode: 'WZ020101', price: (price += 0.1), num: 10 })
  // Repeated adding of 0.1 leaves a binary tail, so the price is rounded to two decimals for the
  // lookup.
  const where = and(eq(stockGoods.orgId, orgId), eq(stockGoods.price, Number(price.toFixed(2))))
  const [row] = findStock(where)
  // The goods can be sent as a form row straight away, and left reads the stock anew at each call.
  return { goods: { ...row!, id: '', replaceNum: 1 as string | number }, left: () => findStock(where)[0]!.num }
}
/**
 * It has no goods code, so it is taken as typed by hand and touches no shelf. Price and quantity
 * are text here, to cover that form of input too.
 */
const typed = { id: '', name: '自制垫片', specsModel: 'D-20', unit: '个', price: '0.35', replaceNum: '1.5' }

/**
 * A valid request of A1001 for today; rest overrides single fields.
 */
const form = (deviceReplaceGoods: object[], rest = {}) => ({
  deviceId: 'device-1-4',
  replaceTime: today(),
  personType: '本单位人员',
  replaceUserId: 'user-A1001',
  replaceUserName: '',
  userOrgId: 'team-1-1',
  orgId: 'team-1-1',
  deviceReplaceGoods,
  ...rest,
})
const month = { replaceTimeYYYYMM: today().slice(0, 7) }

test('parts leave the stock with their registration, and what they cost is the same everywhere', async () => {
  const { goods, left } = shelf()
  // Adds up all devices that C1001 can see, so the data already present is part of it and only the
  // difference counts.
  const amount = async () =>
    sum(
      (await get('C1001', 'GET /DeviceReplace/pageSummaryQuery', { mouth: today(), size: 1000 })).content.map(
        row => row.moeny,
      ),
    )
  const before = await amount()
  await get(
    'A1001',
    'POST /DeviceReplace/add',
    form([typed, { ...goods, replaceNum: '2.5' }, { ...goods, replaceNum: 3 }]),
  )
  // Two rows draw on the same shelf, 10 - 2.5 - 3 = 4.5, and the typed row takes nothing.
  expect(left()).toBe(4.5)

  const { content } = await get('C1001', 'GET /DeviceReplace/pageQueryApp', {
    ...month,
    userOrgId: 'team-1-1',
    blurry: 'D-20',
  })
  // 0.525 is rounded to the cent before it is added to the rest.
  const money = sum([0.53, goods.price * 5.5])
  // This is the first shelf, at 70000.10, so the sum is 0.53 + 175000.25 + 210000.30 = 385001.08.
  expect(content).toMatchObject([
    { replaceMoney: money, device: { deviceCode: expect.any(String) }, replaceTime: today() },
  ])
  const { deviceReplaceGoods } = await get('C1001', 'GET /DeviceReplace/find', { id: content[0]!.id })
  // The rows must come back in the order of the form, with text turned into numbers.
  expect(deviceReplaceGoods).toMatchObject([
    { goodsName: '自制垫片', goodsCode: '', specsModel: 'D-20', unit: '个', price: 0.35, replaceNum: 1.5 },
    { goodsName: goods.name, goodsCode: 'WZ020101', replaceNum: 2.5 },
    { replaceNum: 3 },
  ])
  // The monthly amount must grow by exactly what the record states.
  expect(await amount()).toBe(sum([before, money]))
  // The code is sent in lower case to show that the search ignores case. Other records may hold
  // the same code, so the result need only contain this one.
  const byCode = await get('C1001', 'GET /DeviceReplace/pageQueryApp', { ...month, blurry: 'wz020101' })
  expect(byCode.content.map(({ id }) => id)).toContain(content[0]!.id)
})

// Each case has a name, a function that spoils a valid form, and the expected message. In the
// first, 6 + 5 = 11 exceeds the 10 in stock though neither row does so alone; the typed row counts
// as row 1, so the message names row 2.
test.each<[string, (goods: object) => object, string]>([
  [
    'more than is free',
    goods => form([typed, { ...goods, replaceNum: 6 }, { ...goods, replaceNum: 5 }]),
    '第2行，采煤机截齿库存不足，可用数量为10个',
  ],
  ['three decimals', goods => form([{ ...goods, replaceNum: '1.005' }]), '采煤机截齿：换件数量是8位整数2位小数'],
  ['nothing of something', goods => form([{ ...goods, replaceNum: '0.00' }]), '采煤机截齿：换件数量不能为0'],
  ['goods that are gone', goods => form([goods, { ...goods, price: 1 }]), '采煤机截齿不在库存中'],
  ['goods of somebody else', goods => form([{ ...goods, orgId: 'team-2-1' }]), '采煤机截齿不在库存中'],
  [
    'a price that nothing has',
    goods => form([goods, { ...typed, price: '100000000' }]),
    '自制垫片：单价是8位整数2位小数',
  ],
  ['no goods', () => form([]), '请选择物资'],
  ['no device', goods => form([goods], { deviceId: '' }), '请选择设备'],
  ['a device of another district', goods => form([goods], { deviceId: 'device-9-1' }), '请选择设备'],
  [
    'what is done the day after tomorrow',
    goods => form([goods], { replaceTime: addDays(today(), 2) }),
    '换件时间不能晚于今天',
  ],
  ['the work of other units', goods => form([goods], { replaceUserId: 'user-C1004' }), '请选择换件人'],
  ['nobody who did it', goods => form([goods], { replaceUserId: '' }), '请选择换件人'],
])('%s is refused and changes nothing', async (_, sent, msg) => {
  const { goods, left } = shelf()
  const count = async () => (await get('B1001', 'GET /DeviceReplace/pageQueryApp', month)).totalElements
  const before = await count()
  expect(await call('A1001', 'POST /DeviceReplace/add', sent(goods))).toMatchObject({ code: 1, msg })
  // Several cases put a valid row before the bad one, so this also shows that no part of a refused
  // form is kept.
  expect([left(), await count()]).toEqual([10, before])
})

test('work of people from outside belongs to the unit that registered it', async () => {
  // An empty replaceUserId is accepted because the person is from outside; the same value is
  // refused for the unit's own people.
  const outside = (name: string) =>
    form([{ ...typed, name }], { personType: '外单位人员', replaceUserId: '', userOrgId: '' })
  await get('C1001', 'POST /DeviceReplace/add', outside('外单位甲'))
  await get('B1001', 'POST /DeviceReplace/add', outside('外单位乙'))
  const found = async (who: string, blurry: string, units: object) =>
    (await get(who, 'GET /DeviceReplace/pageQueryApp', { ...month, ...units, blurry })).content.map(
      row => row.replaceUserName,
    )
  // A1001 finds one of the two, since the other was registered by B1001 and belongs to a unit
  // above his team.
  expect(await found('A1001', '外单位', { userOrgId: 'team-1-1' })).toEqual(['外单位人员'])
  // A district names its teams only, and means its own people too.
  expect(await found('B1001', '外单位', { orgIdList: 'team-1-1,team-1-2' })).toEqual(['外单位人员', '外单位人员'])
  expect(await found('B1001', '外单位乙', { orgIdList: 'team-1-1' })).toEqual(['外单位人员'])
  // What somebody has done is the work of his team, whoever registers it.
  await get('B1001', 'POST /DeviceReplace/add', form([{ ...typed, name: '代登记' }]))
  // An empty rest shows that the record is listed once.
  const [record, ...others] = (await get('C1001', 'GET /DeviceReplace/pageQueryApp', { blurry: '代登记' })).content
  expect([record!.replaceUserName, others]).toEqual([findUser('user-A1001')!.name, []])
  expect(await get('C1001', 'GET /DeviceReplace/find', { id: record!.id })).toMatchObject({ updatedBy: 'user-B1001' })
})

test('the parts of a device in a month come in the order that is asked for', async () => {
  // The costs are 5, 3 and 2 and the quantities 1, 3 and 2, so ordering by cost and ordering by
  // quantity give different results.
  const rows = [
    ['甲', 5, 1],
    ['乙', 1, 3],
    ['丙', 1, 2],
  ].map(([name, price, replaceNum]) => ({ name, price, replaceNum }))
  // A leap day in a long past month keeps other data out and tests the end of a short month.
  await get('A1001', 'POST /DeviceReplace/add', form(rows, { deviceId: 'device-1-6', replaceTime: '2020-02-29' }))
  // An upper limit of 0 must not hide the device. The default lets an empty list fail at the
  // comparison with 10 and not while it is unpacked.
  const [{ replacsIds, moeny } = { replacsIds: '', moeny: 0 }] = (
    await get('A1001', 'GET /DeviceReplace/pageSummaryQuery', { mouth: '2020-02-01', startMoeny: 0, endMoeny: 0 })
  ).content
  expect(moeny).toBe(10)
  // The position in this list is the value sent as desc, and 0 keeps the order of registration.
  for (const [desc, order] of ['甲乙丙', '丙乙甲', '甲乙丙', '乙丙甲', '甲丙乙'].entries()) {
    const { content } = await get('C1001', 'GET /DeviceReplace/pageSummaryId', { replacsIds, desc })
    expect(content.map(({ goodsName }) => goodsName).join(''), String(desc)).toBe(order)
  }
  // Only 乙 costs between 3 and 4, at 1 × 3 = 3.
  const within = { replacsIds, startMoeny: 3, endMoeny: 4 }
  expect((await get('C1001', 'GET /DeviceReplace/pageSummaryId', within)).content).toMatchObject([{ goodsName: '乙' }])
})

test('what a device has cost is the same for whoever asks, whoever has fitted the parts', async () => {
  // Copies a device under an id with an underscore, which the id of an amount must survive when it
  // is split again. The copy starts without any replacements.
  client.exec(
    "INSERT INTO device SELECT 'drill_2', 'ZJ_2', device_name, device_number, specs_model, category_id, device_status, org_id, team_id, liable_id, is_check, unit, device_performance, device_map, operation_time, manufacturer, factory_code, produce_date, use_site, description, info_file_list, case_file_list, created_time, last_visit_id, last_visit_time FROM device WHERE id = 'device-1-4'",
  )
  // The last day of the month has to count as part of it.
  const sent = { deviceId: 'drill_2', replaceTime: '2020-03-31' }
  await get('A1001', 'POST /DeviceReplace/add', form([{ ...typed, price: 1 }], sent))
  await get(
    'C1003',
    'POST /DeviceReplace/add',
    form([{ ...typed, price: 2 }], { ...sent, replaceUserId: 'user-C1003' }),
  )
  for (const who of ['A1001', 'C1001', 'B1001']) {
    const orgId = findUser(`user-${who}`)!.orgId
    const { content } = await get(who, 'GET /DeviceReplace/pageSummaryQuery', { mouth: '2020-03-01', orgId })
    // Both rows have the typed quantity of 1.5, so 1 × 1.5 + 2 × 1.5 = 4.5, although people of two
    // teams did the work.
    expect(content).toMatchObject([{ deviceCode: 'ZJ_2', moeny: 4.5 }])
    const parts = await get(who, 'GET /DeviceReplace/pageSummaryId', { replacsIds: content[0]!.replacsIds })
    expect(parts.content.map(({ price }) => price)).toEqual([1, 2])
  }
  // C1003 fitted one of the parts, but the device was not with his team, so no amount appears for
  // him.
  expect((await get('C1003', 'GET /DeviceReplace/pageSummaryQuery', { mouth: '2020-03-01' })).content).toEqual([])
})
