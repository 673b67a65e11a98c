import { MessageType } from '../../../contract/messages/types'
import { today } from '../../core/dates'
import { findUser, type User } from '../directory/service'
import { sendMessage } from '../messages/service'
import type { DailyTask } from './dailyWork'

type Group = Pick<DailyTask, 'directorId' | 'memberIds'>
type News = Group & Pick<DailyTask, 'taskName' | 'dailyTime' | 'taskNum' | 'unit'>
type Sender = Pick<User, 'id' | 'name'>

/** The director of some work, and those who carry it out with him. */
export const peopleOf = ({ directorId, memberIds }: Group) => [directorId, ...memberIds]

const nameOf = (day: string) => `${Number(day.slice(5, 7))}月${Number(day.slice(8))}日的`

/** Tells the people of a daily task that it is theirs, and who reports it. Those who have it already know, and so does he. */
export function announce(
  { taskName, directorId, memberIds, dailyTime, taskNum, unit }: News,
  from: Sender,
  known: string[] = [],
  sendTime?: string,
): void {
  const when = dailyTime > today() ? nameOf(dailyTime) : '今日'
  const context = `${from.name}向您下发了${when}任务“${taskName}”，数量${taskNum}${unit}。`
  const isNew = (id: string) => id !== from.id && !known.includes(id)
  const news = { type: MessageType.task, title: '任务下发' }
  sendMessage({ ...news, context, receiveIds: [directorId].filter(isNew) }, sendTime)
  const members = memberIds.filter(isNew)
  if (members.length)
    sendMessage(
      { ...news, context: `${context}由负责人${findUser(directorId)!.name}提交。`, receiveIds: members },
      sendTime,
    )
}

/**
 * Tells the people of a daily task that it is no longer theirs: all but who did it, and who has it still. The same work
 * of another day may still be.
 */
export function announceEnd(
  task: Group & Pick<DailyTask, 'taskName' | 'dailyTime'>,
  me: Sender,
  what: string,
  remaining: string[] = [],
): void {
  const when = task.dailyTime === today() ? '' : nameOf(task.dailyTime)
  const context = `${me.name}已将${when}任务“${task.taskName}”${what}，您无需再处理。`
  const receiveIds = peopleOf(task).filter(id => id !== me.id && !remaining.includes(id))
  sendMessage({ type: MessageType.task, title: '任务变更', context, receiveIds })
}
