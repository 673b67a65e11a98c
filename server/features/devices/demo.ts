import { Role } from '../../../contract/core/roles'
import { db } from '../../core/database'
import { daysAgo, idAt, pick, timeAgo } from '../../core/demo'
import { allOrgs, usersOf } from '../directory/service'
import { deviceTasks } from '../deviceTasks/tables'
import { deviceCheckItems, deviceChecks, devices } from './tables'

const models: [name: string, code: string, specs: string][] = [
  ['采煤机', 'CMJ', 'MG750/1940-WD'], ['刮板输送机', 'GBJ', 'SGZ1000/1400'], ['转载机', 'ZZJ', 'SZZ1000/400'], ['乳化液泵站', 'RHB', 'BRW400/31.5'],
  ['皮带输送机', 'PDJ', 'DSJ120/150/2×200'], ['移动变电站', 'YBD', 'KBSGZY-1600/10'], ['调度绞车', 'DJC', 'JD-25'], ['局部通风机', 'TFJ', 'FBDNo6.3/2×30'],
]
const items: [body: string, standard: string, fault: string][] = [
  ['外观及连接螺栓', '无变形、无缺失，螺栓紧固到位', '左侧护板螺栓缺失2个'],
  ['润滑系统', '油位在刻度范围内，无渗漏', '减速器结合面轻微渗油'],
  ['电气部分', '电缆无破损，防爆面清洁', '操作按钮回弹不灵活'],
  ['安全保护装置', '各项保护灵敏可靠', '急停保护动作迟缓'],
  ['运行声音与温度', '无异响，轴承温度不超过75℃', '电机端轴承有异响'],
]

/** Each team looks after some devices: one is due for its check, one for maintenance, one has faults. */
export function devicesDemo(): void {
  allOrgs().filter(({ organizationLevel }) => organizationLevel === '班组').forEach(({ id: orgId }, team) => {
    const [leader] = usersOf([orgId], Role.leader)
    const members = usersOf([orgId], Role.member)
    for (let number = 0; number < 6; number++) {
      const [deviceName, code, specsModel] = pick(models, team + number)
      const liable = number % 3 === 2 ? leader! : members[Math.floor(number / 3)]!
      const deviceId = `device-${team + 1}-${number + 1}`
      db.insert(devices).values({ id: deviceId, deviceName, specsModel, orgId, deviceCode: `${code}-${String(team * 6 + number + 1).padStart(3, '0')}`, liableId: liable.id }).run()

      const isOpen = number % 3 === 0
      const hasFaults = number === 1 || number === 2
      const createdTime = timeAgo(isOpen ? 0 : 1 + number, '06:00')
      const checkId = `check-${team + 1}-${number + 1}`
      db.insert(deviceChecks).values({
        id: checkId, deviceId, checkCycle: '日检', checkDate: daysAgo(isOpen ? 0 : 1 + number), isChecked: Number(!isOpen),
        ...!isOpen && { checkUserId: liable.id, actualCheckTime: createdTime },
      }).run()
      db.insert(deviceCheckItems).values(items.map(([checkBody, checkStandard, fault], sort) => {
        const isFaulty = hasFaults && sort % 3 === number % 3
        return { id: `${checkId}-${sort}`, checkId, sort, checkBody, checkStandard, isNormal: isOpen ? null : Number(isFaulty), checkResult: isFaulty ? fault : '' }
      })).run()

      const task = { deviceId, liableId: liable.id, createdTime, checkId }
      db.insert(deviceTasks).values({ ...task, id: idAt(createdTime), taskType: '1', isHandle: Number(!isOpen) }).run()
      if (hasFaults) db.insert(deviceTasks).values({ ...task, id: idAt(createdTime), taskType: '2', createdBy: leader!.id, expectNum: items.filter((_, sort) => sort % 3 === number % 3).length }).run()
      if (number % 2) db.insert(deviceTasks).values({ ...task, checkId: '', id: idAt(createdTime), taskType: '0', createdBy: leader!.id, isHandle: Number(number === 5) }).run()
    }
  })
}
