import { computed, reactive, ref, watch } from 'vue'
import { isRight } from '../../../../contract/exams/dailyAnswers'
import { isPoint, QuestionType, type Entry } from '../../../../contract/exams/questions'
import { $api, isDone } from '../../../core/api'
import { dateFormat, dayFromNow } from '../../../core/dates'
import { once } from '../../../core/guards'
import { late, sendLate } from '../../../core/outbox'
import { getOrgId, getOrgName, getUserId } from '../../../core/session'
import { useAnswer } from '../../../core/useAnswer'
import { useToday } from '../../../core/useToday'
import { error, success } from '../../../platform/feedback'
import { onShow } from '../../../platform/page'
import { answerOf, marksOfDay, type DailyQuestion } from './questions'
import { askForToday, type Today } from './today'

const sender = () => ({ orgId: getOrgId(), orgName: getOrgName(), userId: getUserId() })

/** What is typed has the key of the option that says the same, or one of its own. */
const typedAnswer = ({ options }: DailyQuestion, value: string): Entry[] => [
  { key: options.find(option => option.value === value)?.key ?? 'typed', value },
]

export function useDaily(reloadOnShow: boolean) {
  const day = useToday()
  /** Answered after midnight it is no longer today's, but its analysis can be read until the user comes back. */
  let answered: Today | undefined
  onShow(() => {
    if (answered && !reloadOnShow) void today.load()
    answered = undefined
  })
  const picked = ref<boolean[]>([])
  const typed = ref('')
  /** What the page asks, and since which day. */
  let asked: { item: Today; day: string } | undefined
  /** Yesterday's question, when the user had begun to answer it: it still counts for its day. */
  function begun(): Today | undefined {
    const isBegun = picked.value.some(Boolean) || typed.value.trim()
    return isBegun && asked?.day === dayFromNow(-1) && !asked.item.record ? asked.item : undefined
  }
  const today = useAnswer(
    async () => {
      const reply = await askForToday()
      const kept = answered ?? begun()
      return kept && reply.data && !reply.data.record ? { ...reply, data: kept } : reply
    },
    { reloadOnShow, about: day },
  )
  const opened = dateFormat(new Date(), 'yyyy-MM-dd hh:mm:ss')
  const collected = useAnswer(() =>
    today.data
      ? $api.get('/ExamDetail/collection', { examId: today.data.question.id, userId: getUserId() })
      : undefined,
  )
  /** The knowledge point that has been recorded. */
  let read = ''

  watch(
    () => today.data,
    item => {
      if (!item) return
      if (item !== asked?.item) {
        if (item.question.id !== asked?.item.question.id) [picked.value, typed.value] = [[], '']
        asked = { item, day: day.value }
      }
      void collected.load()
    },
  )

  const marks = computed(() => {
    if (!today.data) return []
    const { question, record } = today.data
    return record
      ? marksOfDay(question, answerOf(record, question))
      : question.options.map((_, place) => !!picked.value[place] && ('chosen' as const))
  })

  function choose(place: number): void {
    const { type, options } = today.data!.question
    picked.value = options.map((_, other) =>
      other === place
        ? !picked.value[place] || type !== QuestionType.multiple
        : type === QuestionType.multiple && !!picked.value[other],
    )
  }

  const submit = once(async (examId: string) => {
    const { question } = today.data!
    if (question.type === QuestionType.blanks && !typed.value.trim()) return error('请输入答案')
    const chosen =
      question.type === QuestionType.blanks
        ? typedAnswer(question, typed.value.trim())
        : question.options.filter((_, place) => picked.value[place])
    if (!chosen.length) return error('请选择答案')
    const answer = Number(isRight(question, chosen))
    const record = { answer, examOption: JSON.stringify(chosen), examId, collect: 0, ...sender() }
    if (!(await isDone($api.payload('/ExamDetail/add', record)))) return
    answered = { question, record }
    await today.load()
    // An earlier try may have been stored with another answer.
    success((today.data?.record ?? record).answer ? '回答正确' : '回答错误')
  })

  /** A knowledge point counts as read once the user goes on. */
  function leave(): void {
    const { question, record: known } = today.data ?? {}
    if (!question || known || read === question.id || !isPoint(question)) return
    read = question.id
    const record = { answer: 1, examId: question.id, collect: 0, ...sender(), createdTime: opened }
    void sendLate(late('/ExamDetail/add', record))
  }

  return reactive({ today, marks, typed, collected, choose, submit, leave })
}
