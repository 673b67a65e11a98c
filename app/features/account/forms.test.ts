// @vitest-environment happy-dom
import { beforeAll, expect, test } from 'vitest'
import { play, type Form } from '../../../tests/forms'
import { open, sent, startWholeApp, taken, tap, told, write } from '../../../tests/wholeApp'
import { back, stack } from '../../platform/navigator'
import { soon, top } from '../../testing'
import { digest } from './login'

const tree = '/pagesC/vpagesD'
const [old, fresh] = ['Old12345', 'New12345'].map(digest)

beforeAll(() => {
  startWholeApp()
  Object.assign(localStorage, { userId: 'me' })
})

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
  sent.length = 0
  await tap('发送验证码')
  const code = top().querySelector('input')!
  code.value = '123456'
  code.dispatchEvent(new Event('input'))
  await soon(() => expect(stack.at(-1)!.page.path).toBe('/pages/info/setpass'))
  await soon(() => expect(top().querySelector('[type=password]')).toBeTruthy())
  await write({ 输入新密码: 'New12345', 确认密码: 'New123456' })
  await tap('确定')
  expect(told()).toBe('两次输入的密码不正确')
  await write({ 确认密码: 'New12345' })
  await tap('确定')
  const proof = expect.stringMatching(/^\d+(-\d+){3}$/)
  const phone = '13800000000'
  expect(taken()).toEqual([
    { name: 'GET /sms/sendMessage', body: { phone } },
    { name: 'POST /checkCode', body: { phone, code: '123456', proof } },
    { name: 'POST /forgetPassword', body: { phone, password: fresh, proof } },
  ])
  expect(new Set(sent.slice(1).map(({ body }) => (body as { proof: string }).proof)).size).toBe(1)
  back()
  await soon(() => expect(stack.at(-1)!.page.path).toBe('/start'))
})
