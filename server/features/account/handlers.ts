/*
 * Answers the account requests: logging in by password or by phone code, changing the password,
 * phone, avatar and signature, and closing the account. Handlers first establish who is asking, by
 * password, by texted code or by the session's user, and only then write; refuse throws, so the
 * lines after it do not run. Wrong tries are counted in checks, beginLogin and useCode, and
 * changing a password ends the account's other sessions.
 */
import { eq } from 'drizzle-orm'
import type { account } from '../../../contract/account/endpoints'
import { attempts } from '../../core/attempts'
import { db, transaction } from '../../core/database'
import { hashPassword, isPassword } from '../../core/passwords'
import { refuse } from '../../core/refusal'
import type { Handlers, Me } from '../../core/session'
import { checkDeciders, revokeRefused } from '../approvals/service'
import { passOnDays } from '../dailyTasks/service'
import { passOnDevices } from '../devices/service'
import { chainOf, findOrg, findUser, type User } from '../directory/service'
import { users } from '../directory/tables'
import { passOnHandovers } from '../handover/service'
import { passOnTasks } from '../issues/service'
import { passOnShares } from '../tasks/service'
import { asTyped, onlyOne, withLogin, withPhone } from './holders'
import { beginLogin } from './logins'
import { proofOf, prove } from './proofs'
import { endSession, endSessions, moveSession, openSession } from './sessions'
import { sendCode, useCode } from './sms'

/** One enterprise uses one server. */
const COMPANY = 'korvane'

/**
 * Counts tries over ten minutes: the argument is in minutes, as sms.ts passes 24 * 60 for a day.
 */
const checks = attempts(10)

/** Guesses at a password that is no longer the account's do not count. */
const guessedAt = ({ id, password }: User) => `${id} ${password}`

/** So many people share no phone. */
const MANY = 10

/**
 * All holders of a shared phone are checked side by side, and the first whose password fits is
 * returned. With no holders the list still has one undefined entry, so one check runs, but find
 * has nobody to return.
 */
async function whoseIs(digest: string, holders: User[]): Promise<User | undefined> {
  // An unknown account is checked, too, and takes as long.
  const right = await Promise.all([holders[0], ...holders.slice(1)].map(user => isPassword(digest, user?.password)))
  return holders.find((_, index) => right[index])
}

const isSelf = (id: string, me: Me) => id === me.id || refuse('只能修改自己的信息')

/**
 * The try counts as wrong from begin on and is taken back only by wasRight, so tries sent side by
 * side cannot slip past the limit of five while a password is still being checked.
 */
async function checkPassword(me: Me, digest: string, message: string): Promise<void> {
  const user = findUser(me.id)!
  const wasRight = checks.begin({ [guessedAt(user)]: 5 })
  if (!(await isPassword(digest, user.password))) refuse(message)
  wasRight()
}

/** Ends the sessions that the old password has opened, all but the one in which it is changed. */
async function setPassword(userId: string, digest: string, token?: string): Promise<void> {
  // What arrives is a digest of 32 hex digits, not the password as typed; it is hashed once more
  // before it is stored.
  if (!/^[\da-f]{32}$/i.test(digest)) refuse('密码格式不正确')
  // Hashing has to be awaited, so it is done before the transaction, whose callback runs without
  // waiting. The new password and the end of the old sessions are then stored together or not at
  // all.
  const password = await hashPassword(digest)
  transaction(() => {
    db.update(users).set({ password }).where(eq(users.id, userId)).run()
    endSessions(userId, token)
  })
}

/**
 * withLogin also matches job numbers, so a phone that equals somebody's job number is refused as
 * well. The caller's own account and cancelled ones do not stand in the way.
 */
function freePhone(phone: string, me: Me): void {
  if (withLogin(phone).some(({ id, isDisabled }) => id !== me.id && !isDisabled)) refuse('该手机号已绑定其他账号')
}

