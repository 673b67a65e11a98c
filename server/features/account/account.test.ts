import { createHash } from 'node:crypto'
import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import { beforeEach, expect, test, vi } from 'vitest'
import { SESSION_ENDED } from '../../../contract/core/endpoint'
import { dataFolder } from '../../core/settings'
import { testServer } from '../../testing'

const { call, get } = await testServer()

const md5 = (text: string) => createHash('md5').update(text).digest('hex')
const phoneOf = async (who: string) => (await get(who, 'GET /User/findById', { id: `user-${who}` })).contactInfo
const lastCode = () =>
  readFileSync(join(dataFolder, 'sms.log'), 'utf8')
    .trim()
    .split('\n')
    .at(-1)!
    .match(/验证码(\d{6})/)![1]!

// Each test starts a quarter of an hour later: old codes and failures no longer count.
let minutes = 0
beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + (minutes += 15) * 60_000 })
  return () => vi.useRealTimers()
})

test('logs in by job number or phone, with the digest in either case', async () => {
  for (const username of ['C1001', ' c1001 ', await phoneOf('C1001')]) {
    const { code, data } = await call(null, 'POST /login', { username, password: md5('Demo1234').toUpperCase() })
    expect(code).toBe(0)
    expect(data.access_token).toBeTruthy()
  }
})

test('an unknown account and a wrong password read alike, and guessing has to wait', async () => {
  const guess = (username: string) => call(null, 'POST /login', { username, password: md5('Wrong1234') })
  expect((await guess('A1002')).msg).toBe((await guess('X9999')).msg)
  const more = await Promise.all(Array.from({ length: 6 }, () => guess('A1002')))
  expect(more.filter(({ msg }) => msg.includes('请10分钟后再试'))).toHaveLength(2)
  expect((await call(null, 'POST /login', { username: 'A1002', password: md5('Demo1234') })).msg).toContain(
    '请10分钟后再试',
  )
})

test('a code works once, for its own phone and purpose, and not after five wrong tries', async () => {
  const [phone, other] = [await phoneOf('A1003'), await phoneOf('A1004')]
  await get(null, 'GET /sms/sendMessage', { phone })
  const code = lastCode()
  expect((await call(null, 'GET /sms/sendMessage', { phone })).msg).toContain('频繁')
  expect((await call(null, 'POST /loginByPhone', { phone: other, code })).code).not.toBe(0)
  expect(
    (await call('A1003', 'PUT /modifyPasswordByPhone', { phone, code, password: md5('Other1234') })).code,
  ).not.toBe(0)
  expect((await call(null, 'POST /loginByPhone', { phone, code })).code).toBe(0)
  expect((await call(null, 'POST /loginByPhone', { phone, code })).code).not.toBe(0)

  await get(null, 'GET /sms/sendMessage', { phone: other })
  const right = lastCode()
  for (let i = 0; i < 5; i++)
    await call(null, 'POST /loginByPhone', { phone: other, code: right === '000000' ? '000001' : '000000' })
  expect((await call(null, 'POST /loginByPhone', { phone: other, code: right })).code).not.toBe(0)
})

test('recovery sets a password only after the code, once, and ends the old sessions', async () => {
  const phone = await phoneOf('A1005')
  const recover = () => call(null, 'POST /forgetPassword', { phone, password: md5('Fresh1234') })
  for (let i = 0; i < 5; i++) await call(null, 'POST /login', { username: 'A1005', password: md5('Forgotten1') })
  expect((await recover()).msg).toBe('请先校验手机验证码')
  await get(null, 'GET /sms/sendMessage', { phone })
  await get(null, 'POST /checkCode', { phone, code: lastCode() })
  // He has come back to the code once more.
  await get(null, 'POST /checkCode', { phone, code: lastCode() })
  expect((await recover()).code).toBe(0)
  expect((await call(null, 'POST /checkCode', { phone, code: lastCode() })).code).not.toBe(0)
  expect((await recover()).code).not.toBe(0)
  expect((await call('A1005', 'GET /getLoginUser')).msg).toBe(SESSION_ENDED)
  expect((await call(null, 'POST /login', { username: 'A1005', password: md5('Fresh1234') })).code).toBe(0)
})

test('changes of password and phone need the present password', async () => {
  const change = (oldPassword: string) =>
    call('A1006', 'PUT /modifyPassword', {
      username: 'A1006',
      oldPassword: md5(oldPassword),
      password: md5('Newer1234'),
    })
  expect((await change('Wrong1234')).msg).toBe('当前密码不正确')
  expect((await change('Demo1234')).code).toBe(0)

  const phone = '13912345678'
  expect((await call('A1006', 'GET /sendMsgByPassword', { phone, password: md5('Demo1234') })).code).not.toBe(0)
  expect(
    (await call('A1006', 'GET /sendMsgByPassword', { phone: await phoneOf('A1007'), password: md5('Newer1234') })).msg,
  ).toContain('已绑定')
  await get('A1006', 'GET /sendMsgByPassword', { phone, password: md5('Newer1234') })
  await get('A1006', 'PUT /modifyPhoneNumber', { phone, code: lastCode(), password: md5('Newer1234') })
  expect(await phoneOf('A1006')).toBe(phone)
})

test('nobody changes or cancels another account, and a cancelled one is out', async () => {
  expect((await call('A1008', 'PUT /User/modifySignature', { id: 'user-A1009', signature: 'x' })).code).not.toBe(0)
  expect((await call('A1008', 'PUT /User/accountUpdate', { id: 'user-A1009', isDisabled: 1 })).code).not.toBe(0)
  await get('A1008', 'PUT /User/accountUpdate', { id: 'user-A1008', isDisabled: 1 })
  expect((await call('A1008', 'GET /getLoginUser')).msg).toBe(SESSION_ENDED)
  expect((await call(null, 'POST /login', { username: 'A1008', password: md5('Demo1234') })).msg).toBe('该账号已注销')
})
