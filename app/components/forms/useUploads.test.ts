// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { effectScope, ref } from 'vue'
import { NO_ROOM } from '../../../contract/core/endpoint'
import type { FileRecord } from '../../../contract/core/schema'
import { $api } from '../../core/api'
import { useUploads } from './useUploads'

const file = (name: string, size = 1) => new File(['x'.repeat(size)], name)

/** A server that answers when the test says so. */
function uploads() {
  const answers: {
    name: string
    stored: () => Promise<void>
    refused: () => Promise<void>
    lost: () => Promise<void>
    full: () => Promise<void>
  }[] = []
  vi.spyOn($api, 'upload').mockImplementation(
    ({ name }) =>
      new Promise((resolve, reject) => {
        const then = (answer: () => void) => async () => {
          answer()
          await new Promise(done => setTimeout(done))
        }
        answers.push({
          name,
          stored: then(() => resolve({ fileName: name, filePath: `/files/${name}` })),
          refused: then(() => reject({ msg: '' })),
          lost: then(() => reject({ msg: '网络连接失败' })),
          full: then(() => reject({ msg: '', code: NO_ROOM })),
        })
      }),
  )
  const value = ref<FileRecord[]>([])
  const queue = effectScope().run(() => useUploads(value, () => 10))!
  return { answers, value, queue, names: () => value.value.map(({ fileName }) => fileName) }
}

test('pictures join in their order; one that is too large, fails or is taken back holds up nobody', async () => {
  const { answers, value, queue, names } = uploads()
  queue.add([file('1'), file('huge', 11), file('2', 10), file('3')])
  await answers[0]!.stored()
  queue.add([file('4'), file('5')])
  await answers[1]!.refused()
  expect([answers.map(({ name }) => name), names(), queue.busy.value]).toEqual([['1', '2', '3'], ['1'], true])

  // 3 is on its way and 4 waits for its turn when the user takes back both, and the stored 1 as well.
  queue.waiting.value.slice(0, 2).forEach(queue.remove)
  value.value = []
  await answers[2]!.stored()
  await answers[3]!.stored()
  expect([answers.map(({ name }) => name), names(), queue.busy.value]).toEqual([['1', '2', '3', '5'], ['5'], false])
})

test.each(['lost', 'full'] as const)('what did not get through stays for another try: %s', async outcome => {
  const { answers, queue, names } = uploads()
  queue.add([file('1'), file('2')])
  await answers[0]![outcome]()
  await answers[1]!.stored()
  expect([names(), queue.busy.value, queue.hasFailed.value]).toEqual([['2'], false, true])

  queue.retry()
  await answers[2]!.stored()
  expect([names(), queue.hasFailed.value]).toEqual([['2', '1'], false])
})
