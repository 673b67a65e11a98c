import { and, eq, ne, or, sql } from 'drizzle-orm'
import type { account } from '../../../contract/account/endpoints'
import { attempts } from '../../core/attempts'
import { db } from '../../core/database'
import { hashPassword, isPassword } from '../../core/passwords'
import { must, refuse } from '../../core/refusal'
import type { Handlers, Me } from '../../core/session'
import { passOnSteps } from '../approvals/service'
import { passOnDays } from '../dailyTasks/service'
import { chainOf, findOrg, findUser, type User } from '../directory/service'
import { users } from '../directory/tables'
import { passOnTasks } from '../issues/service'
import { passOnShares } from '../tasks/service'
import { endSessions, openSession } from './sessions'
import { sendCode, useCode } from './sms'

/** One enterprise uses one server. */
const COMPANY = 'korvane'

const logins = attempts(5, 10)
const recoveries = attempts(5, 10)

/** Phones that proved themselves by a code may set one password, from the same address, for ten minutes. */
const proven = new Map<string, { code: string; until: number }>()
const proofOf = (key: string) => ((proven.get(key)?.until ?? 0) > Date.now() ? proven.get(key) : undefined)

/** Keyboards write `a1001 ` for A1001. */
const asTyped = (login: string) => login.trim().toUpperCase()
const attemptBy = (login: string, address: string) => `${asTyped(login)} ${address}`

const withPhone = (phone: string): User =>
  must(
    db
      .select()
      .from(users)
      .where(and(eq(users.contactInfo, phone), eq(users.isDisabled, 0)))
      .get(),
    '该手机号未绑定账号',
  )

const isSelf = (id: string, me: Me) => id === me.id || refuse('只能修改自己的信息')

async function checkPassword(me: Me, digest: string, message: string): Promise<void> {
  logins.begin(me.id)
  if (!(await isPassword(digest, findUser(me.id)!.password))) refuse(message)
  logins.succeeded(me.id)
}

async function setPassword(userId: string, digest: string): Promise<void> {
  if (!/^[\da-f]{32}$/i.test(digest)) refuse('密码格式不正确')
  const password = await hashPassword(digest)
  db.update(users).set({ password }).where(eq(users.id, userId)).run()
}

function freePhone(phone: string, me: Me): void {
  const taken = db
    .select()
    .from(users)
    .where(and(eq(users.contactInfo, phone), eq(users.isDisabled, 0), ne(users.id, me.id)))
    .get()
  if (taken) refuse('该手机号已绑定其他账号')
}

export const accountHandlers: Handlers<typeof account> = {
  async 'POST /login'({ username, password, clientId }, { address }) {
    const key = attemptBy(username, address)
    logins.begin(key)
    const user = db
      .select()
      .from(users)
      .where(or(eq(sql`upper(${users.jobNumber})`, asTyped(username)), eq(users.contactInfo, asTyped(username))))
      .orderBy(users.isDisabled)
      .get()
    // An unknown account costs the time of a known one, so that nobody can tell them apart.
    const right = await isPassword(password, user?.password ?? `${'0'.repeat(32)}:${'0'.repeat(64)}`)
    if (!user || !right) refuse('账号或密码不正确')
    if (user.isDisabled) refuse('该账号已注销')
    logins.succeeded(key)
    return openSession(user.id, clientId)
  },

  'POST /loginByPhone'({ phone, code, clientId }) {
    useCode(phone, 'access', code)
    return openSession(withPhone(phone).id, clientId)
  },

  'GET /getLoginUser': (_, me) => ({
    sysUser: {
      id: me.id,
      name: me.name,
      companyId: COMPANY,
      orgId: me.orgId,
      orgName: findOrg(me.orgId)?.label ?? '',
      orgIds: chainOf(me.orgId).map(({ id }) => id),
    },
    clientId: me.role,
  }),

  'GET /sms/sendMessage'({ phone }) {
    withPhone(phone)
    sendCode(phone, 'access')
  },

  'POST /checkCode'({ phone, code }, { address }) {
    const key = `${phone} ${address}`
    // Whoever comes back and enters the same again has proved it already: codes count once.
    if (proofOf(key)?.code === code) return
    useCode(phone, 'access', code)
    proven.set(key, { code, until: Date.now() + 10 * 60_000 })
  },

  async 'POST /forgetPassword'({ phone, password }, { address }) {
    const key = `${phone} ${address}`
    recoveries.begin(key)
    if (!proofOf(key)) refuse('请先校验手机验证码')
    proven.delete(key)
    const { id, jobNumber } = withPhone(phone)
    await setPassword(id, password)
    endSessions(id)
    recoveries.succeeded(key)
    // Whoever has guessed in vain until then can log in at once.
    logins.succeeded(key, attemptBy(jobNumber, address))
  },

  async 'PUT /modifyPassword'({ username, oldPassword, password }, me) {
    if (username !== me.jobNumber) refuse('只能修改自己的密码')
    await checkPassword(me, oldPassword, '当前密码不正确')
    await setPassword(me.id, password)
  },

  'GET /sendCurrentUserPhone'({ phone }, me) {
    if (phone !== findUser(me.id)!.contactInfo) refuse('请输入您当前绑定的手机号')
    sendCode(phone, 'password')
  },

  async 'PUT /modifyPasswordByPhone'({ phone, code, password }, me, { address }) {
    if (phone !== findUser(me.id)!.contactInfo) refuse('请输入您当前绑定的手机号')
    useCode(phone, 'password', code)
    await setPassword(me.id, password)
    logins.succeeded(me.id, attemptBy(phone, address), attemptBy(me.jobNumber, address))
  },

  async 'GET /sendMsgByPassword'({ phone, password }, me) {
    await checkPassword(me, password, '密码不正确')
    freePhone(phone, me)
    sendCode(phone, 'phone')
  },

  async 'PUT /modifyPhoneNumber'({ phone, code, password }, me) {
    await checkPassword(me, password, '密码不正确')
    freePhone(phone, me)
    useCode(phone, 'phone', code)
    db.update(users).set({ contactInfo: phone }).where(eq(users.id, me.id)).run()
  },

  'PUT /User/modifyAvatar'({ id, avatar }, me) {
    isSelf(id, me)
    db.update(users).set({ avatar }).where(eq(users.id, me.id)).run()
  },

  'PUT /User/modifySignature'({ id, signature }, me) {
    isSelf(id, me)
    db.update(users).set({ signature }).where(eq(users.id, me.id)).run()
  },

  'PUT /User/accountUpdate'({ id }, me) {
    isSelf(id, me)
    db.update(users).set({ isDisabled: 1 }).where(eq(users.id, me.id)).run()
    passOnSteps(me.id)
    passOnTasks(me.id)
    passOnDays(me)
    passOnShares(me)
    endSessions(me.id)
  },
}
