// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import type { FileRecord } from '../../../contract/core/schema'
import { $api } from '../../core/api'
import { inPage, settled } from '../../testing'
import { storedOf, uploadOf, useUploads, whyNotStored } from './useUploads'

/**
 * The content is ASCII, so `size` is also the number of bytes that is held against the limit of
 * `add`.
 */
const file = (name: string, size = 1) => new File(['x'.repeat(size)], name)

/** A server that answers when the test says so. */
async function start() {
  const sent: string[] = []
  // Holds the ways to end the latest upload alone. That is enough because the queue sends the next
  // picture only after the one before is settled.
  let answer!: { stored: () => void; lost: () => void; refused: () => void }
  vi.spyOn($api, 'upload').mockImplementation(({ name }) => {
    sent.push(name)
    return new Promise((resolve, reject) => {
      answer = {
        stored: () => resolve({ fileName: name, filePath: `/files/${name}` }),
        lost: () => reject({ msg: '网络连接失败' }),
        refused: () => reject({ msg: '' }),
      }
    })
  })
  const uploads = await inPage(useUploads)
  const answerAll = async (...outcomes: (keyof typeof answer)[]) => {
    for (const outcome of outcomes) {
      answer[outcome]()
      // Lets the queue go on to its next picture, which replaces `answer` before the next outcome
      // is given.
      await settled()
    }
  }
  return { sent, uploads, answerAll }
}
const namesOf = (pictures: FileRecord[]) => pictures.map(({ fileName }) => fileName)

test('pictures keep the places in which they were chosen, though some are tried again, taken back or too large', async () => {
  const { sent, uploads, answerAll } = await start()
  const pictures = uploads.add([file('1'), file('huge', 11), file('2', 10), file('3')], 10)
  expect([pictures.length, whyNotStored(pictures)]).toEqual([3, '图片上传中，请稍候'])
  await answerAll('stored', 'lost')
  pictures.push(...uploads.add([file('4'), file('5')], 10))
  // 3 is on its way and 4 waits for its turn when both are taken back.
  pictures.splice(2, 2).forEach(picture => uploads.remove(uploadOf(picture)!))
  // The first outcome belongs to 3, which was taken back and so stays out of the record. The queue
  // then passes over 4 and sends 5, which is refused.
  await answerAll('stored', 'refused')
  expect(sent).toEqual(['1', '2', '3', '5'])
  expect(whyNotStored(pictures)).toBe('有图片未上传，请点击重试或删除')
  expect(namesOf(storedOf(pictures))).toEqual(['1'])

  uploads.retry()
  // The queue keeps the order in which pictures were added, so 2 is tried again before 5.
  await answerAll('stored', 'stored')
  expect([namesOf(storedOf(pictures)), whyNotStored(pictures)]).toEqual([['1', '2', '5'], false])
})
