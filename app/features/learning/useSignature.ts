import { ref } from 'vue'
import { $api, dataOf } from '../../core/api'
import { getUserId } from '../../core/session'
import { error, masked, tell } from '../../platform/feedback'
import { storage } from '../../platform/storage'

/** The user's signature: the one on record, or else the last one that was drawn on this phone. */
export function useSignature() {
  const signature = ref('')

  async function find(): Promise<void> {
    const user = await dataOf($api.get('/User/findById', { id: getUserId() })).catch(reason => void error(reason))
    signature.value = user?.signatureUrl || storage.get('signatureUrl')
  }

  /** Stores a new drawing and answers its address; nothing when it did not get through. */
  async function keep(file: File): Promise<string | undefined> {
    try {
      const { filePath } = await masked('上传中', () => $api.upload(file))
      storage.set('signatureUrl', filePath)
      return filePath
    } catch (reason) {
      const { msg } = reason as { msg?: string }
      if (msg) void tell(msg)
      return undefined
    }
  }

  return { signature, find, keep }
}
