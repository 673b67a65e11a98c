import { lt } from 'drizzle-orm'
import { MessageType } from '../../../contract/messages/types'
import { db } from '../../core/database'
import { daysAgo, timeAgo } from '../../core/demo'
import { users } from '../directory/tables'
import { sendMessage } from './service'
import { messages } from './tables'

const { system, deadline, maintenance } = MessageType

/** Messages to everybody. Those about tasks, issues, checks and learning come with the demo of their features. */
const news = [
  {
    daysAgo: 12,
    type: system,
    title: '系统升级',
    context: '本周六22:00至24:00系统升级，期间暂停使用，请提前提交当班数据。',
  },
  { daysAgo: 4, type: maintenance, title: '保养提醒', context: '本月设备集中保养已开始，请责任人按计划完成。' },
  {
    daysAgo: 2,
    type: deadline,
    title: '到期提醒',
    context: '部分人员的安全培训合格证将在30天内到期，\n请及时联系安培中心复训。',
  },
  { daysAgo: 0, type: system, title: '安全提示', context: '主斜井台阶淋水湿滑，入井请走防滑通道，扶好扶手。' },
]

/** Has to run last, because it marks all older messages as read. */
export function messagesDemo(): void {
  const receiveIds = db
    .select({ id: users.id })
    .from(users)
    .all()
    .map(({ id }) => id)
  for (const { daysAgo, ...message } of news) sendMessage({ ...message, receiveIds }, timeAgo(daysAgo, '07:30'))
  db.update(messages)
    .set({ isRead: 1 })
    .where(lt(messages.sendTime, daysAgo(2)))
    .run()
}
