import { digest } from '../contract/account/digest'
import type { Envelope } from '../contract/core/endpoint'

/** Asks a server that runs on its own. What is sent with it is posted, unless `init` says otherwise. */
export async function call<Data>(
  url: string,
  token: string,
  body?: object,
  init: RequestInit = {},
): Promise<Envelope<Data>> {
  const reply = await fetch(url, {
    ...(body && { method: 'POST', body: JSON.stringify(body) }),
    ...init,
    headers: { token, 'content-type': 'application/json', ...init.headers },
  })
  return (await reply.json()) as Envelope<Data>
}

/** The same for what has to succeed: answers the data. */
export async function get<Data>(url: string, token: string, body?: object): Promise<Data> {
  const { code, msg, data } = await call<Data>(url, token, body)
  if (code !== 0) throw new Error(`${url}: ${msg}`)
  return data
}

/** Logs in as a person of the demo mine. */
export async function logIn(address: string, username: string) {
  const password = digest('Demo1234')
  const { access_token: token } = await get<{ access_token: string }>(`${address}/login`, '', { username, password })
  const { sysUser: user } = await get<{ sysUser: { id: string; orgId: string } }>(`${address}/getLoginUser`, token)
  return { token, user }
}
