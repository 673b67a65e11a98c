import type { Role } from '../../../contract/core/roles'
import type { AnyReport } from '../../../contract/issues/endpoints'
import { fdate } from '../../core/filters'
import type { Control, Field, Values } from './fields'

export const fieldsFor = (role: Role, fields: Field[]) => fields.filter(({ roles }) => roles?.includes(role) ?? true)

const empty: Partial<Record<Control, () => unknown>> = { day: Date.now, people: () => [], pictures: () => [] }

const valuesOf = (fields: Field[], read: (field: Field) => unknown) =>
  Object.fromEntries(fields.map(field => [field.key, read(field)])) as Values

export const presetsOf = (fields: Field[]) =>
  valuesOf(fields, ({ preset, control }) => preset ?? empty[control]?.() ?? '')

export const demandsOf = (fields: Field[]) =>
  Object.fromEntries(
    fields.map(({ key, missing, fault }) => [key, [missing, fault].filter(demand => demand !== undefined)]),
  )

/** How values travel. A day is the one that the phone shows, wherever its clock stands. */
const sent: Partial<Record<Control, (value: unknown) => unknown>> = {
  day: value => fdate(value as number),
  people: value => (value as { id: string }[]).map(({ id }) => id),
}

/** What is not on the screen goes too: the server knows what counts. */
export const bodyOf = (fields: Field[], form: Values) =>
  valuesOf(fields, ({ key, control }) => sent[control]?.(form[key]) ?? form[key]) as Partial<AnyReport>
