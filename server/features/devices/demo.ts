/*
 * Fills the database with teams' devices and a believable past for them. devicesDemo sets the
 * order: devices and their standards come first, then the periods in which checks fall due, then
 * the visits that close most of these, and then faults written into those visits. Only today's
 * checks go through visitDevice; the older past is written straight into the tables, partly in
 * SQL. The steps rely on shared patterns for ids and on six devices per team, so a change to
 * either touches several functions.
 */
import { asc, eq, inArray, sql } from 'drizzle-orm'
import { Role } from '../../../contract/core/roles'
import { db } from '../../core/database'
import { today } from '../../core/dates'
import { daysAgo, idAt, pick, timeAgo } from '../../core/demo'
import { demoPicture, demoSignatures } from '../../core/demoPictures'
import { deviceTasks } from '../deviceTasks/tables'
import { orgsOf, usersOf, type User } from '../directory/service'
import { users } from '../directory/tables'
import { nextPeriod, type Cycle } from './calendar'
import { openDay, openPeriods } from './opening'
import { currentChecks, itemsOf, openFaultsAt, visitDevice, type Device, type Look } from './service'
import {
  checkStandards,
  deviceCategories,
  devices,
  dueChecks,
  faults,
  maintainPlans,
  maintainRecords,
  visits,
} from './tables'

const categories = [
  { id: 'device-category-1', categoryName: '采掘设备', categoryCode: 'CJ' },
  { id: 'device-category-2', categoryName: '运输设备', categoryCode: 'YS' },
  { id: 'device-category-3', categoryName: '机电通风设备', categoryCode: 'JD' },
]
const models: [name: string, code: string, specs: string, category: number, performance: string][] = [
  ['采煤机', 'CMJ', 'MG750/1940-WD', 0, '截割功率2×750kW，采高2.2～4.5m'],
  ['刮板输送机', 'GBJ', 'SGZ1000/1400', 0, '输送能力2000t/h'],
  ['转载机', 'ZZJ', 'SZZ1000/400', 1, '输送能力2200t/h'],
  ['乳化液泵站', 'RHB', 'BRW400/31.5', 2, '公称压力31.5MPa'],
  ['皮带输送机', 'PDJ', 'DSJ120/150/2×200', 1, '带宽1200mm，带速3.15m/s'],
  ['移动变电站', 'YBD', 'KBSGZY-1600/10', 2, '额定容量1600kVA'],
  ['调度绞车', 'JDC', 'JD-25', 1, '牵引力16kN'],
  ['局部通风机', 'TFJ', 'FBDNo6.3/2×30', 2, '风量630～260m³/min'],
]
/**
 * The place in this list is the sort number of a standard and part of its id. The first three must
 * stay daily: faults are only given to these, because a visit on an ordinary day may have looked
 * at nothing else.
 */
const looks: [cycle: Cycle, body: string, standard: string, fault: string, remedy: string][] = [
  ['每天', '外观及连接螺栓', '无变形、无缺失，螺栓紧固到位', '左侧护板螺栓缺失2个', '已补齐螺栓并紧固'],
  ['每天', '润滑系统', '油位在刻度范围内，无渗漏', '减速器结合面渗油', '更换密封垫，补油至标准油位'],
  ['每天', '运行声音与温度', '无异响，轴承温度不超过75℃', '电机端轴承有异响', '轴承加注润滑脂，异响消除'],
  ['每周', '电气部分', '电缆无破损，防爆面清洁', '操作按钮回弹不灵活', '更换操作按钮'],
  ['每周', '安全保护装置', '各项保护灵敏可靠', '急停保护动作迟缓', '调整急停拉线，试验三次正常'],
  ['每月', '绝缘电阻', '绝缘电阻不低于1MΩ', '绝缘电阻偏低', '烘干接线腔后复测合格'],
  ['每季度', '减速器油质', '油液无乳化、无金属屑', '油液轻微乳化', '更换齿轮油'],
  ['每年', '主要受力部件探伤', '无裂纹', '销轴表面有划痕', '更换销轴'],
]
const upkeep = [
  '清理电机散热片，各润滑点加注润滑脂',
  '更换液压油滤芯，检查油管接头',
  '紧固地脚螺栓，校正联轴器',
  '清扫防爆腔，测试漏电保护',
]

