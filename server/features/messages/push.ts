import { and, inArray, isNotNull } from 'drizzle-orm'
import { BROWSER } from '../../../contract/account/rules'
import { afterCommit, db } from '../../core/database'
import { printFault } from '../../core/faults'
import { writeOut } from '../../core/outbox'
import { settings } from '../../core/settings'
import { sessions } from '../account/tables'

interface Push {
  title: string
  text: string
}

/** Browsers have an address too, but no push service knows it. */
const isPhone = (address: string) => !address.startsWith(BROWSER)

const TIMEOUT = 10_000

/**
 * Shows a message on every phone on which one of these people is logged in. It may get lost: the message itself is
 * kept.
 */
export function pushTo(userIds: string[], push: Push): void {
  const phones = db
    .select({ userId: sessions.userId, address: sessions.pushAddress })
    .from(sessions)
    .where(and(inArray(sessions.userId, userIds), isNotNull(sessions.pushAddress)))
    .all()
  if (!phones.length) return
  afterCommit(() => {
    if (!settings.pushUrl) phones.forEach(({ userId }) => writeOut('push', userId, `${push.title} ${push.text}`))
    else void send(settings.pushUrl, phones.map(({ address }) => address!).filter(isPhone), push)
  })
}

async function send(url: string, to: string[], push: Push): Promise<void> {
  if (!to.length) return
  const reply = await fetch(url, {
    method: 'POST',
    headers: { 'content-type': 'application/json', authorization: `Bearer ${settings.pushKey}` },
    body: JSON.stringify({ to, ...push }),
    signal: AbortSignal.timeout(TIMEOUT),
  }).catch(printFault)
  if (reply && !reply.ok) printFault(`推送服务返回${reply.status}`)
}
