// @vitest-environment happy-dom
import { beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { NO_ROOM } from '../../../contract/core/endpoint'
import type { FileRecord } from '../../../contract/core/schema'
import { $api } from '../../core/api'
import { back, pressBack } from '../../platform/navigator'
import { storage } from '../../platform/storage'
import { settled } from '../../testing'
import { answers, show, startPlaces, tap } from '../testing'
import { useSignature } from './useSignature'
import { useUploadAll } from './useUploadAll'

beforeAll(() => startPlaces())
// Takes the spies off `$api.upload`, so that no test runs on the replies of the one before.
beforeEach(() => void vi.restoreAllMocks())

const files = ['a', 'b', 'c'].map(name => new File(['x'], name))
const record = (name: string) => ({ fileName: name, filePath: `/files/${name}` }) as FileRecord

async function used<Given>(use: () => Given): Promise<Given> {
  let given!: Given
  // The composables tie themselves to the page and to the end of its scope, so they are called
  // within a setup.
  await show({ setup: () => ((given = use()), () => '表单') })
  return given
}

/** Answers to uploads, one after another: stored, or why not. */
function server(...replies: (true | object)[]) {
  const names: string[] = []
  vi.spyOn($api, 'upload').mockImplementation(async ({ name }) => {
    names.push(name)
    const reply = replies.shift() ?? true
    if (reply !== true) throw reply
    return record(name)
  })
  return names
}

test.each([
  ['the signal is gone', { msg: '没有信号' }],
  ['there is no room for now', { msg: '', code: NO_ROOM }],
])('when %s, only what is missing is sent again', async (_, reason) => {
  // a and c get through, b does not. The retry sends b alone, and the answer still follows the
  // order of the files, not that of storing.
  const names = server(true, reason, true)
  const uploadAll = await used(useUploadAll)
  const stored = uploadAll(files)
  await settled()
  expect(document.querySelector('.van-dialog')!.textContent).toContain('还有1个文件未上传')
  await tap('重试')
  expect([await stored, names]).toEqual([files.map(({ name }) => record(name)), ['a', 'b', 'c', 'b']])
})

test('whoever gives up has stored nothing', async () => {
  server({ msg: '没有信号' })
  // Only a fails; b and c are stored by default, and yet nothing is answered, since the files
  // count only together.
  const stored = (await used(useUploadAll))(files)
  await settled()
  await tap('取消')
  expect(await stored).toBeUndefined()
})

test('files that were refused are not sent again', async () => {
  // The second reply counts as a refusal, which ends the loop at once: c is not sent, no retry is
  // offered, and a is not answered though it was stored.
  const names = server(true, { msg: '' })
  expect([await (await used(useUploadAll))(files), names]).toEqual([undefined, ['a', 'b']])
})

test('whoever does not want to wait goes back once for the upload, and no more is sent when he leaves', async () => {
  const signals: AbortSignal[] = []
  // An upload that never ends by itself, only when its signal is aborted.
  vi.spyOn($api, 'upload').mockImplementation(
    (_, signal) =>
      new Promise((_, reject) => {
        signals.push(signal!)
        signal!.addEventListener('abort', () => reject({ msg: '已取消' }))
      }),
  )
  const uploadAll = await used(useUploadAll)
  const stored = uploadAll(files)
  await settled()
  pressBack()
  await settled()
  // The aborted upload breaks the loop at a, so b and c are not begun; the page stays and asks.
  expect([signals.length, signals[0]!.aborted]).toEqual([1, true])
  expect(document.querySelector('.van-dialog')!.textContent).toContain('还有3个文件未上传')
  await tap('重试')
  // Leaving ends the scope: the second upload is aborted, and the answer is nothing instead of
  // another question.
  back()
  expect(await stored).toBeUndefined()
  expect(signals.map(({ aborted }) => aborted)).toEqual([true, true])
})

test('a new signature is stored, and found again on this phone', async () => {
  URL.createObjectURL = () => 'blob:drawn'
  answers['/User/findById'] = { signatureUrl: '' }
  storage.set('signatureUrl', '/files/old')
  const { signature, find, keep } = await used(useSignature)
  await find()
  expect(signature.value).toBe('/files/old')
  const names = server({ msg: '' }, true)
  // A failed upload keeps the drawing, both on show and for another try.
  expect([await keep({ file: files[0]! }), signature.value]).toEqual([undefined, 'blob:drawn'])
  // What was drawn is tried again, although the panel only confirms it.
  expect(await keep({ originSignatureUrl: 'blob:drawn' })).toBe('/files/a')
  expect([signature.value, storage.get('signatureUrl')]).toEqual(['/files/a', '/files/a'])
  // Stored by now, so the address comes straight back and names still holds two uploads.
  expect([await keep({ originSignatureUrl: '/files/a' }), names]).toEqual(['/files/a', ['a', 'a']])
})
