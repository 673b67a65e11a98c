import { Role } from '../../../contract/core/roles'
import { MessageType } from '../../../contract/messages/types'
import { db } from '../../core/database'
import { daysAgo, idAt, pick, timeAgo } from '../../core/demo'
import { orgsOf, usersOf } from '../directory/service'
import { deviceTasks } from '../deviceTasks/tables'
import { sendMessage } from '../messages/service'
import { checkStandards, deviceCategories, deviceCheckItems, deviceChecks, devices } from './tables'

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
  ['调度绞车', 'DJC', 'JD-25', 1, '牵引力16kN'],
  ['局部通风机', 'TFJ', 'FBDNo6.3/2×30', 2, '风量630～260m³/min'],
]
const looks: [body: string, standard: string, fault: string][] = [
  ['外观及连接螺栓', '无变形、无缺失，螺栓紧固到位', '左侧护板螺栓缺失2个'],
  ['润滑系统', '油位在刻度范围内，无渗漏', '减速器结合面轻微渗油'],
  ['电气部分', '电缆无破损，防爆面清洁', '操作按钮回弹不灵活'],
  ['安全保护装置', '各项保护灵敏可靠', '急停保护动作迟缓'],
  ['运行声音与温度', '无异响，轴承温度不超过75℃', '电机端轴承有异响'],
]
const checkCycle = '每天'

/** Each team looks after some devices: some are due for their check or for maintenance, some have faults. */
export function devicesDemo(): void {
  db.insert(deviceCategories).values(categories).run()
  orgsOf('班组').forEach((team, t) => {
    const leader = usersOf([team.id], Role.leader)[0]!
    const members = usersOf([team.id], Role.member)
    for (let number = 0; number < 6; number++) {
      const [deviceName, code, specsModel, category, devicePerformance] = pick(models, t + number)
      const liableId = number % 3 === 2 ? leader.id : members[Math.floor(number / 3)]!.id
      const deviceId = `device-${t + 1}-${number + 1}`
      const hasFaults = number === 1 || number === 2
      db.insert(devices)
        .values({
          id: deviceId,
          deviceName,
          specsModel,
          devicePerformance,
          liableId,
          orgId: team.parentId!,
          teamId: team.id,
          categoryId: categories[category]!.id,
          deviceCode: `${code}-${String(t * 6 + number + 1).padStart(3, '0')}`,
          deviceNumber: `${2019 + (number % 4)}${String(t + 1).padStart(2, '0')}${number + 1}`,
          deviceStatus: Number(hasFaults),
          unit: '台',
          operationTime: `${2020 + (number % 4)}-0${1 + number}-15`,
          produceDate: `${2019 + (number % 4)}-0${1 + number}-02`,
          manufacturer: '矿山机械厂',
          factoryCode: `CC${1000 + t * 6 + number}`,
          useSite: pick(['综采工作面', '运输顺槽', '回风顺槽', '泵站硐室'], number),
        })
        .run()
      const standards = looks.map(([checkBody, checkStandard], sort) => ({
        id: `standard-${t + 1}-${number + 1}-${sort}`,
        deviceId,
        sort,
        checkBody,
        checkStandard,
        checkCycle,
      }))
      db.insert(checkStandards).values(standards).run()

      const isChecked = Number(![0, 3, 5].includes(number))
      const days = isChecked ? 1 + number : 0
      const createdTime = timeAgo(days, '06:00')
      const checkId = `check-${t + 1}-${number + 1}`
      const faults = looks.map(([, , fault], sort) => (hasFaults && sort % 3 === number % 3 ? fault : ''))
      db.insert(deviceChecks)
        .values({
          id: checkId,
          deviceId,
          checkCycle,
          checkDate: daysAgo(days),
          isChecked,
          ...(isChecked && { checkUserId: liableId, actualCheckTime: timeAgo(days, '09:10') }),
        })
        .run()
      db.insert(deviceCheckItems)
        .values(
          standards.map(({ id: standardId, sort, checkBody, checkStandard }) => ({
            id: `${checkId}-${sort}`,
            checkId,
            standardId,
            sort,
            checkBody,
            checkStandard,
            isNormal: isChecked ? Number(!!faults[sort]) : null,
            description: faults[sort]!,
          })),
        )
        .run()
      sendMessage(
        {
          type: MessageType.spotCheck,
          title: '设备点检提醒',
          context: `${deviceName}今日需要点检，请按时完成。`,
          receiveIds: [liableId],
          keyExtend: checkId,
        },
        createdTime,
      )

      const task = { deviceId, liableId, createdTime, checkId }
      db.insert(deviceTasks)
        .values({ ...task, id: idAt(createdTime), taskType: '1', isHandle: isChecked })
        .run()
      if (hasFaults)
        db.insert(deviceTasks)
          .values({
            ...task,
            id: idAt(createdTime),
            taskType: '2',
            createdBy: liableId,
            expectNum: faults.filter(Boolean).length,
          })
          .run()
      if (number)
        db.insert(deviceTasks)
          .values({
            ...task,
            checkId: '',
            id: idAt(createdTime),
            taskType: '0',
            createdBy: leader.id,
            isHandle: Number(number % 2 === 0),
          })
          .run()
    }
  })
}
