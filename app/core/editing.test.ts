/*
 * Takes one sender from editing through a lost try, an overtaken one and two saves, then compares
 * the `loaded` list that each answered send carried.
 */
import { expect, test } from 'vitest'
import { OVERTAKEN, type Envelope, type Known } from '../../contract/core/endpoint'
import { editing } from './editing'

interface Task {
  num: number
  unit: string
}
const done = { code: 0, msg: '', data: null }

test('a form tells what it knows: what it has loaded, tried without an answer, heard in a refusal and saved', async () => {
  const shown = { num: 10, unit: '根' }
  const send = editing<Task>(shown, { num: 0 })
  const known: Known<Task>['loaded'][] = []
  const answer = (reply: Envelope<unknown>) => async (sent: Known<Task>) => {
    known.push(sent.loaded)
    return reply
  }
  // Changing the object after the call must not show in what is sent: editing has copied it, so
  // its first state still has num 10.
  shown.num = 12
  await expect(send({ num: 12, unit: '根' }, () => Promise.reject(new Error('lost')))).rejects.toThrow('lost')
  // The refusal brings num 11 alone. It is merged over the first state, so the unit stays '根' in
  // the next send.
  await send({ num: 13, unit: '根' }, answer({ code: OVERTAKEN, msg: '', data: { num: 11 } }))
  await send({ num: 13, unit: '根' }, answer(done))
  await send({ num: 14, unit: '根' }, answer(done))
  const others = [{ num: 0 }, { num: 12, unit: '根' }]
  // The lost body with num 12 stays among the others to the end, since it may have been stored.
  expect(known).toEqual([
    [{ num: 10, unit: '根' }, ...others],
    [{ num: 11, unit: '根' }, ...others],
    [{ num: 13, unit: '根' }, ...others],
  ])
})
