import { computed, onScopeDispose, reactive, ref, watch } from 'vue'
import type { AnswerSheet, ExamResult, RunningAttempt } from '../../../contract/exams/papers'
import { $api, isDecided } from '../../core/api'
import { once } from '../../core/guards'
import { drop, findLate, keep, late, sendLate, type Late } from '../../core/outbox'
import { mapped, useAnswer } from '../../core/useAnswer'
import { error, success } from '../../platform/feedback'
import { open } from '../../platform/navigator'
import { closePopup } from '../../platform/popups'
import { usePage, useStill } from '../../platform/page'
import { toAsk, type AskedQuestion } from './questions'
import { useClock } from './useClock'

const HAND_IN = '/ExaminationUserPaperQuestions/add'

/**
 * One paper being answered against the clock. From the first answer on its sheet lies in the outbox, which hands it in
 * when the time runs out, wherever the user is by then.
 */
export function useExam() {
  const { query, inTree, isOnTop } = usePage()
  const { paperId = '', createType = '' } = query
  const still = useStill()

  const duration = ref(Number(query.duration) || 0)
  const questions = ref<AskedQuestion[]>([])
  const isRunning = ref(false)
  /** Whoever has tried to hand in can go. */
  const hasTried = ref(false)
  /** What becomes of a sheet that can no longer be answered. */
  const fate = ref('')
  let sheet: Late<typeof HAND_IN> | undefined = findLate(HAND_IN, body => body.paperId === paperId)

  const clock = useClock(() => {
    closePopup()
    void handInLate()
  })

  /** The server knows how much time is left, whichever phone has begun. A repeat can do without it. */
  function run({ secondsLeft = duration.value * 60, startedTime, follows }: Partial<RunningAttempt>): void {
    if (!sheet) return
    const end = Date.now() + secondsLeft * 1000
    // What was begun without signal keeps its end when the server hears of it.
    const ownEnd = sheet.body.startedTime ? 0 : sheet.from
    sheet.from = Math.min(end, ownEnd || end)
    sheet.body = { ...sheet.body, startedTime, follows }
    if (sheet.body.examList.length) keep(sheet)
    clock.start(sheet.from)
  }

  function begin(repeatAnswer: number, attempt: Partial<RunningAttempt>): void {
    const body = { paperId, examList: [], answerTime: duration.value * 60, finishStatus: 0, repeatAnswer }
    sheet ??= late(HAND_IN, body)
    isRunning.value = true
    hasTried.value = false
    fate.value = ''
    run(attempt)
  }

  async function ask() {
    const { repeatAnswer, follows } = sheet?.body ?? {}
    const asked = { paperId, repeatAnswer, follows }
    const [attempt, list] = await Promise.all([
      $api.get('/ExaminationPaper/begin', asked),
      $api.get('/ExaminationPaperQuestions/getList', { ...asked, createType }),
    ])
    return { ...(attempt.code ? attempt : list), data: { attempt: attempt.data, sent: list.data } }
  }

  const begun = () =>
    mapped(ask(), ({ attempt, sent }) => {
      const given = new Map(sheet?.body.examList.map(({ id, myanswer }) => [id, myanswer]))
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
    if (sheet && sheet.from <= Date.now()) return void handInLate()
    return (opened = begun())
  })

  /** Without `seconds` as it goes when the time runs out. */
  function write(seconds?: number): void {
    const examList: AnswerSheet['examList'] = questions.value.map(({ id, myanswer }) => ({ id, myanswer }))
    const answerTime = seconds ?? duration.value * 60
    const answeredAfter = seconds === undefined ? duration.value * 60 - clock.left.value : sheet!.body.answeredAfter
    const finishStatus = Number(seconds !== undefined)
    sheet!.body = { ...sheet!.body, examList, answerTime, finishStatus, answeredAfter }
    keep(sheet!)
  }
  watch(
    () => questions.value.map(({ myanswer }) => JSON.stringify(myanswer)).join(),
    (_, before) => before && isRunning.value && write(),
  )

  const submit = once(async () => {
    if (!isRunning.value || fate.value) return
    // Tried again with the same answers it is the same sheet, although the clock has gone on.
    if (!sheet!.body.finishStatus) write(duration.value * 60 - clock.left.value)
    const { name, body } = sheet!
    const reply = await still(() => $api.payload(HAND_IN, body, { header: { 'Request-Name': name } })).catch(error)
    hasTried.value = true
    if (!reply || !isDecided(reply)) return
    drop(name)
    if (reply.code === 0) return finish(reply.data)
    body.finishStatus = 0
    if (reply.code !== 1) return
    // It was handed in on another phone, or the last day is over.
    clock.pause()
    fate.value = reply.msg
  })

  async function handInLate(): Promise<void> {
    fate.value = '考试时间已到，答案已保留，有信号时自动交卷'
    hasTried.value = true
    const { code, msg, data } = await sendLate(sheet!)
    if (code === 0) await finish(data)
    else fate.value = msg
  }
  onScopeDispose(() => {
    if (isRunning.value && hasTried.value && !fate.value) void sendLate(sheet!)
  })

  async function finish(result: ExamResult): Promise<void> {
    if (!sheet) return
    clock.pause()
    isRunning.value = false
    sheet = undefined
    success('提交成功')
    if (!isOnTop()) return
    const again = await open<{ repeatAnswer: number; duration: number }>(inTree('learning/exam/result'), {
      resultItem: JSON.stringify(result),
    })
    if (!again) return
    duration.value = again.duration
    const { repeatAnswer } = again
    const follows = result.userPaperId
    begin(repeatAnswer, { follows })
    const reply = await $api.get('/ExaminationPaper/begin', { paperId, repeatAnswer, follows }).catch(() => undefined)
    if (reply?.code === 0) run(reply.data)
  }

  const mayLeave = computed(() => !isRunning.value || hasTried.value)
  return reactive({ paper, questions, left: clock.left, fate, duration, mayLeave, submit })
}
