// @vitest-environment happy-dom
import { beforeAll, expect, test } from 'vitest'
import { digest } from '../../../contract/account/digest'
import { play, type Form } from '../../../tests/forms'
import {
  afresh,
  asked,
  open,
  record,
  reply,
  sent,
  startWholeApp,
  taken,
  tap,
  told,
  write,
} from '../../../tests/wholeApp'
import { back } from '../../platform/navigator'
import { stack } from '../../platform/stack'
import { storage } from '../../platform/storage'
import { soon, top } from '../../testing'

const tree = '/pagesC/vpagesD'
/**
 * Passwords are expected as digests, so the bodies below never hold the typed text.
 */
const [old, fresh] = ['Old12345', 'New12345'].map(digest)

beforeAll(() => {
  startWholeApp()
  Object.assign(localStorage, { userId: 'me' })
})

// The blanks in `Old 12345` and in the phone number are deliberate: the expected records hold the
// digest and the digits of the text without them.
test.each<Form>([
  {
    page: `${tree}/password/changePasswordDetail`,
    through: [`${tree}/password/changePassword`],
    query: { jobNumber: 'A1' },
    texts: { 请输入当前密码: 'Old 12345', 请输入新密码: 'New12345' },
    send: ['保存新密码'],
    sends: 'PUT /modifyPassword',
    record: { username: 'A1', oldPassword: old, password: fresh },
    lingers: true,
  },
  {
    page: `${tree}/password/forgetPassword`,
    through: [`${tree}/password/changePassword`, `${tree}/password/changePasswordDetail`],
    texts: { 请输入当前手机号: '138 0000 0000', 请输入验证码: '123456', 请输入新密码: 'New12345' },
    send: ['保存新密码'],
    sends: 'PUT /modifyPasswordByPhone',
    record: { phone: '13800000000', code: '123456', password: fresh },
    lingers: true,
  },
  {
    page: `${tree}/phone/changePhoneDetail`,
    through: [`${tree}/phone/changePhone`],
    texts: { 请输入密码: 'Old12345', 请输入新手机号码: '13800000000', 请输入验证码: '123456' },
    send: ['确认'],
    sends: 'PUT /modifyPhoneNumber',
    record: { phone: '13800000000', code: '123456', password: old },
    lingers: true,
  },
])('a form sends all that was filled in, also after a refusal, and leads on: $sends', play)

test('whoever has forgotten his password sets a new one with the code that was sent to him', async () => {
  await open('/pages/info/findpass')
  await write({ 手机号: '138 0000 0000' })
  // Emptied before the message is asked for, so that this request stands at index 0 of the list
  // that is compared at the end.
  sent.length = 0
  await tap('发送验证码')
  // Kept as an element because `enter` sets its value and fires the event itself. Six digits are
  // enough to send the check: no button is tapped for it.
  const code = top().querySelector('input')!
  const enter = (digits: string) => {
    code.value = digits
    code.dispatchEvent(new Event('input'))
  }
  // A refused code has to empty the field and leave the page where it is, so that another code can
  // be entered at once.
  Object.assign(reply, { code: 1, msg: '验证码错误' })
  enter('654321')
  await soon(() => expect([told(), code.value]).toEqual(['验证码错误', '']))
  expect(stack.at(-1)!.page.path).toBe('/pages/info/findpass')
  Object.assign(reply, { code: 0, msg: '' })
  // Cuts off the refused check and keeps the request for the message. The next check then lands at
  // index 1 and the new password at index 2.
  sent.length = 1
  enter('123456')
  await soon(() => expect(stack.at(-1)!.page.path).toBe('/pages/info/setpass'))
  await soon(() => expect(top().querySelector('[type=password]')).toBeTruthy())
  await write({ 输入新密码: 'New12345', 确认密码: 'New123456' })
  await tap('确定')
  expect(told()).toBe('两次输入的密码不正确')
  await write({ 确认密码: 'New12345' })
  await tap('确定')
  // The proof differs from run to run, so only its form is compared here: four numbers joined by
  // hyphens.
  const proof = expect.stringMatching(/^\d+(-\d+){3}$/)
  const phone = '13800000000'
  expect(taken()).toEqual([
    { name: 'GET /sms/sendMessage', body: { phone } },
    { name: 'POST /checkCode', body: { phone, code: '123456', proof } },
    { name: 'POST /forgetPassword', body: { phone, password: fresh, proof } },
  ])
  // The check and the new password, from index 1 on, must carry the same proof; two different ones
  // would make the set's size 2. The request for the message at index 0 has none.
  expect(new Set(sent.slice(1).map(({ body }) => (body as { proof: string }).proof)).size).toBe(1)
  // One step back must reach the start page, which shows that no page of the recovery is left in
  // between.
  back()
  await soon(() => expect(stack.at(-1)!.page.path).toBe('/start'))
})

test('a picture that was chosen becomes the avatar', async () => {
  await open(`${tree}/info/userInfo`)
  afresh()
  await tap('头像')
  // The id `me` is the one that `beforeAll` put into the storage.
  await soon(() =>
    expect(sent).toEqual([{ name: 'PUT /User/modifyAvatar', body: { id: 'me', avatar: '/files/photo.png' } }]),
  )
  // The page asks for the user again after the change, so that it shows what the server has
  // stored.
  await soon(() => expect(asked).toContain('/User/findById'))
})

test('whoever logs in with his password comes to his home, past the login', async () => {
  await open('/pages/info/loginform')
  afresh()
  await tap('立即登录')
  expect([sent, told()]).toEqual([[], '请输入手机号或工号'])
  await write({ 请输入账号: 'A1001', 密码: 'Old 12345' })
  // `keepUser` stores `clientId` as `authType`, and the home that is expected below goes with this
  // value.
  record('/getLoginUser', { clientId: 2 })
  Object.assign(reply, { data: { access_token: 'granted' } })
  await tap('立即登录')
  expect(sent[0]).toMatchObject({ name: 'POST /login', body: { username: 'A1001', password: old } })
  expect(localStorage.token).toContain('granted')
  // The whole stack is compared and not just its top: the login page must not remain beneath the
  // home page.
  await soon(() => expect(stack.map(({ page }) => page.path)).toEqual(['/pagesC/vpage/index/index']))
})

test('an account is cancelled once its owner has said so again', async () => {
  await open('/pages/info/settings')
  // Read from the storage because the login in the test before may have replaced `me` with the id
  // of the recorded user.
  const userId = storage.get('userId')
  afresh()
  // The second name answers the question that the first tap brings up. Declining it must send
  // nothing.
  await tap('注销账号', '取消')
  expect(sent).toEqual([])
  await tap('注销账号', '确定')
  expect(sent).toEqual([{ name: 'PUT /User/accountUpdate', body: { id: userId, isDisabled: 1 } }])
  await soon(() => expect(stack.at(-1)!.page.path).toBe('/pages/info/loginform'))
  expect(storage.get('token')).toBeFalsy()
})
