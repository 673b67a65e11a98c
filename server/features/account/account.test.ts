/*
 * Plays through logging in, sessions, codes by text message and changes of password, phone and
 * account against one test server. The tests share its database, so what one changes stays for the
 * next unless it is put back, and many take people of their own. Requests go through `call`, which
 * gives the whole answer with code and msg, or `get`, which gives the data alone. Codes are read
 * from a log in the data folder. Date is faked, so a test can pass minutes or weeks at once, and
 * some tests set up or check table rows directly.
 */
import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import { eq } from 'drizzle-orm'
import { beforeEach, expect, test, vi } from 'vitest'
import { digest } from '../../../contract/account/digest'
import { SESSION_ENDED } from '../../../contract/core/endpoint'
import type { Endpoints } from '../../../contract/endpoints'
import { db } from '../../core/database'
import { hashPasswordNow } from '../../core/passwords'
import { dataFolder } from '../../core/settings'
import { testServer } from '../../testing'
import { users } from '../directory/tables'
import { identify, openSession } from './sessions'
import { sessions } from './tables'

const { server, call, get, tokenOf } = await testServer()

/**
 * Asks as the person himself, so it gives his present number, but it works only while his account
 * can still be used.
 */
const phoneOf = async (who: string) => (await get(who, 'GET /User/findById', { id: `user-${who}` })).contactInfo
/**
 * Takes the code from the last line of the log, so it has to be read before another message is
 * sent. A last line without a six-digit code makes the test throw.
 */
const lastCode = () =>
  readFileSync(join(dataFolder, 'sms.log'), 'utf8')
    .trim()
    .split('\n')
    .at(-1)!
    .match(/验证码(\d{6})/)![1]!

// Each test starts a quarter of an hour later: old codes and failures no longer count.
let minutes = 0
// Only Date is faked; real timers go on, so the server's asynchronous work isn't held up.
// Date.now() is read while the real clock is back, and `minutes` keeps growing: the first test
// runs 15 minutes ahead, the second 30. The function returned runs after each test.
beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + (minutes += 15) * 60_000 })
  return () => vi.useRealTimers()
})

test('logs in by job number or phone, with the digest in either case', async () => {
  // Spaces around the job number and its case make no difference, and the phone number serves as a
  // name too.
  for (const username of ['C1001', ' c1001 ', await phoneOf('C1001')]) {
    const { code, data } = await call(null, 'POST /login', { username, password: digest('Demo1234').toUpperCase() })
    expect(code).toBe(0)
    expect(data.access_token).toBeTruthy()
  }
})

test('whoever is logged in reads who he is, and keeps his picture and his motto himself', async () => {
  const { name } = await get('C1001', 'GET /User/findById', { id: 'user-C1001' })
  expect(await get('C1001', 'GET /getLoginUser')).toEqual({
    sysUser: {
      ...{ id: 'user-C1001', name, companyId: 'korvane', orgId: 'team-1-1', orgName: '综采一队生产一班' },
      orgIds: ['center', 'district-1', 'team-1-1'],
    },
    clientId: 2,
  })
  await get('C1001', 'PUT /User/modifyAvatar', { id: 'user-C1001', avatar: '/files/me.png' })
  await get('C1001', 'PUT /User/modifySignature', { id: 'user-C1001', signature: '平安' })
  expect(await get('A1001', 'GET /User/findById', { id: 'user-C1001' })).toMatchObject({
    ...{ avatar: expect.stringContaining('/files/me.png'), signature: '平安', orgName: '综采一队生产一班' },
  })
  expect((await call('A1001', 'PUT /User/modifyAvatar', { id: 'user-C1001', avatar: '/files/other.png' })).msg).toBe(
    '只能修改自己的信息',
  )
})

