import { ref } from 'vue'
import { $api } from '../../core/api'
import { once } from '../../core/guards'
import { getUserId } from '../../core/session'
import { error, masked } from '../../platform/feedback'
import { storage } from '../../platform/storage'

type Answer = { originSignatureUrl: string } | { originSignatureUrl?: undefined; file: File }

/** Has the user sign, with the signature that is stored for him or with a new one, and goes on with its address. */
export function useSigning(goOn: (signatureUrl: string) => Promise<unknown>) {
  const isSigning = ref(false)
  /** The user's own, and nobody else's. */
  const stored = ref('')

  const sign = once(async () => {
    const reply = await masked('加载中...', () => $api.get('/User/findById', { id: getUserId() })).catch(error)
    stored.value = reply?.code === 0 ? reply.data.signatureUrl : ''
    isSigning.value = true
  })

  const confirm = once(async (answer: Answer) => {
    isSigning.value = false
    let address = answer.originSignatureUrl
    if (address === undefined) {
      const file = await masked('上传中', () => $api.upload((answer as { file: File }).file)).catch(error)
      if (!file) return
      address = file.filePath
      storage.set('signatureUrl', address)
    }
    await goOn(address)
  })

  return { isSigning, stored, sign, confirm }
}
