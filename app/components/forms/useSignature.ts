import { ref } from 'vue'
import { $api, dataOf } from '../../core/api'
import { getUserId } from '../../core/session'
import { error, masked } from '../../platform/feedback'
import { storage } from '../../platform/storage'
import { useUploadAll } from './useUploadAll'

/** What the panel answers: the signature that it showed, or a new one. */
export type Signed = { originSignatureUrl: string } | { originSignatureUrl?: undefined; file: File }

/** The user's signature: the one on record, or else the last one that was drawn on this phone. */
export function useSignature() {
  const uploadAll = useUploadAll()
  const signature = ref('')
  /** Drawn and not stored yet: nobody has to draw it again. */
  let drawn: File | undefined

  /** What has been found or drawn stays: whoever tries again signs with the same. */
  async function find(): Promise<void> {
    if (signature.value) return
    const user = await masked('加载中...', () => dataOf($api.get('/User/findById', { id: getUserId() }))).catch(error)
    signature.value = user?.signatureUrl || storage.get('signatureUrl')
  }

  /** Its address, once it is stored; nothing when it did not get through. */
  async function keep(signed: Signed): Promise<string | undefined> {
    if (signed.originSignatureUrl === undefined) {
      drawn = signed.file
      signature.value = URL.createObjectURL(drawn)
    } else if (!drawn) return signed.originSignatureUrl
    const [stored] = (await uploadAll([drawn])) ?? []
    if (!stored) return undefined
    drawn = undefined
    signature.value = stored.filePath
    storage.set('signatureUrl', stored.filePath)
    return stored.filePath
  }

  return { signature, find, keep }
}
