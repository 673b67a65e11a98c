/*
 * Holds the state of the older page for the question of the day. It loads through askForToday,
 * restores a recorded answer into picked or typed, and sends a new one as texts joined by a double
 * bar. isAnswered says that an answer is recorded, isJudged that the marks show right and wrong;
 * while either is set, choose does nothing.
 */
import { computed, onScopeDispose, reactive, ref, watch } from 'vue'
import { isPoint, keysOf, QuestionType } from '../../../../contract/exams/questions'
import { $api } from '../../../core/api'
import { once } from '../../../core/guards'
import { late, sendLate } from '../../../core/outbox'
import { useAnswer } from '../../../core/useAnswer'
import { error } from '../../../platform/feedback'
import { askForToday } from '../daily/today'
import { answerOf, marksOfChosen, type Mark } from '../daily/questions'

const { multiple, blanks } = QuestionType

/** The older way to answer: one tap on an option is the answer, and it travels as plain text. */
export function useQuestionOfDay() {
  const today = useAnswer(askForToday)
  /** The chosen options in the order of their choice. */
  const picked = ref<number[]>([])
  const typed = ref<string[]>([])
  const isJudged = ref(false)
  const isAnswered = ref(false)
  const question = computed(() => today.data?.question)

  watch(
    () => today.data,
    (loaded, before) => {
      // What was chosen says nothing about another question.
      if (before && loaded?.question.id !== before.question.id) {
        picked.value = []
        typed.value = []
        isJudged.value = isAnswered.value = false
      }
      if (!loaded?.record?.examOption) return
      const { question, record } = loaded
      const given = answerOf(record, question)
      const keys = keysOf(given)
      if (question.type === blanks) typed.value = given.map(({ value = '' }) => value)
      else picked.value = question.options.flatMap((option, place) => (keys.has(option.key) ? [place] : []))
      isAnswered.value = true
      // A restored answer to blanks fills the fields but is not judged by marks, since it has no
      // picked places to compare.
      isJudged.value = question.type !== blanks
    },
  )

  const marks = computed((): Mark[] => {
    const { options = [] } = question.value ?? {}
    return isJudged.value
      ? marksOfChosen(
          question.value!,
          picked.value.map(place => options[place]!),
        )
      : options.map((_, place) => picked.value.includes(place) && 'chosen')
  })

  const textOf = (place: number) => question.value!.options[place]!.value ?? ''

  const send = once(async (examId: string, texts: string[]) => {
    // Set before the request, so that the marks appear at once and further taps are ignored
    // meanwhile. The reply then settles both flags together: code 0 keeps them on, and another
    // code or a failed request clears them.
    isJudged.value = true
    const reply = await $api.payload('/ExamDetail/add', { examId, examOption: texts.join('||') }).catch(error)
    isJudged.value = isAnswered.value = reply?.code === 0
  })

  function choose(place: number): void {
    if (isAnswered.value || isJudged.value) return
    const others = picked.value.filter(other => other !== place)
    // With 0 and 2 picked, a tap on 2 leaves only 0, as the list got shorter, while a tap on 1
    // gives 0, 2, 1. That order is also the order of the texts sent.
    if (question.value!.type === multiple)
      picked.value = others.length < picked.value.length ? others : [...others, place]
    else {
      picked.value = [place]
      // When the answer was not accepted, the choice is cleared and the user can tap again.
      void send(question.value!.id, [textOf(place)]).then(() => isAnswered.value || (picked.value = []))
    }
  }

  function confirm(): void {
    // There is one text for each option, and an untouched field sends an empty one, so later texts
    // keep their places: a, nothing and b become a||||b.
    if (question.value!.type === blanks)
      return void send(
        question.value!.id,
        question.value!.options.map((_, place) => typed.value[place] ?? ''),
      )
    if (picked.value.length < 2) return error('请至少选择两个选项')
    void send(question.value!.id, picked.value.map(textOf))
  }

  // A knowledge point has nothing to choose, so leaving the page records it, unless it already has
  // a record.
  onScopeDispose(() => {
    if (question.value && isPoint(question.value) && !today.data?.record)
      void sendLate(
        late('/ExamDetail/add', { examId: question.value.id, examOption: '', createdTime: new Date().toISOString() }),
      )
  })

  return reactive({ today, marks, typed, isJudged, isAnswered, choose, confirm, send })
}
