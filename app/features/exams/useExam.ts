import { computed, reactive, ref, watch } from 'vue'
import type { ExamResult } from '../../../contract/exams/papers'
import { $api } from '../../core/api'
import { once } from '../../core/guards'
import { mapped, useAnswer } from '../../core/useAnswer'
import { error, success } from '../../platform/feedback'
import { open } from '../../platform/navigator'
import { closePopup } from '../../platform/popups'
import { usePage, useStill, useTimers } from '../../platform/page'
import { draftOf } from './drafts'
import { isAnswered, toAsk, type AskedQuestion } from './questions'
import { useClock } from './useClock'

/** How long to wait before a sheet is sent again that is due and has found no signal. */
const PATIENCE = 10_000

/** One paper being answered against the clock. */
export function useExam() {
  const { query, inTree, isOnTop } = usePage()
  const { paperId = '', createType = '' } = query
  const draft = draftOf(paperId)
  const still = useStill()
  const { after } = useTimers()

  const duration = ref(Number(query.duration) || 0)
  const repeatAnswer = ref(0)
  const questions = ref<AskedQuestion[]>([])
  const isRunning = ref(false)
  /** Whoever has tried to hand in can go: the answers stay on the phone. */
  const hasTried = ref(false)
  let end = 0

  const clock = useClock(() => {
    closePopup()
    void submit()
  })

  function begin(until: number): void {
    end = until
    isRunning.value = true
    hasTried.value = false
    clock.start(end)
  }

  const paper = useAnswer(() =>
    mapped($api.get('/ExaminationPaperQuestions/getList', { paperId, createType }), sent => {
      const kept = draft.read()
      questions.value = sent.map(toAsk).map(question => ({
        ...question,
        myanswer: kept?.answers[question.id] ?? question.myanswer,
      }))
      if (sent.length) begin(kept && kept.end > Date.now() ? kept.end : Date.now() + duration.value * 60_000)
      return sent
    }),
  )

  watch(
    questions,
    () => {
      if (isRunning.value)
        draft.write({ end, answers: Object.fromEntries(questions.value.map(({ id, myanswer }) => [id, myanswer])) })
    },
    { deep: true },
  )

  const submit = once(async () => {
    if (!isRunning.value) return
    const isOver = clock.left.value === 0
    const sheet = {
      paperId,
      examList: questions.value.map(question => ({ ...question, isFlag: isAnswered(question) })),
      answerTime: duration.value * 60 - clock.left.value,
      finishStatus: isOver ? 0 : 1,
      repeatAnswer: repeatAnswer.value,
    }
    const reply = await still(() => $api.payload('/ExaminationUserPaperQuestions/add', sheet)).catch(
      // Once the time is over the page says so itself, and goes on trying.
      reason => void (isOver || error(reason)),
    )
    hasTried.value = true
    if (reply?.code === 0) return void finish(reply.data)
    if (!reply && clock.left.value === 0) after(PATIENCE, () => void submit())
  })

  async function finish(result: ExamResult): Promise<void> {
    clock.pause()
    isRunning.value = false
    draft.remove()
    success('提交成功')
    if (!isOnTop()) return
    const again = await open<{ repeatAnswer: number; duration: number }>(inTree('learning/exam/result'), {
      resultItem: JSON.stringify(result),
    })
    if (!again) return
    repeatAnswer.value = again.repeatAnswer
    duration.value = again.duration
    begin(Date.now() + again.duration * 60_000)
  }

  const mayLeave = computed(() => !isRunning.value || hasTried.value)
  return reactive({ paper, questions, left: clock.left, duration, mayLeave, submit })
}