test('an empty name logs in nobody, also where people have no phone', async () => {
  // With an empty number in the table, a plain comparison would find this account for an empty
  // name.
  db.update(users).set({ contactInfo: '' }).where(eq(users.jobNumber, 'C1001')).run()
  for (const username of ['', ' '])
    expect((await call(null, 'POST /login', { username, password: digest('Demo1234') })).code).not.toBe(0)
  expect((await call(null, 'GET /sms/sendMessage', { phone: '' })).code).not.toBe(0)
  // A number has to be there again, since the row stays for the tests that follow.
  db.update(users).set({ contactInfo: '13800000000' }).where(eq(users.jobNumber, 'C1001')).run()
})

test('what two accounts share leads into neither, and each gets in by its own job number', async () => {
  const set = (who: string, row: Partial<typeof users.$inferInsert>) =>
    db
      .update(users)
      .set(row)
      .where(eq(users.id, `user-${who}`))
      .run()
  const logIn = async (username: string, password = 'Demo1234') =>
    (await call(null, 'POST /login', { username, password: digest(password) })).msg
  const shared = '该手机号由多个账号使用，请用工号登录'
  const phone = '13711112222'
  // Kept to put the numbers back at the end.
  const [a, c] = [await phoneOf('A1012'), await phoneOf('C1004')]
  set('A1012', { contactInfo: phone })
  // The passwords differ, so each of the two tried below is right for exactly one of the accounts.
  set('C1004', { contactInfo: phone, password: hashPasswordNow(digest('Leader1234')) })

  for (const password of ['Demo1234', 'Leader1234']) expect(await logIn(phone, password)).toBe(shared)
  // A wrong password gets the usual answer, so only somebody who knows one of the passwords learns
  // that the number is shared.
  expect(await logIn(phone, 'Wrong1234')).toBe('账号或密码不正确')
  // Each call asks for a fresh code. The two minutes are needed because a second message to the
  // same phone is refused within the first one.
  const code = async () => {
    later(2)
    await get(null, 'GET /sms/sendMessage', { phone })
    return { phone, code: lastCode(), proof: 'mine' }
  }
  expect((await call(null, 'POST /loginByPhone', await code())).msg).toBe(shared)
  expect((await call(null, 'POST /checkCode', await code())).msg).toBe(shared)
  const reset = { phone, password: digest('Stolen1234'), proof: 'mine' }
  expect((await call(null, 'POST /forgetPassword', reset)).msg).toBe(shared)
  // Both old passwords still work, so the refused recovery has changed neither account.
  expect([await logIn('A1012'), await logIn('C1004', 'Leader1234')]).toEqual(['', ''])

  // A disabled account no longer counts, so the number leads to one person again.
  set('C1004', { isDisabled: 1 })
  expect(await logIn(phone)).toBe('')
  // The job number of one is also a phone, or the number of somebody else.
  for (const jobNumber of [phone, 'a1012']) {
    // C1004 gets its own phone number back, so what clashes is the job number alone: first with
    // the phone of A1012, then with its job number, from which 'a1012' differs only in case.
    set('C1004', { isDisabled: 0, contactInfo: c, jobNumber })
    expect(await logIn(jobNumber)).toBe('该工号与其他账号重复，请联系管理员')
  }
  // Puts both accounts back; the loop has already enabled C1004 again.
  set('A1012', { contactInfo: a })
  set('C1004', { jobNumber: 'C1004', password: hashPasswordNow(digest('Demo1234')) })
})

test('an unknown account and a wrong password read alike, and guessing has to wait', async () => {
  const guess = (username: string) => call(null, 'POST /login', { username, password: digest('Wrong1234') })
  expect((await guess('A1002')).msg).toBe((await guess('X9999')).msg)
  // One guess at A1002 is already counted. Of the six sent together, four more fail as usual and
  // fill the limit of five, and the last two are told to wait. Guesses sent at once must not slip
  // past the count.
  const more = await Promise.all(Array.from({ length: 6 }, () => guess('A1002')))
  expect(more.filter(({ msg }) => msg.includes('请10分钟后再试'))).toHaveLength(2)
  // While the wait lasts, even the right password is refused.
  expect((await call(null, 'POST /login', { username: 'A1002', password: digest('Demo1234') })).msg).toContain(
    '请10分钟后再试',
  )
})