export const accountHandlers: Handlers<typeof account> = {
  async 'POST /login'({ username, password, clientId }, { address }) {
    const login = asTyped(username)
    const holders = withLogin(login)
    // A number that stands for no phone. Each password takes its time to check.
    if (holders.length > MANY) onlyOne(holders, login)
    // Each holder's account gets its own count: a phone shared by three accounts opens three
    // tries. Where nobody is found, the typed name is counted instead.
    const tries = (holders.length ? holders.map(guessedAt) : [login]).map(key => beginLogin(key, address, clientId))
    const user = await whoseIs(password, holders)
    // Nor does a password count that was replaced while it was checked.
    if (!user || findUser(user.id)!.password !== user.password) refuse('账号或密码不正确')
    // Said only after the password was right, so that a wrong one does not reveal that the account
    // is cancelled.
    if (user.isDisabled) refuse('该账号已注销')
    tries.forEach(wasRight => wasRight())
    // Even the right password opens no session where two accounts answer to the same login.
    onlyOne(holders, login)
    return openSession(user.id, clientId)
  },

  'POST /loginByPhone'({ phone, code, clientId, proof }, { address }) {
    prove(phone, code, proof, address)
    return openSession(withPhone(phone).id, clientId)
  },

  'POST /logout': (_, { token }) => endSession(token),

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

  /** To any number: only its owner learns whether an account belongs to it, once he has entered the code. */
  'GET /sms/sendMessage': ({ phone }, { address }) => sendCode(phone, 'access', address),

  'POST /checkCode'({ phone, code, proof }, { address }) {
    prove(phone, code, proof, address)
    withPhone(phone)
  },

  async 'POST /forgetPassword'({ phone, password, proof }) {
    // Needs an earlier checkCode with the same phone and proof, at most ten minutes ago; otherwise
    // proofOf refuses.
    const proven = proofOf(phone, proof)
    const user = withPhone(phone)
    // Sent again because the answer got lost, it has been done.
    if (proven.isUsed && (await isPassword(password, user.password))) return
    if (proven.isUsed) refuse('请先校验手机验证码')
    // Set before the await, so that a second request arriving during the hashing finds the proof
    // used.
    proven.isUsed = true
    await setPassword(user.id, password)
  },

  async 'PUT /modifyPassword'({ username, oldPassword, password }, me, { token }) {
    if (username !== me.jobNumber) refuse('只能修改自己的密码')
    await checkPassword(me, oldPassword, '当前密码不正确')
    await setPassword(me.id, password, token)
  },

  'GET /sendCurrentUserPhone'({ phone }, me, { address }) {
    if (phone !== findUser(me.id)!.contactInfo) refuse('请输入您当前绑定的手机号')
    sendCode(phone, 'password', address)
  },

  async 'PUT /modifyPasswordByPhone'({ phone, code, password }, me, { address, token }) {
    if (phone !== findUser(me.id)!.contactInfo) refuse('请输入您当前绑定的手机号')
    useCode(phone, 'password', code, address)
    await setPassword(me.id, password, token)
  },

  async 'GET /sendMsgByPassword'({ phone, password }, me, { address }) {
    await checkPassword(me, password, '密码不正确')
    // Checked here to save a useless message, and again in modifyPhoneNumber, because somebody may
    // bind the number in between.
    freePhone(phone, me)
    sendCode(phone, 'phone', address)
  },

  async 'PUT /modifyPhoneNumber'({ phone, code, password }, me, { address }) {
    await checkPassword(me, password, '密码不正确')
    freePhone(phone, me)
    // Comes after the other checks, because a right code passes only once: a wrong password or a
    // taken phone leaves it usable.
    useCode(phone, 'phone', code, address)
    db.update(users).set({ contactInfo: phone }).where(eq(users.id, me.id)).run()
  },

  'PUT /User/modifyPushAddress': ({ clientId }, _, { token }) => moveSession(token, clientId),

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
    // Refuses if something waits that only this user could decide, and the account then stays
    // open. It follows the update above, whose write such a refusal undoes.
    checkDeciders(me)
    revokeRefused()
    passOnTasks(me)
    passOnDays(me)
    passOnShares(me)
    passOnDevices()
    passOnHandovers()
    endSessions(me.id)
  },
}
