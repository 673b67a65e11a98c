import { computed, reactive, ref, type Ref } from 'vue'
import { $api } from '../../core/api'
import { useAnswer } from '../../core/useAnswer'
import { useSend } from '../../core/useSend'
import { error } from '../../platform/feedback'

/** The comments on an item, and the one that is being written. */
export function useComments(sourceId: Readonly<Ref<string>>, sourceType?: number | '') {
  const answer = useAnswer(() => $api.get('/Comment/query', { sourceId: sourceId.value }), { about: sourceId })
  const body = ref('')
  const send = useSend()(
    async (sourceId: string) => {
      const reply = await $api.payload('/Comment/add', { sourceType, sourceId, body: body.value })
      // What stands there in place of one whose answer got lost is still to be sent.
      if (reply.code === 0 && !reply.msg) body.value = ''
      return reply
    },
    { done: '评论成功', then: () => void answer.load() },
  )
  return reactive({
    answer,
    rows: computed(() => answer.data ?? []),
    count: computed(() => answer.data?.length ?? '—'),
    body,
    busy: send.busy,
    publish: () => (body.value ? send(sourceId.value) : error('请输入评论内容')),
  })
}
export type Comments = ReturnType<typeof useComments>
