/*
 * Fetches a document once the component is mounted and passes its bytes to `draw`, while `state`
 * tells how far it is. The caller also gets `show`, which runs the same steps again.
 */
import { onMounted, ref } from 'vue'

/** Fetches a document and has it drawn. */
export function useDocument(src: () => string, draw: (content: ArrayBuffer) => Promise<void>) {
  const state = ref<'loading' | 'ready' | 'failed'>('loading')

  async function show(): Promise<void> {
    state.value = 'loading'
    try {
      const reply = await fetch(src())
      // `fetch` rejects only when no reply comes, so a status such as 404 has to be turned into a
      // failure here.
      if (!reply.ok) throw new Error(`${src()}: ${reply.status}`)
      await draw(await reply.arrayBuffer())
      state.value = 'ready'
    } catch (reason) {
      console.warn(reason)
      state.value = 'failed'
    }
  }

  onMounted(show)
  return { state, show }
}