test('whoever finds an open phone has few guesses at its password, and its owner any number of tries', async () => {
  const phone = await phoneOf('A1002')
  const ask = async (password: string) =>
    (await call('A1011', 'GET /sendMsgByPassword', { phone, password: digest(password) })).msg
  // The password asked for is that of the account logged in, here A1011. The right one gets as far
  // as the refusal of the number, and seven of these use up none of the five tries.
  for (let i = 0; i < 7; i++) expect(await ask('Demo1234')).toBe('该手机号已绑定其他账号')
  for (let i = 0; i < 5; i++) expect(await ask('Wrong1234')).toBe('密码不正确')
  // After five wrong ones the right password is refused as well.
  expect(await ask('Demo1234')).toBe('尝试次数过多，请10分钟后再试')
})

// Each row holds a title, an endpoint, what A1011 sends to it, and the refusal expected.
test.each<[string, keyof Endpoints, object, string]>([
  ['a phone of somebody else', 'GET /sendCurrentUserPhone', { phone: '13900000001' }, '请输入您当前绑定的手机号'],
  [
    'a code of somebody else',
    'PUT /modifyPasswordByPhone',
    { phone: '13900000001', code: '123456', password: digest('Newer1234') },
    '请输入您当前绑定的手机号',
  ],
  [
    'an account of somebody else',
    'PUT /modifyPassword',
    { username: 'A1002', oldPassword: digest('Demo1234'), password: digest('Newer1234') },
    '只能修改自己的密码',
  ],
  [
    'a password in clear',
    'PUT /modifyPassword',
    { username: 'A1011', oldPassword: digest('Demo1234'), password: 'Newer1234' },
    '密码格式不正确',
  ],
])('no password is changed with %s', async (_, name, sent, msg) => {
  expect(await call('A1011', name, sent)).toMatchObject({ msg })
  // The old password still logs in, so the refusal came before anything was written.
  expect((await call(null, 'POST /login', { username: 'A1011', password: digest('Demo1234') })).code).toBe(0)
})

/**
 * Moves the faked Date on from where it stands, also by fractions: 0.9 is 54 seconds. Tests
 * further up can use it because their bodies run after the whole module has loaded.
 */
const later = (minutes: number) => vi.setSystemTime(Date.now() + minutes * 60_000)

test('a code is good for five minutes, and what it has proven for ten', async () => {
  const phone = await phoneOf('A1011')
  const enter = () => call(null, 'POST /checkCode', { phone, code: lastCode(), proof: 'mine' })
  expect((await call(null, 'GET /sms/sendMessage', { phone: '1380000' })).msg).toBe('请输入正确的手机号')
  await get(null, 'GET /sms/sendMessage', { phone })
  // 54 seconds is still within the minute in which no second message is sent.
  later(0.9)
  expect((await call(null, 'GET /sms/sendMessage', { phone })).msg).toBe('验证码发送过于频繁，请稍后再试')
  // 0.9 and 4.2 make 5.1 minutes since the code was sent, just past its five.
  later(4.2)
  expect((await enter()).msg).toBe('验证码已失效，请重新获取')
  // The minutes count from entering the code, not from sending it: in the first round the password
  // is set 4 + 9 = 13 minutes after the message and is still accepted. Eleven minutes after
  // entering it, the proof is gone.
  for (const [minutes, msg] of [
    [9, ''],
    [11, '请先校验手机验证码'],
  ] as const) {
    await get(null, 'GET /sms/sendMessage', { phone })
    later(4)
    expect((await enter()).msg).toBe('')
    later(minutes)
    const form = { phone, password: digest('Demo1234'), proof: 'mine' }
    expect((await call(null, 'POST /forgetPassword', form)).msg).toBe(msg)
  }
})

