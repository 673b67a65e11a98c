import { inject, nextTick, onScopeDispose, provide, reactive, shallowReactive, type InjectionKey } from 'vue'
import { once } from '../../core/guards'
import { error, toast } from '../../platform/feedback'
import { useStill } from '../../platform/page'
import { holdUploads } from './useUploads'

/**
 * A rule for a field. A text makes the field required and is the message when it is empty; a function answers a message
 * or nothing.
 */
type Demand<Value, Form> = string | ((value: Value, form: Form) => string | false | undefined)
type Demands<Form> = { [Key in keyof Form]?: Demand<Form[Key], Form> | Demand<Form[Key], Form>[] }

/** The rules of one field, as its `FormRow` uses them. */
export interface FieldRule {
  readonly required: boolean
  readonly value: unknown
  /** What is wrong. Empty until the field has been checked once, then always up to date. */
  readonly message: string | undefined
  isChecked: boolean
  /** The row on the screen. Fields without one are not checked. */
  row: HTMLElement | undefined
}

/** A rule that a text must match the pattern, unless it is empty. */
export const fits = (pattern: RegExp, message: string) => (value: unknown) =>
  !isMissing(value) && !pattern.test(String(value)) && message

/** A rule for `endTime`: it must not be before `beginTime`. */
export const afterBegin =
  (message = '开始时间不能大于结束时间') =>
  (end: number, { beginTime }: { beginTime: number }) =>
    end < beginTime && message

const isMissing = (value: unknown) =>
  Array.isArray(value) ? !value.length : !String(value ?? '').trim() || Number.isNaN(value)

function ruleOf<Value, Form>(demands: Demand<Value, Form>[], read: () => Value, form: Form): FieldRule {
  const faultOf = (value: Value, demand: Demand<Value, Form>) =>
    typeof demand === 'string' ? isMissing(value) && demand : demand(value, form)
  return shallowReactive({
    required: demands.some(demand => typeof demand === 'string'),
    isChecked: false,
    row: undefined,
    get value() {
      return read()
    },
    get message() {
      return (this.isChecked && demands.map(demand => faultOf(read(), demand)).find(Boolean)) || undefined
    },
  })
}

type Hold = () => string | false
const HOLDS: InjectionKey<Set<Hold>> = Symbol('holds')

/** The surrounding form cannot be sent while this answers a reason, such as an upload under way. */
export function holdForm(reason: Hold): void {
  const holds = inject(HOLDS, undefined)
  holds?.add(reason)
  onScopeDispose(() => holds?.delete(reason))
}

/** What can be held up by anything beneath it. Answers whether something does, and says what. */
export function useHolds(): () => boolean {
  const holds = new Set<Hold>()
  provide(HOLDS, holds)
  return () => {
    const held = [...holds].map(reason => reason()).find(Boolean)
    if (held) toast(held)
    return !!held
  }
}

/**
 * The values of a form, the rules for its rows, and one way to send it: not before all fields on the
 * screen are right, not while pictures are under way, and one at a time.
 */
export function useForm<Form extends object>(
  values: Form,
  demands: Demands<Form>,
  /** While it `isUnsure` whether the last try has been done, what was loaded since is no measure for the next. */
  send?: (form: Form, isUnsure: boolean) => Promise<unknown>,
  /** For a layout of its own: all fields are checked, and the first mistake is told in a toast. */
  { withoutRows = false } = {},
) {
  const form = reactive(values) as Form
  const keys = Object.keys(demands) as (keyof Form)[]
  const rules = Object.fromEntries(
    keys.map(key => [key, ruleOf([demands[key]!].flat() as Demand<Form[keyof Form], Form>[], () => form[key], form)]),
  ) as { [Key in keyof Form]?: FieldRule }

  /** Fields may come and go with what is chosen. One that has never been there may have been forgotten. */
  function tellUnseen(): void {
    const unseen = keys.filter(key => !rules[key]!.row && !rules[key]!.isChecked)
    if (unseen.length) console.warn(`Not checked, for lack of a FormRow with their rule: ${unseen.join(', ')}`)
  }

  /** Shows all mistakes, scrolls to the first one and answers its message. */
  function check(): string | undefined {
    const all = Object.values(rules) as FieldRule[]
    if (withoutRows) {
      all.forEach(rule => (rule.isChecked = true))
      const message = all.find(({ message }) => message)?.message
      if (message) error(message)
      return message
    }
    const shown = all.filter(({ row }) => row)
    if (import.meta.env.DEV) tellUnseen()
    shown.forEach(rule => (rule.isChecked = true))
    const [first] = shown
      .filter(({ message }) => message)
      .sort((a, b) => (a.row!.compareDocumentPosition(b.row!) & Node.DOCUMENT_POSITION_FOLLOWING ? -1 : 1))
    // With its message, which is about to be drawn.
    void nextTick(() => first?.row?.scrollIntoView({ block: 'center', behavior: 'smooth' }))
    return first?.message
  }

  const isHeld = send && useHolds()
  if (send) holdUploads()
  const still = useStill()
  const submit = once(async () => {
    if (check() || isHeld?.()) return
    try {
      await still(async () => send?.(form, submit.isUnsure.value))
    } catch (reason) {
      if (reason instanceof Error) throw reason
      error(reason)
    }
  })

  return { form, rules, check, submit }
}
