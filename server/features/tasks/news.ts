import { MessageType } from '../../../contract/messages/types'
import { today } from '../../core/dates'
import type { Me } from '../../core/session'
import { sendMessage } from '../messages/service'
import type { DailyTask } from './dailyWork'

type News = Pick<DailyTask, 'taskName' | 'directorId' | 'dailyTime' | 'taskNum' | 'unit'>

/** Tells the director of a daily task that it is his, unless he has given it to himself. */
export function announce(
  { taskName, directorId, dailyTime, taskNum, unit }: News,
  from: { id: string; name: string },
  sendTime?: string,
): void {
  if (directorId === from.id) return
  const [, month, day] = dailyTime.split('-').map(Number)
  const when = dailyTime > today() ? `${month}月${day}日的` : '今日'
  const context = `${from.name}向您下发了${when}任务“${taskName}”，数量${taskNum}${unit}。`
  sendMessage({ type: MessageType.task, title: '任务下发', context, receiveIds: [directorId] }, sendTime)
}

/** Tells the director of a daily task that it is no longer his, unless it was he who ended it. */
export function takeBack({ taskName, directorId }: DailyTask, me: Me, what: string): void {
  const context = `${me.name}已将任务“${taskName}”${what}，您无需再处理。`
  if (directorId !== me.id)
    sendMessage({ type: MessageType.task, title: '任务变更', context, receiveIds: [directorId] })
}
