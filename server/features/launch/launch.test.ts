/*
 * Checks the update question from the empty table to stored releases: first who is told and which
 * address he gets, then how versions compare.
 */
import { expect, test } from 'vitest'
import { db } from '../../core/database'
import { testServer } from '../../testing'
import { releases } from './tables'

const { get } = await testServer()
const ask = (platformtype: string, version: string) => get(null, 'GET /version/seupdate', { platformtype, version })
const nothing = { isUpdate: false, note: '', iOS: '', Android: '' }

test('a phone learns of a newer version for its own system, and where it is', async () => {
  // This has to be asked before the insert below, while no release is stored.
  expect(await ask('Android', '1.0.0')).toEqual(nothing)
  const released = [
    { platform: 'android', version: '2.10.0', note: '<p>修复</p>', url: 'https://teams.example/app.apk' },
    { platform: 'ios', version: '2.9.0', note: '<p>新图标</p>', url: 'https://store.example/teams' },
  ]
  db.insert(releases).values(released).run()
  const forAndroid = { isUpdate: true, note: '<p>修复</p>', iOS: '', Android: 'https://teams.example/app.apk' }
  const forPhones = { isUpdate: true, note: '<p>新图标</p>', iOS: 'https://store.example/teams', Android: '' }
  expect([await ask('Android', '2.9.1'), await ask('iOS', '2.8')]).toEqual([forAndroid, forPhones])
  // One phone is ahead of its release, 2.9.1 against 2.9.0; the other two name a system that has
  // none.
  expect([await ask('iOS', '2.9.1'), await ask('', '1.0'), await ask('harmony', '1.0')]).toEqual(Array(3).fill(nothing))
  // Part by part, as numbers: missing ones are 0.
  const isTold = async (version: string) => (await ask('android', version)).isUpdate
  // 2.2.10 is older than 2.10.0 because the second part, 2 against 10, decides before the third is
  // looked at.
  for (const older of ['', '2', '2.9.9', '1.11.5', '2.2.10']) expect(await isTold(older), older).toBe(true)
  for (const same of ['2.10', '2.10.0', '2.10.0.1', '2.11', '3']) expect(await isTold(same), same).toBe(false)
})
