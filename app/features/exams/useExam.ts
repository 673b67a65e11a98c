import { computed, onScopeDispose, reactive, ref, watch } from 'vue'
import type { ExamResult, RunningAttempt } from '../../../contract/exams/papers'
import { $api, isDecided } from '../../core/api'
import { once } from '../../core/guards'
import { mapped, useAnswer } from '../../core/useAnswer'
import { error, masked, success } from '../../platform/feedback'
import { open, replace } from '../../platform/navigator'
import { usePage, useStill } from '../../platform/page'
import { closePopup } from '../../platform/popups'
import { toAsk, type AskedQuestion } from './questions'
import { useSheet, type Given } from './useSheet'

type Repeat = Pick<ExamResult, 'repeatAnswer' | 'duration'>

/** One paper being answered against the clock, handed in, and answered again where it may be. */
export function useExam() {
  const { path, query, inTree, isOnTop } = usePage()
  const { paperId = '', createType = '' } = query
  const still = useStill()

  const duration = ref(Number(query.duration) || 0)
  const questions = ref<AskedQuestion[]>([])
  const isRunning = ref(false)
  /** Whoever has tried to hand in can go. */
  const hasTried = ref(false)
  /** What becomes of a sheet that can no longer be answered. */
  const fate = ref('')
  const sheet = useSheet(paperId, questions, duration, () => {
    closePopup()
    void handInLate()
  })

  function begin(repeatAnswer: number, attempt: Partial<RunningAttempt>): void {
    isRunning.value = true
    hasTried.value = false
    fate.value = ''
    sheet.begin(repeatAnswer, attempt)
  }

  async function ask() {
    const { repeatAnswer, follows } = sheet.body() ?? {}
    const asked = { paperId, repeatAnswer, follows }
    const [attempt, list] = await Promise.all([
      $api.get('/ExaminationPaper/begin', asked),
      $api.get('/ExaminationPaperQuestions/getList', { ...asked, createType }),
    ])
    return { ...(attempt.code ? attempt : list), data: { attempt: attempt.data, sent: list.data } }
  }
  const begun = () =>
    mapped(ask(), ({ attempt, sent }) => {
      const given = new Map(sheet.body()?.examList.map(({ id, myanswer }) => [id, myanswer]))
      questions.value = sent.map(toAsk).map(question => ({
        ...question,
        myanswer: given.get(question.id) ?? question.myanswer,
      }))
      if (sent.length) begin(0, attempt)
      return sent
    })
  /** It is opened once: whoever has begun keeps his questions, whatever becomes of his sheet. */
  let opened: ReturnType<typeof begun> | undefined
  const paper = useAnswer(() => {
    if (opened && isRunning.value) return opened
    if (sheet.isLate()) return void handInLate()
    return (opened = begun())
  })
  watch(
    () => questions.value.map(({ myanswer }) => JSON.stringify(myanswer)).join(),
    (_, before) => before && isRunning.value && sheet.write(),
  )

  const submit = once(async () => {
    if (!isRunning.value || fate.value) return
    const reply = await still(sheet.handIn).catch(error)
    hasTried.value = true
    if (reply?.code === 0) return finish(reply.data)
    if (reply?.code !== 1 || !isDecided(reply)) return
    // It was handed in on another phone, or the last day is over.
    sheet.pause()
    fate.value = reply.msg
  })

  async function handInLate(): Promise<void> {
    fate.value = '考试时间已到，答案已保留，有信号时自动交卷'
    hasTried.value = true
    const { code, msg, data } = await sheet.handInLate()
    if (code === 0) await finish(data)
    else fate.value = msg
  }
  let isLeft = false
  onScopeDispose(() => {
    isLeft = true
    if (isRunning.value && hasTried.value && !fate.value) void sheet.handInLate()
  })

  async function finish(result: ExamResult): Promise<void> {
    const given: Given = { paperId, examList: sheet.body()?.examList ?? [] }
    if (!sheet.end()) return
    isRunning.value = false
    success('提交成功')
    if (!isOnTop()) return
    const wanted = await open<Repeat>(inTree('learning/exam/result'), { resultItem: JSON.stringify(result) }, given)
    if (wanted) await repeat(wanted, result.userPaperId)
  }

  /** It can begin without signal, too, but not when it is refused. */
  async function repeat({ repeatAnswer, duration: minutes }: Repeat, follows: string): Promise<void> {
    // The last sheet went as soon as the page was opened, without its questions.
    if (!questions.value.length) return replace(path, query)
    const asked = { paperId, repeatAnswer, follows }
    const reply = await masked('加载中...', () => $api.get('/ExaminationPaper/begin', asked)).catch(() => undefined)
    if (isLeft) return
    if (reply && reply.code !== 0 && isDecided(reply)) return void (fate.value = reply.msg)
    duration.value = minutes
    begin(repeatAnswer, reply?.data ?? { follows })
  }

  const mayLeave = computed(() => !isRunning.value || hasTried.value)
  return reactive({ paper, questions, left: sheet.left, fate, duration, mayLeave, submit })
}
