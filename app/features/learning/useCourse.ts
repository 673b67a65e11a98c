import { computed, ref, watch } from 'vue'
import { $api, dataOf } from '../../core/api'
import { useAnswer } from '../../core/useAnswer'

/** The course that the player shows, with its chapters and the one that is open. */
export function useCourse(query: { id?: string; distributionId?: string }) {
  const { distributionId } = query
  const courseId = ref(query.id ?? '')
  /** The number of the open chapter, from 1. */
  const number = ref(1)
  const fileType = ref(0)

  const answer = useAnswer(
    async () => {
      const [course, chapters] = await Promise.all([
        $api.get('/KnowledgeBase/findByIdWithIsSign', { id: courseId.value, distributionId }),
        dataOf($api.get('/SubKnowledgeBase/list', { knowledgeBaseId: courseId.value, isPublish: 1, distributionId })),
      ])
      return { ...course, data: { course: course.data, chapters } }
    },
    { about: courseId },
  )
  const course = computed(() => answer.data?.course)
  const chapters = computed(() => answer.data?.chapters ?? [])
  const chapter = computed(() => chapters.value[number.value - 1] ?? chapters.value[0])
  /** What there is to see and to sign for: the chapter of a series, else the course itself. */
  const content = computed(() => (course.value?.type ? chapter.value : course.value))
  watch(course, loaded => (fileType.value = loaded?.fileType ?? 0))

  function choose(place: number): void {
    number.value = place
    const isLink = content.value?.source === 1 && !distributionId
    fileType.value = isLink ? 1 : (course.value?.fileType ?? 0)
  }

  return { courseId, number, fileType, answer, course, chapters, chapter, content, choose }
}
