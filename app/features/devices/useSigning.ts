import { ref } from 'vue'
import { useSignature, type Signed } from '../../components/forms/useSignature'
import { once } from '../../core/guards'

/** Has the user sign, and goes on with the address of his signature. */
export function useSigning(goOn: (signatureUrl: string) => Promise<unknown>) {
  const isSigning = ref(false)
  const { signature, find, keep } = useSignature()

  const sign = once(async () => {
    await find()
    isSigning.value = true
  })

  const confirm = once(async (signed: Signed) => {
    isSigning.value = false
    const address = await keep(signed)
    if (address) await goOn(address)
  })

  return { isSigning, stored: signature, sign, confirm }
}