test('a session lasts as long as somebody uses it every month', () => {
  const token = openSession('user-A1011').access_token
  const DAY = 24 * 60
  // 58 days in all, longer than a session lasts unused, so it survives only if identify prolongs
  // it on the way.
  for (const days of [29, 29]) {
    later(days * DAY)
    expect(identify(token)?.id).toBe('user-A1011')
  }
  // Now nobody has used it for more than a month.
  later(31 * DAY)
  expect(identify(token)).toBeUndefined()
})

test('a code works once, for its own phone and purpose, and not after five wrong tries', async () => {
  const [phone, other] = [await phoneOf('A1003'), await phoneOf('A1004')]
  await get(null, 'GET /sms/sendMessage', { phone })
  const code = lastCode()
  expect((await call(null, 'GET /sms/sendMessage', { phone })).msg).toContain('频繁')
  // Neither this attempt with another phone nor the next one for another purpose uses the code up,
  // as the login after them still succeeds.
  expect((await call(null, 'POST /loginByPhone', { phone: other, code })).code).not.toBe(0)
  expect(
    (await call('A1003', 'PUT /modifyPasswordByPhone', { phone, code, password: digest('Other1234') })).code,
  ).not.toBe(0)
  expect((await call(null, 'POST /loginByPhone', { phone, code })).code).toBe(0)
  expect((await call(null, 'POST /loginByPhone', { phone, code })).code).not.toBe(0)

  await get(null, 'GET /sms/sendMessage', { phone: other })
  const right = lastCode()
  // The wrong code must differ from the right one, which could happen to be '000000'.
  for (let i = 0; i < 5; i++)
    await call(null, 'POST /loginByPhone', { phone: other, code: right === '000000' ? '000001' : '000000' })
  // Even the right code is refused now, so the five wrong tries have used it up.
  expect((await call(null, 'POST /loginByPhone', { phone: other, code: right })).code).not.toBe(0)
})

test('recovery sets one password, only for whoever entered the code, and ends the old sessions', async () => {
  const phone = await phoneOf('A1005')
  const recover = (proof?: string, password = 'Fresh1234') =>
    call(null, 'POST /forgetPassword', { phone, password: digest(password), proof })
  // Five failures lock A1005 out. The clock stands still in this test, so the login at the end
  // works only because recovery lifts the lock.
  for (let i = 0; i < 5; i++) await call(null, 'POST /login', { username: 'A1005', password: digest('Forgotten1') })
  await get(null, 'GET /sms/sendMessage', { phone })
  const mine = { phone, code: lastCode(), proof: 'mine' }
  // A message has been sent, but the proof counts for nothing until checkCode has accepted the
  // code together with it.
  expect((await recover('mine')).msg).toBe('请先校验手机验证码')
  await get(null, 'POST /checkCode', mine)
  // He has come back to the code once more.
  await get(null, 'POST /checkCode', mine)
  // A missing, empty or different proof can neither be registered with the right code nor borrow
  // what 'mine' has proven.
  for (const proof of [undefined, '', 'other']) {
    expect((await call(null, 'POST /checkCode', { ...mine, proof })).code).not.toBe(0)
    expect((await recover(proof)).msg).toBe('请先校验手机验证码')
  }
  // Repeating the same request is answered as a success, so that a lost answer does no harm. A
  // different password with the same proof is refused, and so is the code from then on.
  expect((await recover('mine')).code).toBe(0)
  // The answer got lost on the way.
  expect((await recover('mine')).code).toBe(0)
  expect((await recover('mine', 'Other1234')).code).not.toBe(0)
  expect((await call(null, 'POST /checkCode', mine)).code).not.toBe(0)
  // The session opened before the recovery has ended with it.
  expect((await call('A1005', 'GET /getLoginUser')).msg).toBe(SESSION_ENDED)
  expect((await call(null, 'POST /login', { username: 'A1005', password: digest('Fresh1234') })).code).toBe(0)
})

