import { $api, isDone } from '../../../core/api'
import { once } from '../../../core/guards'
import { getUserId } from '../../../core/session'
import { success } from '../../../platform/feedback'

const take = (examId: string, entryId?: string) =>
  entryId
    ? $api.post('/ExamDetail/collectiondel', { id: entryId })
    : $api.post('/ExamDetail/deleteByuserIdandexamId', { examId, userId: getUserId() })

/** Puts a question into the user's collection or takes it out, and loads again what shows it. */
export const useCollect = (reload: () => Promise<unknown>) =>
  once(async (examId: string, isCollected: boolean, entryId?: string) => {
    const request = isCollected
      ? take(examId, entryId)
      : $api.payload('/ExamDetail/collectionAdd', { examId, userId: getUserId() })
    if (!(await isDone(request))) return
    success(isCollected ? '取消成功' : '收藏成功')
    await reload()
  })