/** How many days of checks lie behind the demo. */
const HISTORY = 100
/** When each device had a fault that has been put right since. */
const faultyDays = [6, 19, 41, 77]

/**
 * t and number count from 0, the ids from 1. The third device of the second team has t 1 and
 * number 2, so it becomes device-2-3 with index 1 * 6 + 2 = 8 and a code ending in 009. A seventh
 * device in a team would take the code number of the next team's first.
 */
function addDevice(number: number, t: number, teamId: string, orgId: string, people: User[]) {
  const [deviceName, code, specsModel, category, devicePerformance] = pick(models, t + number)
  const index = t * 6 + number
  const id = `device-${t + 1}-${number + 1}`
  const device = {
    id,
    deviceName,
    deviceMap: demoPicture(`machine-${code}`),
    specsModel,
    devicePerformance,
    // The leader has every third one, two members the others.
    liableId: people[number % 3 === 2 ? 0 : 1 + Math.floor(number / 3)]!.id,
    orgId,
    teamId,
    categoryId: categories[category]!.id,
    deviceCode: `${code}-${String(index + 1).padStart(3, '0')}`,
    deviceNumber: `${2019 + (number % 4)}${String(t + 1).padStart(2, '0')}${number + 1}`,
    unit: '台',
    operationTime: `${2020 + (number % 4)}-0${1 + number}-15`,
    produceDate: `${2019 + (number % 4)}-0${1 + number}-02`,
    manufacturer: '矿山机械厂',
    factoryCode: `CC${1000 + index}`,
    useSite: pick(['综采工作面', '运输顺槽', '回风顺槽', '泵站硐室'], number),
    createdTime: timeAgo(400 - index, '09:00'),
  }
  db.insert(devices).values(device).run()
  db.insert(checkStandards)
    .values(
      looks.map(([checkCycle, checkBody, checkStandard], sort) => ({
        id: `standard-${t + 1}-${number + 1}-${sort}`,
        deviceId: id,
        sort,
        checkBody,
        checkStandard,
        checkCycle,
      })),
    )
    .run()
  return device
}

/**
 * Must give the same id as the SQL in closePast, since addFault finds visits by it: device-1-1 on
 * 2027-05-12 gives device-1-1-v20270512.
 */
const visitAt = (deviceId: string, day: string) => `${deviceId}-v${day.replaceAll('-', '')}`

/**
 * Most checks of the past were done, each early in its period; some were missed. Of the longer
 * periods that still last, those of the devices that are checked today are done.
 */
function closePast(): void {
  // Daily checks count on their own day, longer ones on the second day of their period, where they
  // share a visit id with that day's daily check. Of 23 possible remainders two mean missed. For
  // periods that still last, the first day must lie before yesterday, so that the second day is
  // already past.
  db.run(sql`
    update ${dueChecks} set counts_on = date(first_day, case check_cycle when '每天' then '0 days' else '1 days' end),
      visit_id = device_id || '-v' || strftime('%Y%m%d', first_day, case check_cycle when '每天' then '0 days' else '1 days' end)
    from device where device.id = device_id and (
      (last_day < ${today()} and (cast(julianday(first_day) as integer) * 5 + device.rowid * 3) % 23 > 1)
      or (last_day >= ${today()} and first_day < date(${today()}, '-1 days') and device.rowid % 6 in (2, 3, 5)))`)
  // Turns the checks just closed into visits. Grouping by visit_id merges the cycles done on one
  // day, and seen gathers the standards of them all as being in order. Minutes and seconds start
  // at 10 to keep two digits: rowid 2 gives 07:12:24.
  db.run(sql`
    insert into ${visits} (id, device_id, day, check_time, check_user_id, signature_url, seen)
    select visit_id, device.id, counts_on,
      counts_on || ' 07:' || (10 + device.rowid % 50) || ':' || (10 + device.rowid * 7 % 50), user.id, user.signature_url,
      json_group_array(json_object('standardId', standard.id, 'isNormal', 0))
    from ${dueChecks} as due join device on device.id = due.device_id join user on user.id = device.liable_id
      join ${checkStandards} as standard on standard.device_id = due.device_id and standard.check_cycle = due.check_cycle
    where visit_id is not null group by visit_id`)
}

