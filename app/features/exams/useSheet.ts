import type { Ref } from 'vue'
import type { AnswerSheet, ExamResult, RunningAttempt } from '../../../contract/exams/papers'
import { $api, isDecided } from '../../core/api'
import { drop, findLate, keep, late, sendLate, type Late } from '../../core/outbox'
import type { AskedQuestion } from './questions'
import { useClock } from './useClock'

const HAND_IN = '/ExaminationUserPaperQuestions/add'

/** Answers that were handed in, for another attempt. */
export type Given = Pick<AnswerSheet, 'paperId' | 'examList'>

let prepared: Late<typeof HAND_IN> | undefined
/** The next page that opens this paper repeats it, from the answers that were given before. */
export function prepareRepeat(given: Given, { userPaperId: follows, duration = 0 }: Partial<ExamResult>): void {
  prepared = late(HAND_IN, { ...given, answerTime: duration * 60, finishStatus: 0, repeatAnswer: 1, follows })
  // Its time runs once it has begun.
  prepared.from = Infinity
}
function takePrepared(paperId: string) {
  const sheet = prepared
  prepared = undefined
  return sheet?.body.paperId === paperId ? sheet : undefined
}

/**
 * The answers to a paper, and the time that is left for them. From the first answer on they lie in the outbox, which
 * hands them in when the time runs out, wherever the user is by then.
 */
export function useSheet(paperId: string, questions: Ref<AskedQuestion[]>, minutes: Ref<number>, onEnd: () => void) {
  let sheet: Late<typeof HAND_IN> | undefined =
    findLate(HAND_IN, body => body.paperId === paperId) ?? takePrepared(paperId)
  const clock = useClock(onEnd)
  const allSeconds = () => minutes.value * 60
  const answers = () => questions.value.map(({ id, myanswer }) => ({ id, myanswer }))

  /** The server knows how much time is left, whichever phone has begun. A repeat can do without it. */
  function begin(
    repeatAnswer: number,
    { secondsLeft = allSeconds(), startedTime, follows }: Partial<RunningAttempt>,
  ): void {
    prepared = undefined
    // A repeat starts from the answers that are on the page.
    const examList = repeatAnswer ? answers() : []
    sheet ??= late(HAND_IN, { paperId, examList, answerTime: allSeconds(), finishStatus: 0, repeatAnswer })
    const end = Date.now() + secondsLeft * 1000
    // What was begun without signal keeps its end when the server hears of it.
    const ownEnd = sheet.body.startedTime ? 0 : sheet.from
    sheet.from = Math.min(end, ownEnd || end)
    sheet.body = { ...sheet.body, startedTime, follows }
    if (sheet.body.examList.length) keep(sheet)
    clock.start(sheet.from)
  }

  /** Without `seconds` as it goes when the time runs out. */
  function write(seconds?: number): void {
    const answeredAfter = seconds === undefined ? allSeconds() - clock.left.value : sheet!.body.answeredAfter
    const finishStatus = Number(seconds !== undefined)
    const answerTime = seconds ?? allSeconds()
    sheet!.body = { ...sheet!.body, examList: answers(), answerTime, finishStatus, answeredAfter }
    keep(sheet!)
  }

  async function handIn() {
    // Tried again with the same answers it is the same sheet, although the clock has gone on.
    if (!sheet!.body.finishStatus) write(allSeconds() - clock.left.value)
    const { name, body } = sheet!
    const reply = await $api.payload(HAND_IN, body, { header: { 'Request-Name': name } })
    if (!isDecided(reply)) return reply
    drop(name)
    if (reply.code !== 0) body.finishStatus = 0
    return reply
  }

  return {
    left: clock.left,
    pause: clock.pause,
    /** What was written before the page was opened, or since. */
    body: () => sheet?.body,
    isLate: () => !!sheet && sheet.from <= Date.now(),
    begin,
    write: () => write(),
    handIn,
    /** As soon as there is signal. */
    handInLate: () => sendLate(sheet!),
    /** It has its result. Answers false if it had one before. */
    end(): boolean {
      const isOpen = !!sheet
      sheet = undefined
      clock.pause()
      return isOpen
    },
  }
}
