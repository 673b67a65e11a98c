import { vi } from 'vitest'
import type { Envelope, In, Out } from '../contract/core/endpoint'
import type { Endpoints } from '../contract/endpoints'
import { client } from './core/database'
import { addDays, today } from './core/dates'
import { openSession } from './features/account/sessions'
import { start } from './start'

type Sent<Name extends keyof Endpoints> = Partial<In<Endpoints[Name]>> | In<Endpoints[Name]>

/** The whole server over a database in memory, with the demo enterprise in it. */
export async function testServer() {
  const server = await start('/none')
  const tokens = new Map<string, string>()
  const tokenOf = (jobNumber: string) => {
    if (!tokens.has(jobNumber)) tokens.set(jobNumber, openSession(`user-${jobNumber}`).access_token)
    return tokens.get(jobNumber)!
  }

  /** Asks as the person with this job number, or as nobody. What is sent again has the same name. */
  async function call<Name extends keyof Endpoints>(
    who: string | null,
    name: Name,
    data: Sent<Name> | object = {},
    sentAs?: string,
  ): Promise<Envelope<Out<Endpoints[Name]>>> {
    const [method, url] = name.split(' ') as ['GET', string]
    const reply = await server.inject({
      method,
      url,
      headers: { ...(who && { token: tokenOf(who) }), ...(sentAs && { 'request-name': sentAs }) },
      ...(method === 'GET' ? { query: data as Record<string, string> } : { payload: data }),
    })
    return reply.json()
  }

  /** The same for what has to succeed: answers the data. */
  async function get<Name extends keyof Endpoints>(
    who: string | null,
    name: Name,
    data: Sent<Name> | object = {},
  ): Promise<Out<Endpoints[Name]>> {
    const { code, msg, data: answer } = await call(who, name, data)
    if (code !== 0) throw new Error(`${name}: ${msg}`)
    return answer
  }

  /** Decides on the application for a record, as the page of the step that waits for this person does. */
  async function decide(who: string, sourceId: string, result: '同意' | '不同意' = '同意'): Promise<void> {
    const waiting = await get(who, 'GET /userTask/taskListByCategorySearchList')
    const {
      processInstanceId: instanceId,
      taskId,
      vars: { applyId },
    } = waiting.find(({ businessKey }) => businessKey === sourceId)!
    await get(who, 'POST /Process/completeTask', { result, message: '', instanceId, taskId, applyId })
  }

  return { server, call, get, decide, tokenOf }
}

/** Sets a clock that stands still to a time at the mine, such as 2027-03-16T08:10. */
export const moveTo = (time: string) => vi.setSystemTime(new Date(`${time}+08:00`))

/** The same shift on each day from yesterday on, for `planShifts`. */
export const everyDay = (shift: string, days = 30) =>
  Object.fromEntries(Array.from({ length: days }, (_, day) => [addDays(today(), day - 1), shift]))

/** Has people of a team work these shifts, or rest, day by day, and nothing else. */
export function planShifts(team: string, days: Record<string, string>, people: string[]): void {
  for (const who of people) {
    client.prepare('DELETE FROM planned_shift WHERE who_id = ?').run([`user-${who}`])
    for (const [date, shift] of Object.entries(days))
      client
        .prepare(
          `INSERT INTO planned_shift (id, scheduling_id, org_id, who_id, date, shift_type, begin_time, end_time, created_by, created_time)
           SELECT ?, '', ?, ?, ?, ?, coalesce(max(begin_time), ''), coalesce(max(end_time), ''), '', '' FROM shift WHERE name = ?`,
        )
        .run([`${who}-${date}`, team, `user-${who}`, date, shift, shift])
  }
}
