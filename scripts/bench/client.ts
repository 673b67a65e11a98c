import { createHash } from 'node:crypto'

export const digest = createHash('md5').update('Demo1234').digest('hex')

/** Logs in as a person of the demo mine. */
export async function logIn(address: string, username: string) {
  const reply = await fetch(`${address}/login`, {
    method: 'POST',
    headers: { 'content-type': 'application/json' },
    body: JSON.stringify({ username, password: digest }),
  })
  const { data } = (await reply.json()) as { data: { access_token: string } }
  const token = data.access_token
  const { sysUser } = await ask<{ sysUser: { id: string; orgId: string } }>(`${address}/getLoginUser`, token)
  return { token, user: sysUser }
}

/** What the server answers; with a body it is sent. */
export async function ask<Data>(url: string, token: string, body?: object): Promise<Data> {
  const reply = await fetch(url, {
    headers: { token, 'content-type': 'application/json' },
    ...(body && { method: 'POST', body: JSON.stringify(body) }),
  })
  const { code, msg, data } = (await reply.json()) as { code: number; msg: string; data: Data }
  if (code !== 0) throw new Error(`${url}: ${msg}`)
  return data
}

/** How long that takes, in milliseconds. */
export async function timeOf(url: string, token: string, body?: object): Promise<number> {
  const start = performance.now()
  await ask(url, token, body)
  return performance.now() - start
}
