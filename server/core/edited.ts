import { OVERTAKEN, type Known } from '../../contract/core/endpoint'
import { Refusal } from './refusal'

/** Fields that belong together, and how people read what they hold. */
interface Part<Form> {
  of: (keyof Form)[]
  says?: (now: Form) => string
}
/** By what people call them. Any other field stands for itself. */
export type Parts<Form> = Record<string, (keyof Form)[] | Part<Form>>

/** The same value however it was written: a form has an empty text or list where a record has nothing. */
const plain = (value: unknown) =>
  JSON.stringify([value], (_, value: unknown) => {
    if (value === null || value === undefined || String(value) === '') return undefined
    if (typeof value !== 'object') return String(value).trim()
    return Array.isArray(value) ? value : Object.fromEntries(Object.entries(value).sort())
  })

/** A period, for people to read. */
export const span = ({ beginTime, endTime }: { beginTime: string | number; endTime: string | number }) =>
  `${beginTime}~${endTime}`

const MOST = 40
function saying<Form>({ of, says }: Part<Form>, now: Form): string {
  const text = says ? says(now) : of.map(field => now[field] ?? '').join('')
  return text.length > MOST ? `${text.slice(0, MOST)}…` : text || '空'
}

function allParts<Form extends object>(parts: Parts<Form>, stored: Form): [name: string, part: Part<Form>][] {
  const named = Object.entries(parts).map(([name, part]): [string, Part<Form>] => [
    name,
    Array.isArray(part) ? { of: part } : part,
  ])
  const known = new Set(named.flatMap(([, { of }]) => of))
  const others = (Object.keys(stored) as (keyof Form)[]).filter(field => !known.has(field))
  return [...named, ...others.map((field): [string, Part<Form>] => ['内容', { of: [field] }])]
}

const isSame = <Form>({ of }: Part<Form>, one: Partial<Form>, other: Partial<Form>) =>
  of.every(field => plain(one[field]) === plain(other[field]))

/** The parts that are not as any of these knows them. */
const changedSince = <Form extends object>(loaded: Partial<Form>[], stored: Form, parts: Parts<Form>) =>
  allParts(parts, stored).filter(([, part]) => !loaded.some(known => isSame(part, known, stored)))

const told = <Form>(name: string, part: Part<Form>, now: Form) => `${name}已改为${saying(part, now)}`

/** Somebody else has changed the same. */
class Overtaken extends Refusal {
  constructor(
    readonly changes: string[],
    now: object,
    who = '',
  ) {
    const more = changes.length > MOST_TOLD ? `等${changes.length}处` : ''
    super(`${changes.slice(0, MOST_TOLD).join('，')}${more}${who}，请核对后再提交`, OVERTAKEN, now)
  }
}
const MOST_TOLD = 5

/**
 * What a form makes of a record that others may have changed since it was loaded. What nobody touched in the form stays
 * as it is stored; what both have changed is refused, with what it is now. A form that does not tell what it was when
 * it was loaded is taken as it is.
 */
export function edited<Form extends object>(
  { loaded = [], ...sent }: Form & Known<Form>,
  stored: Form,
  parts: Parts<Form>,
  /** Who was the last to change anything in it. */
  by = '',
): Form {
  const form = sent as Form
  const [shown, ...others] = loaded
  if (!shown) return form

  const result = { ...form }
  const now: Partial<Form> = {}
  const changes: string[] = []
  for (const [name, part] of changedSince(loaded, stored, parts)) {
    const held = Object.fromEntries(part.of.map(field => [field, stored[field]]))
    // Whoever takes back what he has tried means it. What is proposed where there was nothing is no try.
    const isTried = others.some(known => !isSame(part, known, shown) && !isSame(part, known, {}))
    if (isSame(part, form, shown) && !isTried) Object.assign(result, held)
    else if (!isSame(part, form, stored)) {
      Object.assign(now, held)
      changes.push(told(name, part, stored))
    }
  }
  if (changes.length) throw new Overtaken(changes, now, by && `，最后由${by}修改`)
  return result
}

/**
 * For what a form only shows, and what is typed there rests on: whoever has read something else learns what it is now.
 */
export function mustStillBe<Shown extends object>(shown: Shown | undefined, stored: Shown, parts: Parts<Shown>): void {
  const changed = shown ? changedSince([shown], stored, parts) : []
  if (changed.length)
    throw new Overtaken(
      changed.map(([name, part]) => told(name, part, stored)),
      stored,
    )
}

/** For a list of forms: whatever others have changed in any of them is told at once. */
export function editEach<Form>(forms: Form[], edit: (form: Form) => void): void {
  const refusals = forms.flatMap(form => {
    try {
      edit(form)
    } catch (refusal) {
      if (refusal instanceof Overtaken) return refusal
      throw refusal
    }
    return []
  })
  if (refusals.length === 1) throw refusals[0]!
  if (refusals.length)
    throw new Overtaken(
      refusals.flatMap(({ changes }) => changes),
      {},
    )
}
