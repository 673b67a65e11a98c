import { appendFileSync } from 'node:fs'
import { join } from 'node:path'
import { now } from './dates'
import { dataFolder } from './settings'

/** Where messages go that no gateway takes: who tests or runs a demo reads them there. */
export const outbox = (kind: 'sms' | 'push') => join(dataFolder, `${kind}.log`)

export const writeOut = (kind: 'sms' | 'push', to: string, text: string) =>
  appendFileSync(outbox(kind), `${now()} ${to} ${text.replace(/\s+/g, ' ')}\n`)