test('changes of password and phone need the present password', async () => {
  const change = (oldPassword: string) =>
    call('A1006', 'PUT /modifyPassword', {
      username: 'A1006',
      oldPassword: digest(oldPassword),
      password: digest('Newer1234'),
    })
  expect((await change('Wrong1234')).msg).toBe('当前密码不正确')
  expect((await change('Demo1234')).code).toBe(0)

  const phone = '13912345678'
  // Since the change above, 'Demo1234' is the old password and no longer counts.
  expect((await call('A1006', 'GET /sendMsgByPassword', { phone, password: digest('Demo1234') })).code).not.toBe(0)
  expect(
    (await call('A1006', 'GET /sendMsgByPassword', { phone: await phoneOf('A1007'), password: digest('Newer1234') }))
      .msg,
  ).toContain('已绑定')
  await get('A1006', 'GET /sendMsgByPassword', { phone, password: digest('Newer1234') })
  // Reads the code of the message just sent. The wrong password in the first call doesn't use it
  // up, so the second call succeeds with the same one.
  const changePhone = (password: string) =>
    call('A1006', 'PUT /modifyPhoneNumber', { phone, code: lastCode(), password: digest(password) })
  expect((await changePhone('Wrong1234')).msg).toBe('密码不正确')
  expect((await changePhone('Newer1234')).msg).toBe('')
  expect(await phoneOf('A1006')).toBe(phone)
})

test('a number without an account is told so only once its code is entered', async () => {
  const phone = '13900000000'
  // The answer is a plain success without data, so asking for a message doesn't reveal whether the
  // number has an account.
  expect(await call(null, 'GET /sms/sendMessage', { phone })).toEqual({ code: 0, msg: '', data: null })
  const code = lastCode()
  const enter = async (code: string) => (await call(null, 'POST /loginByPhone', { phone, code, proof: 'a' })).msg
  expect(await enter('12345x')).toBe('验证码不正确')
  // Only somebody who holds the phone can know the right code, so only he is told.
  expect(await enter(code)).toBe('该手机号未绑定账号')
})

test('logging out ends one session with all that belongs to it, a new password all others', async () => {
  const open = () => openSession('user-A1010', 'phone').access_token
  // Two sessions of one person: `own` stays logged in while `lost` is logged out.
  const [own, lost] = [tokenOf('A1010'), open()]
  const ask = async (method: 'GET' | 'POST', url: string, token: string) =>
    (await server.inject({ method, url, headers: { token } })).json()
  // The drive gives out a token of its own on the strength of the session, and this token must end
  // when that session does.
  const drive = (await ask('GET', '/user/login', lost)).data.token
  expect((await ask('GET', '/user/checkuserlogininfo', drive)).code).toBe(0)
  await ask('POST', '/logout', lost)
  expect([own, lost].map(token => !!identify(token))).toEqual([true, false])
  expect((await ask('GET', '/user/checkuserlogininfo', drive)).code).not.toBe(0)
  // The row itself is gone, and with it the address that messages would go to.
  expect(db.select().from(sessions).where(eq(sessions.pushAddress, 'phone')).all()).toEqual([])

  const phone = await phoneOf('A1010')
  // The order matters: `old` needs 'Demo1234' to be the present password, and Object.entries runs
  // the two as they are written.
  const changes = {
    old: () =>
      get('A1010', 'PUT /modifyPassword', {
        username: 'A1010',
        oldPassword: digest('Demo1234'),
        password: digest('Newer1234'),
      }),
    code: async () => {
      await get('A1010', 'GET /sendCurrentUserPhone', { phone })
      await get('A1010', 'PUT /modifyPasswordByPhone', { phone, code: lastCode(), password: digest('Newest1234') })
    },
  }
  for (const [proof, change] of Object.entries(changes)) {
    // Each round needs a new second session, since the change before has ended the last one.
    const other = open()
    await change()
    expect(
      [own, other].map(token => !!identify(token)),
      proof,
    ).toEqual([true, false])
  }
})

