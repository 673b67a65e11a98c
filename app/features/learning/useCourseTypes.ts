import { ref, watch } from 'vue'
import { $api } from '../../core/api'
import { useAnswer } from '../../core/useAnswer'
import { usePage } from '../../platform/page'
import { unitOfCourses } from './trees'

/** The types of the courses that the user can study, as tabs, and the chosen one: at first the first. */
export function useCourseTypes(path: '/KnowledgeBaseType/list' | '/KnowledgeBaseType/findListWithNonEmptyFile') {
  const { role } = usePage()
  const type = ref('')
  const types = useAnswer(async () => {
    const { data, ...reply } = await $api.get(path, { orgId: await unitOfCourses(role) })
    return { ...reply, data: data?.map(({ id, name }) => ({ value: id, label: name })) }
  })
  watch(
    () => types.data,
    (loaded = []) => {
      if (!loaded.some(({ value }) => value === type.value)) type.value = loaded[0]?.value ?? ''
    },
  )
  return { type, types }
}