/** What was wrong with one of the first things of a device from one day on, as every visit since has seen it. */
function addFault(device: Device, sort: number, days: string[], handling: Partial<typeof faults.$inferInsert>): void {
  const wanted = days.map(day => visitAt(device.id, day))
  // Days on which the check was missed have no visit and drop out. The earliest visit left is the
  // one that found the fault; if there is none, no fault is added.
  const seenOn = db.select().from(visits).where(inArray(visits.id, wanted)).orderBy(asc(visits.day)).all()
  const [first] = seenOn
  if (!first) return
  const fault = {
    id: idAt(first.checkTime),
    deviceId: device.id,
    standardId: `${device.id.replace('device', 'standard')}-${sort}`,
    visitId: first.id,
    foundBy: first.checkUserId,
    foundTime: first.checkTime,
    description: looks[sort]![3],
    imgList: [],
  }
  db.insert(faults)
    .values({ ...fault, ...handling })
    .run()
  const { standardId, description, imgList, id: faultId } = fault
  // Later visits point to the same fault by its id instead of getting one of their own, and each
  // counts it once in faultNum.
  for (const { id, seen, faultNum } of seenOn)
    db.update(visits)
      .set({
        faultNum: faultNum + 1,
        seen: seen.map(one =>
          one.standardId === standardId ? { standardId, isNormal: 1, description, imgList, faultId } : one,
        ),
      })
      .where(eq(visits.id, id))
      .run()
}

/** Faults of the last months, each put right a day later. */
function addPastFaults(all: Device[], nameOf: (id: string) => string): void {
  for (const [index, device] of all.entries())
    for (const [turn, ago] of faultyDays.entries()) {
      // Stays within the three daily things and varies them from one fault to the next. For index
      // 7 and turn 0 it is thing 1, found 6 + 2 = 8 days ago and put right 7 days ago.
      const sort = (index + turn) % 3
      addFault(device, sort, [daysAgo(ago + (index % 5))], {
        isHandle: 1,
        handleBy: device.liableId,
        handleByName: nameOf(device.liableId),
        handleTime: timeAgo(ago + (index % 5) - 1, '10:30'),
        handleResult: looks[sort]![4],
      })
    }
}

/** Nobody has put this right for days. */
function leaveOpen(device: Device): void {
  // Past faults are at least six days old, so these four days do not overlap with them.
  addFault(device, 1, [1, 2, 3, 4].map(daysAgo), {})
  const fault = openFaultsAt(device.id).values().next().value
  // Without a visit on those days there is no fault, and so nothing to hand over as a task.
  if (!fault) return
  db.insert(deviceTasks)
    .values({
      ...{ id: `task-${fault.visitId}-faults`, taskType: '2', sourceId: fault.visitId, expectNum: 1 },
      ...{ deviceId: device.id, liableId: device.liableId, createdBy: fault.foundBy, createdTime: fault.foundTime },
    })
    .run()
}

/** Maintenance of the last months. The first device and the last one of a team are due again. */
function addMaintenance(all: Device[]): void {
  const cycleOf = (index: number) => pick<Cycle>(['每月', '每季度', '每月', '每周'], index)
  // Places 0 and 5 within a team were last maintained 35 days ago, the others two to five days
  // ago: index 7 is place 1 and gives 2 + 3 = 5. dueDay below splits them in the same way, so the
  // two conditions must agree.
  const lastTime = (index: number) => timeAgo(index % 6 && index % 6 !== 5 ? 2 + (index % 4) : 35, '14:30')
  db.insert(maintainPlans)
    .values(
      all.map(({ id }, index) => ({
        id: id.replace('device', 'maintain-plan'),
        deviceId: id,
        maintainCycle: cycleOf(index),
        lastMaintainTime: lastTime(index),
        dueDay: index % 6 && index % 6 !== 5 ? nextPeriod(cycleOf(index), today()) : today(),
      })),
    )
    .run()
  // Three records for each device; the newest has the time that its plan gives as the last one.
  db.insert(maintainRecords)
    .values(
      all.flatMap(({ id: deviceId, liableId }, index) =>
        [lastTime(index), timeAgo(66, '15:10'), timeAgo(97, '14:50')].map((maintainTime, turn) => ({
          id: idAt(maintainTime),
          deviceId,
          maintainTime,
          description: pick(upkeep, index + turn),
          maintainUserId: liableId,
          createdTime: maintainTime,
        })),
      ),
    )
    .run()
}