test('messages for a phone go to whoever has logged in on it last, also when its address changes', async () => {
  const holders = (pushAddress: string) =>
    db
      .select()
      .from(sessions)
      .where(eq(sessions.pushAddress, pushAddress))
      .all()
      .map(({ userId }) => userId)
  // Both people log in on the same phone, so the address has to move to the second instead of
  // staying with both.
  openSession('user-A1006', 'shared')
  openSession('user-A1007', 'shared')
  expect(holders('shared')).toEqual(['user-A1007'])
  // Here the address comes to a session that is already open, and again it leaves the one that
  // held it.
  await get('C1002', 'PUT /User/modifyPushAddress', { clientId: 'shared' })
  expect(holders('shared')).toEqual(['user-C1002'])

  await get(null, 'POST /login', { username: 'C1003', password: digest('Demo1234'), clientId: 'shared' })
  expect(holders('shared')).toEqual(['user-C1003'])
  const phone = await phoneOf('C1002')
  await get(null, 'GET /sms/sendMessage', { phone })
  // Logging in by code takes over the address just as logging in by password does.
  await get(null, 'POST /loginByPhone', { phone, code: lastCode(), clientId: 'shared' })
  expect(holders('shared')).toEqual(['user-C1002'])
})

test('nobody changes or cancels another account, and a cancelled one is out', async () => {
  expect((await call('A1008', 'PUT /User/modifySignature', { id: 'user-A1009', signature: 'x' })).code).not.toBe(0)
  expect((await call('A1008', 'PUT /User/accountUpdate', { id: 'user-A1009', isDisabled: 1 })).code).not.toBe(0)
  const phone = await phoneOf('A1008')
  // The same request that was refused for A1009 is accepted for one's own account.
  await get('A1008', 'PUT /User/accountUpdate', { id: 'user-A1008', isDisabled: 1 })
  expect((await call('A1008', 'GET /getLoginUser')).msg).toBe(SESSION_ENDED)
  expect((await call(null, 'POST /login', { username: 'A1008', password: digest('Demo1234') })).msg).toBe(
    '该账号已注销',
  )

  // His number is free for others. Accounts may also be closed in the database.
  expect((await call('A1009', 'GET /sendMsgByPassword', { phone, password: digest('Demo1234') })).msg).toBe('')
  await get('A1009', 'PUT /modifyPhoneNumber', { phone, code: lastCode(), password: digest('Demo1234') })
  // A1008 has held this number too, but a cancelled account doesn't make it ambiguous, so it leads
  // to A1009 by password and by code.
  expect((await call(null, 'POST /login', { username: phone, password: digest('Demo1234') })).msg).toBe('')
  await get(null, 'GET /sms/sendMessage', { phone })
  const { access_token } = await get(null, 'POST /loginByPhone', { phone, code: lastCode() })
  expect(identify(access_token)?.id).toBe('user-A1009')
  // Somebody else may have asked for it at the same time.
  const late = { phone, code: '000000', password: digest('Demo1234') }
  // The code sent here is made up, and yet the answer is about the number, so whether the number
  // is taken is checked before the code.
  expect((await call('A1007', 'PUT /modifyPhoneNumber', late)).msg).toBe('该手机号已绑定其他账号')
  // Written past the server, which therefore has to look at the account on each request and can't
  // rely on the session having been ended.
  db.update(users).set({ isDisabled: 1 }).where(eq(users.id, 'user-A1009')).run()
  expect((await call('A1009', 'GET /getLoginUser')).msg).toBe(SESSION_ENDED)
})
