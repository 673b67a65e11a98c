// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { inPage } from '../../testing'
import { useSignature } from './useSignature'

test('whoever tries again signs as before, whatever the second look-up says', async () => {
  const answers = ['/files/mine.png', '/files/newer.png']
  vi.stubGlobal('fetch', async () => {
    // Only the first answer should be taken, as find returns early once a signature is there. A
    // second look-up would bring newer.png, a third would fail.
    const signatureUrl = answers.shift()
    if (!signatureUrl) throw new TypeError('Failed to fetch')
    return new Response(JSON.stringify({ code: 0, msg: '', data: { signatureUrl } }))
  })
  const { signature, find, keep } = await inPage(() => useSignature())
  const signed: unknown[] = []
  for (let tries = 0; tries < 3; tries++) {
    await find()
    // Nothing was drawn, so keep hands the address back without an upload.
    signed.push(await keep({ originSignatureUrl: signature.value }))
  }
  expect(signed).toEqual(Array(3).fill('/files/mine.png'))
  vi.unstubAllGlobals()
})