/**
 * What was done today: by a member who knows of a fault, by the leader who finds a new one, and by another
 * member who has not looked at everything.
 */
function checkToday(teamDevices: { id: string; liableId: string }[], people: User[]): void {
  // Number 1 is the device on which leaveOpen left thing 1 broken, so its fault is seen again.
  // Number 2 belongs to the leader, who finds thing 2. Number 4 matches none of the three daily
  // things and leaves the last unanswered.
  for (const number of [1, 2, 4]) {
    const { id: deviceId, liableId } = teamDevices[number]!
    const person = people.find(({ id }) => id === liableId)!
    const [daily] = currentChecks(deviceId)
    const seen = itemsOf(daily!).map((item, sort): Look => {
      const isFaulty = number === sort
      const isAbnormal = isFaulty ? 1 : number === 4 && sort === 2 ? null : 0
      return { ...item, isAbnormal, description: isFaulty ? looks[sort]![3] : '' }
    })
    visitDevice([daily!], seen, person, { signatureUrl: person.signatureUrl })
  }
}

/** Each team looks after some devices, with months of checks, faults and maintenance behind them. */
export function devicesDemo(): void {
  db.insert(deviceCategories).values(categories).run()
  const signatures = demoSignatures()
  const teams = orgsOf('班组').map((team, t) => {
    // Leaders come first because addDevice takes place 0 for the leader, and it needs all three
    // places filled.
    const people = [...usersOf([team.id], Role.leader), ...usersOf([team.id], Role.member)]
      .slice(0, 3)
      .map((person, index) => ({ ...person, signatureUrl: pick(signatures, t + index) }))
    // closePast copies the signature from the user table into the visits, so it has to be stored
    // before that.
    for (const { id, signatureUrl } of people) db.update(users).set({ signatureUrl }).where(eq(users.id, id)).run()
    return { people, devices: [0, 1, 2, 3, 4, 5].map(number => addDevice(number, t, team.id, team.parentId!, people)) }
  })
  // A fitter of the same district looks after what the miners work with.
  const kept = teams[0]!.devices[3]!
  kept.liableId = teams.find(({ people }) => people[0]!.orgId === 'team-1-3')!.people[1]!.id
  // The change is made both in the object, which checkToday reads later, and in the table, from
  // which the rows below are read.
  db.update(devices).set({ liableId: kept.liableId }).where(eq(devices.id, kept.id)).run()
  const all = db.select().from(devices).all()
  const names = new Map(teams.flatMap(({ people }) => people).map(({ id, name }) => [id, name]))
  addMaintenance(all)
  // closePast only updates due checks that are already there, so the periods of the last hundred
  // days are gone through first. The result itself is not needed.
  Array.from(openPeriods(daysAgo(HISTORY)))
  closePast()
  addPastFaults(all, id => names.get(id)!)
  // The second device of each team, the one that checkToday visits as number 1.
  for (const device of all) if (device.id.endsWith('-2')) leaveOpen(device)
  Array.from(openDay())
  for (const { people, devices } of teams) checkToday(devices, people)
  // The visits from closePast went in without touching their devices, so the latest one is looked
  // up at the end. A device without visits gets null in both columns.
  db.run(sql`update ${devices} set (last_visit_id, last_visit_time) = (select id, check_time from ${visits}
    where device_id = device.id order by check_time desc limit 1)`)
}
